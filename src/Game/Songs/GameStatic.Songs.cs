using System.Collections;

namespace Bopster;

/// <content>What works on the songs of the current game mode, in their order: look-ups, unlocks, prices, and whether a song is there to be played.</content>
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

    private static List<Song> Songs => LevelController.ins?.listSong ?? [];

    public Song? getSongByID(string songId) => Songs.Find(s => s.id == songId);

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

    public List<Song> getListSongUnLocked() => Songs.FindAll(s => s.IsOpen());

    public List<Song> getListSongLocked() => Songs.FindAll(s => !s.IsOpen());

    /// <summary>The place just before the first locked song; 0 when that is the first one or none is locked.</summary>
    public int getFirstSongLock() => Math.Max(0, Songs.FindIndex(s => !s.IsOpen()) - 1);

    /// <summary>Up to so many locked songs, never the excluded one.</summary>
    public List<string> getListSongIDToUnlock(string excluded, int count) =>
        [.. getListSongLocked().Select(s => s.id).Where(id => id != excluded).Take(count)];

    /// <param name="recordKey">The song's key in the mode that it is unlocked for.</param>
    /// <param name="flag">Has no effect.</param>
    public void UnlockSong(string recordKey, bool flag)
    {
        setSongStatus(recordKey, 1);
        setLastSongsUnlock(recordKey);
        countTotalNumberSongUnlock();
    }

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

    /// <summary>The cards that the next song costs, after so many unlocked ones.</summary>
    public int getNumberAdsNeedToUnLock(int unlocked) =>
        PriceOf(GameSettings.ADS_UNLOCK_TABLE, unlocked) ?? GameSettings.ADS_TO_UNLOCK_SONG;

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

    private static string[] SoundFilesOf(Song song) =>
        song.hasVocal ? [song.GetInstFileName(), song.GetVoicesFileName()] : [song.GetFileName()];

    private static int? PriceOf((int Threshold, int Price)[] table, int unlocked)
    {
        foreach (var (threshold, price) in table)
        {
            if (threshold > unlocked)
            {
                return price;
            }
        }

        return null;
    }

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
}
