namespace Bopster;

/// <summary>A few counters of the player that survive a restart, and flags that live as long as one run of the game.</summary>
public static class PlayerStats
{
    public const string PLAYER_EXP_KEY = "player_exp";

    private const string GameCountKey = "number_time_play_game";
    private const string SongCountKey = "number_time_play_song";
    private const string GunKey = "current_gun_id";

    private static readonly PerRun<bool> FreeRevivalUsed = new(static () => false);
    private static readonly PerRun<bool> FirstHomeVisit = new(static () => true);
    private static readonly PerRun<string> GunId = new(GetCurrentGunId);

    /// <summary>The free revival of this run has been given.</summary>
    public static bool isFreeRevivalUsed
    {
        get => FreeRevivalUsed.Value;
        set => FreeRevivalUsed.Value = value;
    }

    /// <summary>True until the home scene has been visited once in this run.</summary>
    public static bool isFirstHomeVisit
    {
        get => FirstHomeVisit.Value;
        set => FirstHomeVisit.Value = value;
    }

    public static string currentGunId
    {
        get => GunId.Value;
        set => GunId.Value = value;
    }

    /// <summary>How many runs of the game have reached the home scene.</summary>
    public static int GetNumberTimePlayGame() => Prefs.GetInt(GameCountKey);

    public static void SetNumberTimePlayGame(int value)
    {
        Prefs.SetInt(GameCountKey, value);
        Prefs.Save();
    }

    public static void IncreaseNumberTimePlayGame() => SetNumberTimePlayGame(GetNumberTimePlayGame() + 1);

    /// <summary>How many songs have been started.</summary>
    public static int GetNumberTimePlaySong() => Prefs.GetInt(SongCountKey);

    public static void SetNumberTimePlaySong(int value)
    {
        Prefs.SetInt(SongCountKey, value);
        Prefs.Save();
    }

    public static void IncreaseNumberTimePlaySong() => SetNumberTimePlaySong(GetNumberTimePlaySong() + 1);

    public static string GetCurrentGunId() => Prefs.GetText(GunKey, GameSettings.DEFAULT_GUN_ID)!;

    public static void SetCurrentGunId(string id) => Prefs.SetText(GunKey, id);

    public static bool IsCharacterUnlocked(string id) => Prefs.GetInt("unlock_char_" + id) > 0;

    public static void SetCharacterUnlock(string id, bool unlocked)
    {
        Prefs.SetInt("unlock_char_" + id, unlocked ? 1 : 0);
        Prefs.Save();
    }

    public static int GetPlayerExp() => Prefs.GetInt(PLAYER_EXP_KEY);
}
