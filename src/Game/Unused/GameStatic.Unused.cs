using System.Collections;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Bopster;

/// <content>What the game's design names and nothing needs yet.</content>
public sealed partial class GameStatic
{
    private const string AllSongsEntry = "list_all_songs_from_server";
    private const string NewSongsEntry = "list_new_songs_from_server";
    private const float OverlayFade = 0.5f;

    private static readonly PerRun<string[]> Ids = new(static () => []);

    /// <summary>Songs that count as having their data, whatever files there are.</summary>
    public static string[] listSongIds
    {
        get => Ids.Value;
        set => Ids.Value = value;
    }

    public List<Song> getListSongUnLocked() => Songs.FindAll(s => s.IsOpen());

    public List<Song> getListSongLocked() => Songs.FindAll(s => !s.IsOpen());

    /// <summary>Up to so many locked songs, never the excluded one.</summary>
    public List<string> getListSongIDToUnlock(string excluded, int count) =>
        [.. getListSongLocked().Select(s => s.id).Where(id => id != excluded).Take(count)];

    /// <summary>Unlocks any one of the locked songs.</summary>
    public void unlockRandomSong(bool flag)
    {
        var locked = getListSongLocked();
        if (locked.Count > 0)
        {
            UnlockSong(locked[Chance.Shared.Range(0, locked.Count)].id, flag);
            listSongController.Live()?.reload();
        }
    }

    public int getNumberStarNeedToUnLock(int unlocked) =>
        PriceOf(GameSettings.STAR_UNLOCK_TABLE, unlocked) ?? GameSettings.STARS_TO_UNLOCK_SONG;

    public static List<string>? GetListAllSongsFromServer() => BinaryFileStore.Instance.Load<List<string>>(AllSongsEntry);

    public static void SetListAllSongsFromServer(List<string> songIds) => BinaryFileStore.Instance.Save(songIds, AllSongsEntry);

    public static List<string>? GetListNewSongsFromServer() => BinaryFileStore.Instance.Load<List<string>>(NewSongsEntry);

    public static void SetListNewSongsFromServer(List<string> songIds) => BinaryFileStore.Instance.Save(songIds, NewSongsEntry);

    public int GetSongDataVersion() => Prefs.GetInt("song_data_version", GameSettings.SONG_DATA_VERSION_DEFAULT);

    public void SetSongDataVersion(int version) => Write("song_data_version", version);

    public int getListSongVersion() => Prefs.GetInt("list_song_version", GameSettings.SONG_DATA_VERSION_DEFAULT);

    public void setListSongVersion(int version) => Write("list_song_version", version);

    public void setupStatusListSong(int version) => Write("setup_song_data_version", version);

    /// <summary>Whether the song data of this version, or of a later one, were set up.</summary>
    public bool isSetupStatusListSong(int version) => Prefs.GetInt("setup_song_data_version") >= version;

    /// <summary>Whether the song's chart is there: listed, or downloaded.</summary>
    public bool hasSongData(string songId) =>
        MiscUtils.ContainsIgnoreCase(listSongIds, songId) || ImageDownloader.isFileExist($"/{songId}.json");

    /// <summary>Whether every sound file of the song was downloaded.</summary>
    public bool HasSongAudioFile(Song song) => SoundFilesOf(song).All(name => ImageDownloader.isFileExist($"/MusicData/{name}.mp3"));

    /// <summary>Shows the loading overlay until the song is there, and then calls the action.</summary>
    public void PlaySong(Song song, Action? onReady) => StartRoutine(PrepareSongRoutine(song, onReady));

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

    /// <summary>Opens the game's own page.</summary>
    public static void openStore() => Application.OpenLink(GameSettings.STORE_LINK);

    /// <summary>Whether the player is signed in to the platform's game service. A desktop has none.</summary>
    public static bool IsConnectedGooglePlayService => false;

    public static void ConnectToGooglePlayService() => Log.Info($"Connected to google play service :: {IsConnectedGooglePlayService}");

    private static string[] SoundFilesOf(Song song) =>
        song.hasVocal ? [song.GetInstFileName(), song.GetVoicesFileName()] : [song.GetFileName()];

    private IEnumerator PrepareSongRoutine(Song song, Action? onReady)
    {
        bool isDataReady = !song.hasSongData || hasSongData(song.id);
        bool isAudioReady = song.IsOnline || HasSongAudioFile(song);
        Log.Info($"isSongDataReady :: {isDataReady} -- isSongAudioReady :: {isAudioReady}");
        AlphaLoading.Instance.StartLoading(OverlayFade);
        if (!isDataReady)
        {
            var chart = Resources.LoadAside<TextAsset>("Level/" + song.GetFileName());
            yield return chart;
            isDataReady = chart.Result is not null;
        }

        if (!isAudioReady)
        {
            var sounds = SoundFilesOf(song).Select(name => Resources.LoadAside<AudioClip>("Audio/" + name)).ToArray();
            foreach (var sound in sounds)
            {
                yield return sound;
            }

            isAudioReady = sounds.All(s => s.Result is not null);
        }

        AlphaLoading.EndIfShown(OverlayFade);
        if (isDataReady && isAudioReady)
        {
            onReady?.Invoke();
        }
        else
        {
            // Nothing fetches what is missing, so waiting on would lock the player in.
            ToastManager.Instance.showToast("This song isn't here yet.");
        }
    }

    /// <param name="recordKey">The song's key in the mode that it is unlocked for.</param>
    /// <param name="flag">Has no effect.</param>
    public void UnlockSong(string recordKey, bool flag)
    {
        setSongStatus(recordKey, 1);
        setLastSongsUnlock(recordKey);
        countTotalNumberSongUnlock();
    }

    public Song? getNextSong(string songId)
    {
        int at = Songs.FindIndex(s => s.id == songId);
        return at >= 0 && at + 1 < Songs.Count ? Songs[at + 1] : null;
    }

    public Song? getPreviousSong(string songId)
    {
        int at = Songs.Count > 1 ? Songs.FindIndex(1, s => s.id == songId) : -1;
        return at > 0 ? Songs[at - 1] : null;
    }

    public Song? getSongByID(string songId) => Songs.Find(s => s.id == songId);
}
