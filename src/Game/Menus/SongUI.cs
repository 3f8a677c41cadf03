using System.Collections;

namespace Bopster;

/// <summary>
/// One row of a song list: shows a song with its stars, its lock, difficulty and side, unlocks it by reward cards and
/// starts it. The rows of the other play modes derive from it and replace what is theirs.
/// </summary>
public partial class SongUI : Component
{
    public Text? indexTxt;
    public Text? songNameTxt;
    public Text? singerTxt;
    public SceneObject[] Stars = [];
    public TabHeader? favoriteStar;
    public SceneObject? guildText;
    public SceneObject? unlockGroup;
    public SceneObject? unlockButton;
    public SceneObject? iconLock;

    /// <summary>Who sings the song, behind the lock.</summary>
    public Image? lockedFace;
    public Text? numAdsRemainText;
    public Image? mainBackground;
    public Image? tabHeader;

    /// <summary>While locked, while unlocked.</summary>
    public Color[] backgroundColor = [Color.White, Color.White];

    public string songID = "";

    /// <summary>How many reward cards the song needs in all.</summary>
    public int totalNumAdsToUnlock;

    public Song? song;
    public Image? avatar;
    public SelectMode? selectMode;
    public SwapCharacterSelect? swapCharacterSelect;
    public SelectGameNoteDirection? selectGameNoteDirection;

    private HighScore? highScore;
    private Text? guildLabel;

    /// <summary>With it the keys of the best scores begin, as long as a song is sung that was started here.</summary>
    protected virtual string ScorePrefix => LevelController.ins!.PlayMode.ScorePrefix;

    /// <summary>In which mode the song is started.</summary>
    protected virtual GameMode ModeToPlay => IsNoteUpChosen ? GameMode.FreePlayNoteUp : GameMode.FreePlay;

    private string NameInStatistics => PlayMode.Of(ModeToPlay).ListInStatistics;

    private string RecordKey => RecordKeyOf(songID);

    private bool IsHardModeUnlocked => LevelController.ins!.IsSongUnlockHardMode(LevelController.ins.gameMode, songID);

    private bool IsNoteUpChosen => selectGameNoteDirection is { noteDirection: NoteDirection.DOWN_TO_UP }
        && song is { hasNoteUpMode: true } && song.IsNoteUpUnlocked();

    public virtual void SetInfo(string indexText, Song song, int stars, int adsRemaining, bool isFavourite, bool isUnlocked, int adsToUnlock)
    {
        this.song = song;
        SetValues(indexText, song.songName, song.singer, stars, song.id, adsRemaining, isFavourite, isUnlocked, adsToUnlock);
        highScore ??= unlockGroup?.Find("Highscore")?.Get<HighScore>();
        highScore?.RefreshInfo(ScorePrefix + songID);
        lockedFace?.Sprite = song.opCharacterIcon ?? lockedFace.Sprite;
        swapCharacterSelect?.Init(song);
        selectGameNoteDirection?.Init(song);
        UpdateSelectModeStatus();
    }

    public void Play() => PlaySong();

    /// <summary>Under which this list keeps a song's unlock and its cards.</summary>
    public virtual string RecordKeyOf(string songId) => LevelController.ins!.GetSongIdKey(songId);

    public virtual void toggleLikeSong()
    {
        bool isFavourite = !GameStatic.ins!.isFavoriteSong(songID);
        favoriteStar?.setActive(isFavourite);
        GameStatic.ins.setFavoriteSong(songID, isFavourite ? 1 : 0);
    }

    public virtual void viewAdsToUnlock()
    {
        if (GameSettings.IsTestMode)
        {
            CountRewardCard(isTest: true);
            return;
        }

        string asked = WatchEventOf(songID);
        AdsManager.ins?.ShowRewardedAd(
            () =>
            {
                CountRewardCard(isTest: false);
                Analytics.Design(asked);
            },
            Notices.TellNoAds,
            null,
            true,
            gift: totalNumAdsToUnlock - GameStatic.ins!.getNumberAdsOfSong(RecordKey) <= 1 ? song?.songName : null);
    }

    /// <summary>The song is still locked and needs so many reward cards in all.</summary>
    public void ShowPrice(int cost)
    {
        totalNumAdsToUnlock = cost;
        SetUnlockStatus(false, cost - GameStatic.ins!.getNumberAdsOfSong(RecordKey));
    }

    /// <summary>Shows the first of some stars and hides the others.</summary>
    public static void ShowStars(SceneObject[] stars, int count)
    {
        for (int i = 0; i < stars.Length; i++)
        {
            stars[i].SetActive(i < count);
        }
    }

