namespace Bopster;

// What the game's design names in this room and nothing needs.

public sealed partial class SwapCharacterSelect
{
    public void SwapCharacter()
    {
        if (isSwapCharacter)
        {
            SelectChar1();
        }
        else
        {
            SelectChar2();
        }
    }
}

public partial class FreePlayController
{
    public SceneObject? unlockSongScreen;
    public SongUI? unlockSongUI;
    public string unlockSongID = "";
    public List<string> unlockSongList = [];

    public void hideUnlockSongScreen()
    {
        unlockSongScreen?.SetActive(false);
        unlockSongID = "";
        checkAndShowUnlockSong();
    }

    /// <summary>Presents the song that waits to be shown as unlocked, or the next one in the queue.</summary>
    public void checkAndShowUnlockSong()
    {
        Log.Info("unlockSongID :: " + unlockSongID);
        Song? song = null;
        if (unlockSongID.Length > 0)
        {
            song = listSongController?.getSongByID(unlockSongID);
        }
        else if (unlockSongList.Count > 0)
        {
            string id = unlockSongList[0];
            unlockSongList.RemoveAt(0);
            song = GameStatic.ins!.getSongByID(id);
            unlockSongID = song is null ? "" : id;
        }

        if (song is null || unlockSongScreen is null)
        {
            return;
        }

        unlockSongUI?.updateInfo(song);
        unlockSongScreen.SetActive(true);
        unlockSongScreen.Transform.LocalScale = Vector3.Zero;
        unlockSongScreen.Transform.ScaleTo(1, 0.5f);
    }
}

public sealed partial class WeekSelect
{
    public IReadOnlyCollection<WeekSelectItem> listWeekSelectItem => items.Values;
}

public sealed partial class ModeSelectController
{
    public void OnClickFreePlaySkyrail() => Open(GameMode.SkyrailFreePlay);

    public void OnClickFreePlayTwoBopster() => Open(GameMode.TwoBopster);

    public void OnClickFreePlayShottingGame() => Open(GameMode.FreePlayShottingGame);

    public void OnClickCharacterTestMode() => Open(GameMode.CharacterTest);

    public void OnChallengeMenuClicked() => Open(GameMode.Challenge);
}

public sealed partial class ListSongController
{
    public static int GetSongIndex(string id) => ModeSongs.FindIndex(s => s.id == id);

    public void searchSong() => loadListSong(SEARCH_SONGS, false);

    public void onToggleSearchBySinger() => lastSearchText = "";

    public void onToggleSearchBySongName() => lastSearchText = "";

    /// <summary>A developer's aid; no control of the game leads here.</summary>
    public void unlockAllSong()
    {
        if (songData is null)
        {
            Log.Error("Song Data is null");
            return;
        }

        foreach (var song in ModeSongs)
        {
            GameStatic.ins!.setSongStatus(SongUnlock.KeyOf(song), 1);
        }

        loadListSong(ALL_SONGS, true);
    }

    public int getStarOfNextSong(string id) => getNextSong(id) is { } song ? GameStatic.getHighScoreStar(song.id) : 0;

    public int getStarOfLastSong(string id) => getPreviousSong(id) is { } song ? GameStatic.getHighScoreStar(song.id) : 0;

    public int getFirstSongLock() => GameStatic.ins!.getFirstSongLock();

    public Song? getNextSong(string id) => GameStatic.ins!.getNextSong(id);

    public Song? getPreviousSong(string id) => GameStatic.ins!.getPreviousSong(id);

    public Song? getSongByID(string id) => GameStatic.ins!.getSongByID(id) ?? listSongsOnline.Find(s => s.id == id);
}

public partial class SongUI
{
    public Text? numVoteTxt;
    public Text? rankText;

    /// <summary>Shows loose values; such a row can't start a song.</summary>
    public void SetInfo(string indexText, string songName, string singer, int stars, string songId, int adsRemaining, bool isFavourite, bool isUnlocked, int adsToUnlock)
    {
        song = null;
        SetValues(indexText, songName, singer, stars, songId, adsRemaining, isFavourite, isUnlocked, adsToUnlock);
        UpdateSelectModeStatus();
    }

    public void SetVoteNumber(int count)
    {
        numVoteTxt?.Object.SetActive(true);
        rankText?.Object.SetActive(false);
        SetText(numVoteTxt, count + " requests");
    }

    /// <summary>Scores stay on this machine, so there is no board to show.</summary>
    public void ShowLeaderBoard()
    {
    }

    /// <summary>Packs are fetched when a song starts, none by hand.</summary>
    public void DownloadSong()
    {
    }

    /// <summary>Binds a song to a cell that stands outside the list.</summary>
    public void updateInfo(Song song)
    {
        this.song = song;
        songID = song.id;
        SetText(songNameTxt, song.songName);
        SetText(singerTxt, song.singer);
        avatar?.Sprite = SongDiscAvatar.ins?.getAvatar(songID) ?? song.opCharacterIcon;
    }
}

/// <summary>Finds the round picture of a song by a part of its id.</summary>
public sealed class SongDiscAvatar : Component
{
    private static readonly PerRun<SongDiscAvatar?> Current = new(static () => null);

    public string[] listId = [];
    public Sprite[] listAvatar = [];

    public static SongDiscAvatar? ins => Current.Value;

    /// <summary>The picture of the first part that the id contains, otherwise the first picture of all.</summary>
    public Sprite? getAvatar(string songId)
    {
        int at = Array.FindIndex(listId, part => songId.Contains(part, StringComparison.Ordinal));
        return listAvatar.Length == 0 ? null : listAvatar[at < 0 || at >= listAvatar.Length ? 0 : at];
    }

    protected override void OnWake() => Current.Value = this;
}
