namespace Bopster;

/// <summary>
/// The hub between the title screen and play: opens the two kinds of story, starts or tries a week, and leads to the
/// song lists of all modes.
/// </summary>
public sealed partial class ModeSelectController : SceneController
{
    public const string SUBSCENE_STORY_MODE = "StoryMode";
    public const string SUBSCENE_STORY_MODE_NOTE_UP = "StoryModeNoteUp";
    private const string SUBSCENE_BADGES = "Badges";

    /// <summary>The same selector as the week picker's, so that what is shown as locked is what starts.</summary>
    public SelectMode? selectMode;

    public WeekSelect? weekSelect;
    public SceneObject? gCharacterButton;
    public SceneObject? achievement;
    public RhythmDataConverter? ownSong;
    public MenuMusic? music;

    private bool isBackFromOwnSong;

    private static LevelController Level => LevelController.ins!;

    private DifficultyMode Difficulty => selectMode?.currentDifficultMode ?? DifficultyMode.normal;

    /// <summary>Lets the hub open with the badges the next time.</summary>
    public static void ReturnToBadges() => Prefs.SetText(KeyOfSubScreen(SCENE_MODE_SELECT), SUBSCENE_BADGES);

    /// <summary>The same with the sheet of the story, for who has sung without ever seeing it.</summary>
    public static void ReturnToStory() => Prefs.SetText(KeyOfSubScreen(SCENE_MODE_SELECT), SUBSCENE_STORY_MODE);

    /// <summary>Another evening doesn't begin there, as it does at the story's sheet.</summary>
    public static void ForgetBadges()
    {
        if (Prefs.GetText(KeyOfSubScreen(SCENE_MODE_SELECT)) == SUBSCENE_BADGES)
        {
            Prefs.SetText(KeyOfSubScreen(SCENE_MODE_SELECT), "");
        }
    }

    public override void OpenSubScreen(string name)
    {
        base.OpenSubScreen(name);
        Log.Info("subScene " + name);
        achievement.Live()?.SetActive(currentSubScreen == SUBSCENE_BADGES);
        if (currentSubScreen == SUBSCENE_BADGES)
        {
            OnCloseSubScreen();
            currentSubScreen = "";
        }

        if (currentSubScreen is not (SUBSCENE_STORY_MODE or SUBSCENE_STORY_MODE_NOTE_UP))
        {
            return;
        }

        bool isNoteUp = currentSubScreen == SUBSCENE_STORY_MODE_NOTE_UP;
        AudioManager2.Instance.PlaySFX("confirmMenu");
        Level.SetGameMode(isNoteUp ? GameMode.StoryModeNoteUp : GameMode.StoryMode);
        Level.OpenRecords(Level.PlayMode.ScorePrefix);
        weekSelect?.Object.SetActive(true);
    }

    /// <summary>Closes the story and gives the hub back its plain state, so that no later play belongs to the closed one.</summary>
    public void OnClickCloseStory()
    {
        OnCloseSubScreen();
        weekSelect?.Object.SetActive(false);
        Level.SetGameMode(GameMode.StoryMode);
        Level.CloseRecords();
        music?.Play();
    }

    public void OnClickStoryMode() => OpenStory(SUBSCENE_STORY_MODE);

    public void OnClickStoryModeNoteUp() => OpenStory(SUBSCENE_STORY_MODE_NOTE_UP);

    public void OnClickStartStoryMode()
    {
        if (!isLoading && Level.currentWeek <= LevelController.GetCurrentWeekUnlock())
        {
            CheckHardAndStart(isTryWeek: false);
        }
    }

    /// <summary>Lets the player sing a locked week once, for a reward card.</summary>
    public void OnClickTryWeekWithAds()
    {
        AudioManager2.Instance.StopBGM();
        AdsManager.ins?.ShowRewardedAd(
            () =>
            {
                string name = Level.gameMode == GameMode.StoryModeNoteUp ? "NoteUpTryWeek:" : "TryWeek:";
                Analytics.Design("WeekSelect:" + name + Level.currentWeek);
                CheckHardAndStart(isTryWeek: true);
            },
            Notices.TellNoAds,
            static () => Notices.TellSkipped("The week"),
            true);
    }

    public void OnClickFreePlay() => Open(GameMode.FreePlay);

    /// <summary>Opens the list from which the songs of a mode are started; for a story that is its week picker.</summary>
    public void Open(GameMode mode)
    {
        if (mode == GameMode.StoryModeNoteUp)
        {
            OnClickStoryModeNoteUp();
        }
        else if (!isLoading)
        {
            Level.CloseRecords();
            LoadScene(PlayMode.Of(mode).SongList);
        }
    }

    public void OnClickEvent(string sceneName) => LoadScene(sceneName);

    public void OnClickHome() => LoadScene(SCENE_HOME);

    protected override void OnWake()
    {
        // A menu forgets it.
        isBackFromOwnSong = LevelController.ins is { customSongData: not null };
        base.OnWake();
        if (LevelController.ins is not null)
        {
            Level.CloseRecords();
        }
    }

    protected override void Start()
    {
        base.Start();
        SceneLoading.Instance.EndLoading();
        if (currentSubScreen.Length == 0)
        {
            Level.SetGameMode(GameMode.StoryMode);
            if (weekSelect is not null)
            {
                // The story opens at once when it is asked for.
                StartRoutine(weekSelect.MakeWeeks());
            }
        }

        gCharacterButton?.SetActive(GameSettings.CHARACTER_BUTTON > 0);
        if (isBackFromOwnSong)
        {
            ownSong?.StartLoadData();
        }
    }

    // The week that was seen last may be one that cannot be sung yet, above all when it was seen in the other story.
    private void OpenStory(string name)
    {
        OpenSubScreen(name);
        weekSelect?.SelectWeek(Math.Min(Level.currentWeek, LevelController.GetCurrentWeekUnlock()));
    }

    private void CheckHardAndStart(bool isTryWeek)
    {
        if (selectMode is not null && Difficulty == DifficultyMode.hard && !Level.IsWeekUnlockHardMode(Level.gameMode, Level.currentWeek))
        {
            HardModeOffers.AskBeforePlay(
                selectMode,
                () => Level.SetWeekUnlockHardMode(Level.gameMode, Level.currentWeek),
                () => CheckNetworkAndStartStoryMode(isTryWeek));
            return;
        }

        CheckNetworkAndStartStoryMode(isTryWeek);
    }

    private void CheckNetworkAndStartStoryMode(bool isTryWeek) => NetworkConnectionStatus.BeforePlay(() => StartStoryMode(isTryWeek));

    private void StartStoryMode(bool isTryWeek)
    {
        // A week that only shows a banner has nothing to start.
        if (isLoading || Level.GetWeekSong(Level.currentWeek) is not [var first, ..])
        {
            return;
        }

        AudioManager2.Instance.StopBGM();
        AudioManager2.Instance.PlaySFX("confirmMenu");
        SceneLoading.Instance.StartLoading();
        StartRoutine(EnterGameRoutine(first, Level.gameMode, Difficulty, isTryWeek));
    }
}
