namespace Bopster;

/// <summary>One week of the list that is open, by its id or by its number. A number beyond the last week means that one.</summary>
public sealed partial class WeekFilter : PlayFilter, IKeywordFilter, IAvatarFilter
{
    public int week;
    public string weekId = "";
    public bool useWeekId;

    public static WeekFilter NoteUpWeekFilter => Opening(GameMode.StoryModeNoteUp);

    public static WeekFilter SkyrailWeekFilter => Opening(GameMode.SkyrailFreePlay);

    public static WeekFilter ShootingWeekFilter => Opening(GameMode.FreePlayShottingGame);

    public static WeekFilter TwoBopsterWeekFilter => Opening(GameMode.TwoBopster);

    public static WeekFilter ChallengeWeekFilter => Opening(GameMode.Challenge);

    public int Week => useWeekId ? GetFirstSongOfWeek().week : Math.Min(Level.GetMaxWeekLocal(), week);

    public override string Description => $"Play at {(useWeekId ? weekId : GameUtils.ToOrdinal(week))} week";

    public Sprite? Icon => Songs.FirstOrDefault()?.opCharacterIcon;

    private static LevelController Level => LevelController.ins!;

    private List<Song> Songs => useWeekId ? Level.GetWeekSong(weekId) : Level.GetWeekSong(Week);

    public Song GetFirstSongOfWeek() => Songs.First();

    /// <summary>A week that the list doesn't have leaves the text as it is.</summary>
    public string ReplaceKeywords(string text) => Songs is not [var song, ..] ? text : text
        .Replace("~singer~", song.singer, StringComparison.Ordinal)
        .Replace("~week~", song.week.ToString(), StringComparison.Ordinal);

    protected override bool IsMetBy(MatchRecorder record) => useWeekId ? record.WeekId == weekId : record.Week == Week;

    private static WeekFilter Opening(GameMode mode) => new() { week = Level.GetUnlockWeek(mode) };
}

/// <summary>
/// All songs of a week are won in the story, each within the limit of misses if there is one; it may take several evenings. The limits
/// on a week share one list of the songs that are done.
/// </summary>
public sealed class StoryModeWeekFilter : BaseAchievementFilter, IKeywordFilter, IAvatarFilter
{
    public WeekFilter weekFilter = null!;
    public MissFilter missFilter = MissFilter.UnlimitMissFilter;

    public static StoryModeWeekFilter UnlockChallengeModeFilter => new() { weekFilter = WeekFilter.ChallengeWeekFilter };

    public static StoryModeWeekFilter UnlockShottingModeFilter => new() { weekFilter = WeekFilter.ShootingWeekFilter };

    public static StoryModeWeekFilter UnlockTwoBopsterFilter => new() { weekFilter = WeekFilter.TwoBopsterWeekFilter };

    public static StoryModeWeekFilter UnlockNoteUpModeFilter => new() { weekFilter = WeekFilter.NoteUpWeekFilter };

    public static StoryModeWeekFilter UnlockSkyrailModeFilter => new() { weekFilter = WeekFilter.SkyrailWeekFilter };

    public WeekFilter WeekFilter => weekFilter;

    public override AchievementProgress Progress => AchievementProgress.CreateEmpty();

    public override string Description => weekFilter.Description + " and unlock it in the Story Mode";

    public Sprite? Icon => weekFilter.Icon;

    public string ReplaceKeywords(string text) => weekFilter.ReplaceKeywords(text);

    public override bool Match(IActivityData? data)
    {
        if (data is not FinishedSongContext { MatchRecorder: { GameMode: GameMode.StoryMode, IsTryWeek: false } record } || !weekFilter.Match(data))
        {
            return false;
        }

        if (missFilter.IsUnlimited)
        {
            // Who ends a week has won all of it.
            return record.IsClearWeek;
        }

        var store = StorageRegistry.Instance.GetAchievementStore();
        if (!missFilter.Match(data))
        {
            store.RemoveMissedStoryModeSong(achievementId, record.Week, record.SongId);
            return false;
        }

        int sung = store.SaveNoMissedStoryModeSong(achievementId, record.Week, record.SongId).Count;

        // Nobody is asked about the tutorial, which stands in the first week.
        return record.IsClearWeek && sung == LevelController.ins!.GetWeekSong(record.Week).Count(static song => song.id != Song.TutorialId);
    }
}
