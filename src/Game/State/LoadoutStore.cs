namespace Bopster;

/// <summary>The looks in use, as ids, and the highest unlocked story weeks.</summary>
public interface ILoadoutStore : IPrefsStore
{
    string GetInUseMap();

    string GetInUseNote();

    string GetInUseCharacter();

    string GetInUseOpponent();

    string GetInUseGirlFriend();

    /// <summary>The week of the story mode, or of the event that is being played.</summary>
    int GetStoryWeekUnlock();

    void SetStoryWeekUnlock(int week);

    /// <summary>The stage was chosen for one song, and that has taken it.</summary>
    void ResetInUseMap();

    /// <summary>The same for the opponent.</summary>
    void ResetInUseOpponent();

    /// <summary>Another song begins: what the last one has taken won't come back.</summary>
    void ForgetTakenLooks();

    /// <summary>The last song is sung again, and finds chosen what it has taken.</summary>
    void ReturnTakenLooks();

    void SetNoteUpWeekUnlock(int week);

    int GetNoteUpWeekUnlock();
}

public sealed class LoadoutStore : PrefsStoreBase, ILoadoutStore
{
    /// <summary>Each default id means that no choice was made.</summary>
    public const string DEFAULT_MAP = SingerIds.DefaultStage;

    public const string DEFAULT_OPPONENT = SingerIds.DefaultOpponent;
    public const string DEFAULT_GIRL_FRIEND = SingerIds.DefaultCompanion;
    public const string DEFAULT_CHARACTER = SingerIds.DefaultPlayer;
    public const string DEFAULT_NOTE = SingerIds.DefaultNotes;

    public const string StoryWeekKey = "current-week-unlock";

    private static readonly string MapKey = LookKeys.InUse(LookKeys.Stage);
    private static readonly string OpponentKey = LookKeys.InUse(LookKeys.Opponent);

    private static readonly PerRun<string> Prefix = new(static () => "");

    private static readonly PerRun<Dictionary<string, string>> Taken = new(static () => []);

    /// <summary>With it the keys of scores and weeks begin: a mode's or an event's own, or nothing.</summary>
    public static string RecordPrefix
    {
        get => Prefix.Value;
        set => Prefix.Value = value;
    }

    /// <summary>The highest unlocked week of the plain story, whatever mode or event is open.</summary>
    public static int PlainStoryWeek => ReadWeek(StoryWeekKey);

    public string GetInUseMap() => Get(MapKey, DEFAULT_MAP);

    public string GetInUseNote() => Get(LookKeys.InUse(LookKeys.Notes), DEFAULT_NOTE);

    public string GetInUseCharacter() => Get(LookKeys.InUse(LookKeys.Singer), DEFAULT_CHARACTER);

    public string GetInUseOpponent() => Get(OpponentKey, DEFAULT_OPPONENT);

    public string GetInUseGirlFriend() => Get(LookKeys.InUse(LookKeys.Companion), DEFAULT_GIRL_FRIEND);

    public int GetStoryWeekUnlock() => ReadWeek(MakeKeyForStoryWeekUnlock());

    public void SetStoryWeekUnlock(int week) => Set(MakeKeyForStoryWeekUnlock(), week);

    public void ResetInUseMap() => Take(MapKey, GetInUseMap());

    public void ResetInUseOpponent() => Take(OpponentKey, GetInUseOpponent());

    public void ForgetTakenLooks() => Taken.Value.Clear();

    public void ReturnTakenLooks()
    {
        foreach (var (key, look) in Taken.Value)
        {
            Set(key, look);
        }
    }

    public void SetNoteUpWeekUnlock(int week) => Set(MakeKeyForNoteUpWeekUnlock(), week);

    public int GetNoteUpWeekUnlock() => ReadWeek(MakeKeyForNoteUpWeekUnlock());

    private void Take(string key, string look)
    {
        Taken.Value[key] = look;
        Delete(key);
    }

    // No week comes before the first, whatever is stored.
    private static int ReadWeek(string key) => Math.Max(0, Prefs.GetInt(key));

    private static string MakeKeyForStoryWeekUnlock() => RecordPrefix + StoryWeekKey;

    private static string MakeKeyForNoteUpWeekUnlock() => "current-week-unlock_" + RecordPrefix;
}
