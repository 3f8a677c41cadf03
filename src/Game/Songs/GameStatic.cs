using System.Text.Json;
using System.Text.Json.Nodes;

namespace Bopster;

/// <summary>The kind of scene that a <see cref="GameStatic"/> stands in.</summary>
public enum GameScreen
{
    MAIN_MENU_SCREEN = 0,
    GAME_SCREEN = 1,
}

/// <summary>A list of songs that shows itself anew after an unlock.</summary>
public interface ISongList
{
    void reload();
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

    /// <summary>The free-play list of the scene.</summary>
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

    public static int getHighNumber() => Prefs.GetInt("high_number");

    public static bool saveHighNumber(int number) => Raise("high_number", number);

    /// <summary>Scores stay on this machine.</summary>
    public static void postScore(int board, int score)
    {
    }

    // Texts of songs and lists of their ids

    /// <summary>The description of a downloaded song; none when there is none that can be read.</summary>
    public static JsonObject? getSongInfo(string songId)
    {
        string text = Read("song_info_" + songId);
        try
        {
            return text.Length > 0 ? JsonNode.Parse(text) as JsonObject : null;
        }
        catch (JsonException e)
        {
            Log.Warning($"The stored description of the song \"{songId}\" can't be read: {e.Message}");
            return null;
        }
    }

    public static void setSongInfo(string songId, string json) => Write("song_info_" + songId, json);

    public string getSongName(string songId) => Read("song_name_" + songId);

    public void setSongName(string songId, string name) => Write("song_name_" + songId, name);

    public string getSingerName(string songId) => Read("singer_name_" + songId);

    public void setSingerName(string songId, string name) => Write("singer_name_" + songId, name);

    public string[] getListNewSongs() => ReadList("list_new_song_id");

    public void setListNewSong(string list) => Write("list_new_song_id", list);

    public string[] getListSongsExtra() => ReadList("list_song_extra_id");

    public void setListSongsExtra(string list) => Write("list_song_extra_id", list);

    public void addSongExtra(string songId)
    {
        string list = Read("list_song_extra_id");
        setListSongsExtra(list.Length == 0 ? songId : $"{list},{songId}");
        SetRecentAddNewSongsFlag(1);
    }

    public static void SetRecentAddNewSongsFlag(int value) => Write(RecentlyAddedKey, value);

    // Coins, diamonds and balls

    public int getPlayerCoin() => Prefs.GetInt("player_coin");

    public void setPlayerCoin(int coins) => Write("player_coin", coins);

    public void addPlayerCoin(int amount) => setPlayerCoin(getPlayerCoin() + amount);

    /// <summary>Whether the first coins were given.</summary>
    public bool isInitPlayerCoin() => Prefs.GetInt("init_player_coin_status") > 0;

    public void setInitPlayerCoinStatus(int status) => Write("init_player_coin_status", status);

    public static int getNumDiamond() => Prefs.GetInt("num_diamond");

    /// <summary>The diamonds after the change.</summary>
    public static int addDiamond(int amount)
    {
        int diamonds = getNumDiamond() + amount;
        Write("num_diamond", diamonds);
        return diamonds;
    }

    public static int getBallSelected() => Prefs.GetInt("ball_id");

    public static void saveBallSelected(int ball) => Write("ball_id", ball);

    public static bool isUnlockBall(int ball) => Prefs.GetInt($"unlock_ball_{ball}") == 1;

    public static void unLockBall(int ball) => Write($"unlock_ball_{ball}", 1);

    // Flags and texts

    public static bool isTutorial() => Prefs.GetInt("tutorial") == 1;

    public static void setTutorial(int value) => Write("tutorial", value);

    public static bool isMusicEnale() => Prefs.GetInt("music", 1) == 1;

    public static void saveMusicSetting(bool on) => Write("music", on ? 1 : 0);

    public static bool isSoundEnale() => Prefs.GetInt("sound", 1) == 1;

    public static void saveSoundSetting(bool on) => Write("sound", on ? 1 : 0);

    public bool isBanned() => Prefs.GetInt("is_banned") == 1;

    public void setBannedStatus(int status) => Write("is_banned", status);

    public string getLastSongID() => Prefs.GetText("last_song_id", GameSettings.LAST_SONG_DEFAULT)!;

    public void setLastSongID(string songId) => Write("last_song_id", songId);

    public static string getGameData() => Read("game_data");

    public static void saveGameData(string data) => Write("game_data", data);

    public static bool canContinue() => getGameData().Length > 0;

    public static string getGameConfig() => Read("game_config");

    public static void SetGameConfig(string config) => Write("game_config", config);

    public void setGameConfig(string config) => SetGameConfig(config);

    /// <summary>How many songs came with the game.</summary>
    public int getNumberSongClient() => Prefs.GetInt("number_song_client", GameSettings.CLIENT_SONG_COUNT_DEFAULT);

    public void setNumberSongClient(int count) => Write("number_song_client", count);

    public static string getOneSignalPlayerID() => Read("one_signal_player_id");

    public static void setOneSignalPlayerID(string id) => Write("one_signal_player_id", id);

    public static bool isClickAdsID(int number) => Prefs.GetInt($"click_ads_{number}") != 0;

    public static void setClickAdsID(int number, int value) => Write($"click_ads_{number}", value);

    // Record keys. Stored progress depends on these very forms.

    public static string MakeKeyForTwoBopsterMode(string songId) => songId + PREFIX_TWO_BOPSTER;

    /// <summary>The two-player word stands in front here, not <see cref="PREFIX_SKYRAIL"/>.</summary>
    public static string MakeKeyForSkyrailMode(string songId) => PREFIX_TWO_BOPSTER + songId;

    public static string MakeKeyForShottingGameMode(string songId) => PREFIX_SHOTTING_GAME + songId;

    public static string MakeKeyForCharacterTestMode(string songId, string characterId) => $"{PREFIX_CHARACTER_TEST}{characterId}-{songId}";

    /// <summary>Opens the game's own page.</summary>
    public static void openStore() => Application.OpenLink(GameSettings.STORE_LINK);

    /// <summary>Whether the player is signed in to the platform's game service. A desktop has none.</summary>
    public static bool IsConnectedGooglePlayService => false;

    public static void ConnectToGooglePlayService() => Log.Info($"Connected to google play service :: {IsConnectedGooglePlayService}");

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