    protected void PlaySong()
    {
        if (song is null)
        {
            Log.Error("Song :: " + songID + " undefined!!!");
            return;
        }

        if (selectMode is { currentDifficultMode: DifficultyMode.hard } && !IsHardModeUnlocked)
        {
            HardModeOffers.AskBeforePlay(selectMode, UnlockHardMode, CheckNetworkAndStart);
            return;
        }

        CheckNetworkAndStart();
    }

    /// <summary>The name in the statistics for a card that was watched for a song.</summary>
    protected virtual string WatchEventOf(string songId) => NameInStatistics + ":WatchAds:" + songId;

    protected virtual void StartSong()
    {
        TakeChoices();
        LevelController.ins!.StartGame(ModeToPlay, songID, false);
        SongStart.Begin(song!, () => AdGate.PassIntoScene(LoadGameScene));
        Analytics.Design(NameInStatistics + ":PlaySong:" + songID);
    }

    /// <summary>Hands the chosen difficulty and side on to the next play.</summary>
    protected void TakeChoices()
    {
        var level = LevelController.ins!;
        level.gameDifficultMode = selectMode?.currentDifficultMode ?? DifficultyMode.normal;
        level.isSwapCharacter = swapCharacterSelect is { isSwapCharacter: true };
    }

    /// <summary>From here to the way home the scores of a mode are kept apart; menus know nothing of that.</summary>
    protected virtual void LoadGameScene()
    {
        LevelController.ins!.OpenRecords(ScorePrefix);
        SceneController.ins!.StartRoutine(LoadSceneWithProgress(LevelController.GetSceneGameName()));
    }

    private static IEnumerator LoadSceneWithProgress(string sceneName)
    {
        var load = World.Current.Scenes.Load(sceneName);
        while (!load.IsDone)
        {
            SceneLoading.Instance.ShowProgress(load.Progress);
            yield return null;
        }

        if (load.HasFailed)
        {
            LevelController.ins!.CloseRecords();
            SceneLoading.Instance.EndLoading();
        }
    }

    protected void SetUnlockStatus(bool isUnlocked, int adsRemaining)
    {
        if (!isUnlocked)
        {
            SongUnlock.ShowRemaining(adsRemaining, numAdsRemainText);
        }

        unlockGroup?.SetActive(isUnlocked);
        unlockButton?.SetActive(!isUnlocked);
        iconLock?.SetActive(!isUnlocked);
        favoriteStar?.Object.SetActive(isUnlocked);
        tabHeader?.Object.SetActive(isUnlocked);
        mainBackground?.Color = backgroundColor[isUnlocked ? 1 : 0];
        SetText(guildLabel ??= guildText?.Get<Text>(), "Difficult");
    }

    protected virtual void UpdateSelectModeStatus()
    {
        if (selectMode is null)
        {
            return;
        }

        bool isUnlocked = IsHardModeUnlocked;
        selectMode.SetStatus(isUnlocked);
        if (!isUnlocked)
        {
            selectMode.onClickCurrentMode = () => HardModeOffers.OfferUnlock("song", UnlockHardMode);
        }
    }

    protected override void OnEnable()
    {
        if (songID.Length > 0)
        {
            ShowStars(Stars, GameStatic.getHighScoreStar(songID));
        }
    }

    // A recycled row gets the same texts again and again; setting only what differs keeps scrolling cheap.
    private static void SetText(Text? text, string? content)
    {
        if (text is not null && text.Content != content)
        {
            text.Content = content ?? "";
        }
    }

    private void SetValues(string indexText, string songName, string singer, int stars, string songId, int adsRemaining, bool isFavourite, bool isUnlocked, int adsToUnlock)
    {
        songID = songId;
        SetText(indexTxt, indexText);
        SetText(songNameTxt, songName);
        SetText(singerTxt, singer);
        ShowStars(Stars, stars);
        favoriteStar?.setActive(isFavourite);
        SetUnlockStatus(isUnlocked, adsRemaining);
        totalNumAdsToUnlock = adsToUnlock;
    }

    private void UnlockHardMode()
    {
        var level = LevelController.ins!;
        level.SetSongUnlockHardMode(level.gameMode, songID);
        UpdateSelectModeStatus();
    }

    private void CheckNetworkAndStart() => NetworkConnectionStatus.BeforePlay(StartSong);

    // Every earned card also starts the song once, also while more are needed.
    private void CountRewardCard(bool isTest)
    {
        bool isOpen = SongUnlock.Count(songID, RecordKey, totalNumAdsToUnlock);
        SetUnlockStatus(isOpen, totalNumAdsToUnlock - GameStatic.ins!.getNumberAdsOfSong(RecordKey));
        var list = GameStatic.ins.listSongController.Live();
        if (isOpen && isTest)
        {
            list?.loadListSong(list.currentTab, true);
            return;
        }

        if (isOpen)
        {
            // The player may stay in the list, when a locked difficulty is chosen.
            list?.ShowPrices();
        }

        PlaySong();
    }
}
