namespace Bopster;

/// <summary>The kind of scene that a <see cref="GameStatic"/> stands in.</summary>
public enum GameScreen
{
    MAIN_MENU_SCREEN = 0,
    GAME_SCREEN = 1,
}

/// <summary>A list of songs, as those see it who unlock one.</summary>
public interface ISongList
{
    int currentTab { get; }

    /// <summary>Builds the rows of a tab anew.</summary>
    void loadListSong(int tab, bool jump);

    /// <summary>Fills the rows again.</summary>
    void reload();

    /// <summary>An unlocked song makes the others dearer.</summary>
    void ShowPrices();
}

/// <summary>
/// What the player has reached: unlocked songs, cards watched towards them, favourites, scores, coins. Nothing is kept
/// in memory; each value is one preference, written and saved at once. The scenes that need it carry one, reached
/// through <see cref="ins"/>.
/// </summary>
public sealed partial class GameStatic : Component
{
    public const string PREFIX_TWO_BOPSTER = "-2bopster";
    public const string PREFIX_SKYRAIL = "skyrail-";
    public const string PREFIX_SHOTTING_GAME = "shotting-";
    public const string PREFIX_CHARACTER_TEST = "ctest-";
    public const string PREFIX_NOTE_UP = "note-up";

    /// <summary>Stands at 1 until the song list has told the player of the new songs.</summary>
    public const string RecentlyAddedKey = "recent_add_new_songs";

    private const int MostStars = 3;

    private static readonly PerRun<GameStatic?> Current = new(static () => null);

    public GameScreen currentScreen;

    /// <summary>The song list of the scene, whatever its mode.</summary>
    public ISongList? listSongController;

    /// <summary>The one of the scene now running.</summary>
    public static GameStatic? ins => Current.Value;

    // Unlocks. A record key is the song id as the key makers below write it for each play mode.

    public void setSongStatus(string recordKey, int status) => Write("unlock_song_" + recordKey, status);

    public bool isSongUnlock(string recordKey) => Prefs.GetInt("unlock_song_" + recordKey) > 0;

    /// <summary>Cards watched towards a song.</summary>
    public int getNumberAdsOfSong(string recordKey) => Prefs.GetInt("ads_song_" + recordKey);

    public void setNumberAdsOfSong(string recordKey, int count) => Write("ads_song_" + recordKey, count);

    public int getTotalNumberSongUnlock() => Prefs.GetInt("total_number_song_unlock");

    public void setTotalNumberSongUnlock(int count) => Write("total_number_song_unlock", count);

    public void countTotalNumberSongUnlock() => setTotalNumberSongUnlock(getTotalNumberSongUnlock() + 1);

    /// <summary>Appends to the latest unlocks; from their most on, the oldest one goes.</summary>
    public void setLastSongsUnlock(string songId)
    {
        string[] latest = getListLastSongsUnlock();
        int dropped = latest.Length < GameSettings.RECENT_UNLOCKS_MAX ? 0 : 1;
        setListLastSongsUnlock(string.Join(',', latest.Skip(dropped).Append(songId)));
    }

    /// <summary>Oldest first.</summary>
    public string[] getListLastSongsUnlock() => ReadList("last_songs_unlock");

    public void setListLastSongsUnlock(string list) => Write("last_songs_unlock", list);

    // Favourites and scores

    public bool isFavoriteSong(string songId) => Prefs.GetInt("favorite_song_" + songId) > 0;

    public void setFavoriteSong(string songId, int value) => Write("favorite_song_" + songId, value);

    public static int getHighScore(string scoreKey) => Prefs.GetInt("high_score_" + scoreKey);

    /// <summary>True when the score is a new best.</summary>
    public static bool saveHighScore(string scoreKey, int score) => Raise("high_score_" + scoreKey, score);

    public static int getHighScoreStar(string scoreKey) => Prefs.GetInt("high_score_star_" + scoreKey);

    public static bool saveHighScoreStar(string scoreKey, int stars) => Raise("high_score_star_" + scoreKey, Math.Min(stars, MostStars));

    // Record keys. Stored progress depends on these very forms.

    public static string MakeKeyForTwoBopsterMode(string songId) => songId + PREFIX_TWO_BOPSTER;

    /// <summary>The two-player word stands in front here, not <see cref="PREFIX_SKYRAIL"/>.</summary>
    public static string MakeKeyForSkyrailMode(string songId) => PREFIX_TWO_BOPSTER + songId;

    public static string MakeKeyForShottingGameMode(string songId) => PREFIX_SHOTTING_GAME + songId;

    public static string MakeKeyForCharacterTestMode(string songId, string characterId) => $"{PREFIX_CHARACTER_TEST}{characterId}-{songId}";

    protected override void OnWake() => Current.Value = this;

    private static string Read(string key) => Prefs.GetText(key)!;

    private static string[] ReadList(string key)
    {
        string text = Read(key);
        return text.Length == 0 ? [] : text.Split(',');
    }

    private static void Write(string key, int value)
    {
        Prefs.SetInt(key, value);
        Prefs.Save();
    }

    private static void Write(string key, string value)
    {
        Prefs.SetText(key, value);
        Prefs.Save();
    }

    private static bool Raise(string key, int value)
    {
        if (Prefs.GetInt(key) >= value)
        {
            return false;
        }

        Write(key, value);
        return true;
    }
}
