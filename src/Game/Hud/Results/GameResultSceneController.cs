using System.Collections;

namespace Bopster;

/// <summary>
/// Runs the scene after a song: shows how it went, tells the activities about it, and leads on to the next song, the same
/// one again, or home. The press that really leaves the scene counts; all later ones do nothing.
/// </summary>
public partial class GameResultSceneController : SceneController
{
    private const float PanelSeconds = 1;
    private const float LoadingFadeSeconds = 0.3f;

    /// <summary>The accuracy, in percent, from which a song gives one, two and three stars.</summary>
    private static readonly float[] starAccuracy = [60, 80, 95];

    private static readonly PerRun<GameResultSceneController?> Current = new(static () => null);

    public SceneObject? gGameResult;
    public SceneObject? gGameOver;
    public SceneObject? gWeekClear;

    /// <summary>The game scene, loaded in the background and held until <see cref="AllowActiveScene"/>.</summary>
    public SceneLoad? nextLevelAsync;

    private bool isLeaving;

    public static new GameResultSceneController? ins => Current.Value;

    private static LevelController Level => LevelController.ins!;

    private GameOverController? GameOver => gGameOver.Live()?.Get<GameOverController>();

    public static int StarsFor(float accuracy) => starAccuracy.Count(least => accuracy >= least);

    public void ShowResultScreen() => gGameResult?.SetActive(true);

    /// <param name="customAnimator">The stage's own ending, shown in place of the common one.</param>
    public void ShowGameOverScreen(Animator? customAnimator) => GameOverController.Show(gGameOver, customAnimator);

    public void ShowWeekClearScreen()
    {
        gWeekClear?.SetActive(true);
        gGameResult?.SetActive(false);
    }

    public void OnBtnNextClick()
    {
        if (Level.IsClearWeek() && gWeekClear is not { ActiveSelf: true })
        {
            ShowWeekClearScreen();
        }
        else
        {
            NextLevel();
        }
    }

    public void OnBtnClearWeekClick()
    {
        if (!isLeaving)
        {
            Level.ClearWeek();
            NextLevel();
        }
    }

    /// <summary>Leads to the hub itself, not to its story: a week may have opened more than the next one.</summary>
    public void OnBtnClearWeekHomeClick()
    {
        Prefs.SetText(KeyOfSubScreen(SCENE_MODE_SELECT), "");
        OnBtnHomeClick();
    }

    /// <summary>Goes on with the next song, or home when there is none.</summary>
    public virtual void NextLevel()
    {
        if (!Leave())
        {
            return;
        }

        AudioManager2.Instance.PlaySFX("confirmMenu");
        string sung = Level.GetCurrentSong().id;
        if (Level.gameMode == GameMode.CharacterTest || Level.NextSong() is not { } next)
        {
            StartRoutine(HomeCor());
            return;
        }

        InputState.Shared.KeysGoOn(sung, next.id);
        Level.PrepareFor(next);
        AdGate.Pass(isMain: true, () => StartRoutine(EnterNextSongRoutine(next)));
    }

    public void OnBtnHomeClick()
    {
        if (Leave())
        {
            StartRoutine(HomeCor());
        }
    }

    /// <summary>Sings the same song again. The panel that asks for it stays for a moment.</summary>
    public void ReplayFrom(Component panel)
    {
        if (Leave())
        {
            panel.StartRoutine(ReplayRoutine(PanelSeconds));
        }
    }

    /// <summary>Marks the scene as being left. False when another press has done so already.</summary>
    public bool Leave()
    {
        bool isFirst = !isLeaving;
        isLeaving = true;
        return isFirst;
    }

    /// <summary>The second half of a replay; the panels call it a moment after they have started the load.</summary>
    public void ReplayLevel()
    {
        Level.ReplaySong();
        StartRoutine(NextLevelCor());
    }

    public virtual void StartLoadNextLevel() =>
        nextLevelAsync ??= World.Current.Scenes.Load(LevelController.GetSceneGameName(), allowActivation: false);

    /// <summary>Lets the game scene that was loaded take over.</summary>
    public void AllowActiveScene()
    {
        StartLoadNextLevel();
        nextLevelAsync!.AllowActivation = true;
    }

    /// <summary>After a lost song a boost may be given along; its notice then starts the game.</summary>
    public void NextLevelCorFinish()
    {
        if (GameOver is { isReplayPress: true } panel && ActiveBoostFlags.PickIdle() is { } boost)
        {
            // The player may still go home.
            isLeaving = false;
            SceneLoading.Instance.EndLoading();
            panel.ShowBoostItemAutoUse(boost);
        }
        else
        {
            AllowActiveScene();
        }
    }

    protected override void OnWake()
    {
        base.OnWake();
        Current.Value = this;
    }

    protected override void Start()
    {
        base.Start();
        SceneLoading.Instance.EndLoading();
        ShowResult();
    }

    /// <summary>Chooses the panel and reports the play.</summary>
    protected virtual void ShowResult()
    {
        var play = DataTransaction.Instance;
        ReturnToFinishedSong(play.matchRecorder?.SongId);
        if (play.gameResult == GameResultType.WIN)
        {
            ShowResultScreen();
            Report(play, static record => new FinishedSongActivity(record));
        }
        else
        {
            ShowGameOverScreen(play.animCustomGameOver);
            Report(play, static record => new GameOverActivity(record));
        }
    }

    // When the next song can't be fetched the scene is loaded again, and tells of the song that was sung, not of that one.
    private static void ReturnToFinishedSong(string? id)
    {
        if (id != Level.GetCurrentSong().id && Level.listSong.FindIndex(s => s.id == id) is >= 0 and var index)
        {
            (Level.currentSongId, Level.currentWeek) = (index, Level.listSong[index].week);
        }
    }

    // The play is the same then and is told once.
    private static void Report(DataTransaction play, Func<MatchRecorder, GameActivity> activity)
    {
        if (Level.EarnsBadges && play.matchRecorder is { } record && play.reportedRecorder != record)
        {
            play.reportedRecorder = record;
            GameActivityCenter.Instance.PushActivity(activity(record));
        }
    }

    private IEnumerator HomeCor()
    {
        SayGoodbye();
        return LeaveToMenu(isFromResult: true);
    }

    private IEnumerator ReplayRoutine(float seconds)
    {
        StartLoadNextLevel();
        yield return Wait.Seconds(seconds);
        ReplayLevel();
    }

    private IEnumerator NextLevelCor()
    {
        SceneLoading.Instance.StartLoading();
        yield return Wait.Seconds(LoadingFadeSeconds);
        AudioManager2.Instance.StopBGM();
        AdGate.Pass(isMain: true, NextLevelCorFinish);
    }

    private void SayGoodbye()
    {
        AudioManager2.Instance.StopBGM();
        AudioManager2.Instance.PlaySFX("gameOverEnd");
        GameOver?.animator.Live()?.SetTrigger(GameOverController.Confirm);
    }
}
