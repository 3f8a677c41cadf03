using System.Collections;

namespace Bopster;

/// <summary>
/// The base of the controller that every scene has: changes to other scenes behind the loading overlay, one change at a
/// time, enters songs, and remembers which sub-screen of the scene was open.
/// </summary>
public partial class SceneController : Component
{
    private const float GoodbyeSeconds = 0.5f;

    private static readonly PerRun<SceneController?> Current = new(() => null);

    /// <summary>Fired when a change starts.</summary>
    public DoTrigger[] listTrigger = [];

    /// <summary>Scaled seconds between the start of a change and the loading overlay.</summary>
    public float delayTimeBeforeLoading;

    /// <summary>Scaled seconds between the loading overlay and the moment in which the new scene may appear.</summary>
    public float delayLoadingTime = 1;

    /// <summary>A change is under way; until the scene is replaced, every other one is ignored.</summary>
    public bool isLoading;

    /// <summary>The load of the next scene, held until the way is free.</summary>
    public SceneLoad? sceneLoadOperation;

    /// <summary>The sub-screen that is open in this scene, "" for none.</summary>
    public string currentSubScreen = "";

    /// <summary>The controller of the scene that runs now.</summary>
    public static SceneController? ins => Current.Value;

    private static string SubScreenKey => KeyOfSubScreen(World.Current.Scenes.Active.Name);

    internal static bool IsInGameScene => World.Current.Scenes.Active.Name == LevelController.GetSceneGameName();

    /// <summary>Neither a play runs nor its result, from which the same song can be played again.</summary>
    private static bool IsInMenu =>
        !IsInGameScene && World.Current.Scenes.Active.Name is not (SCENE_GAME_RESULT or SCENE_CHALLENGE_GAME_RESULT);

    public void LoadScene(string sceneName) => StartRoutine(LoadSceneRoutine(sceneName));

    public void EnterGame(Song song, GameMode mod, DifficultyMode mode, bool isTryWeek) =>
        StartRoutine(EnterGameRoutine(song, mod, mode, isTryWeek));

    /// <summary>Starts a new run with a song: fetches its pack if it has to, then changes to the game scene.</summary>
    public IEnumerator EnterGameRoutine(Song song, GameMode mod, DifficultyMode mode, bool isTryWeek) =>
        EnterGameRoutine(song, mode, () => LevelController.ins!.StartGame(mod, song.id, isTryWeek));

    /// <summary>Goes on with the next song of a story week; the scores of the run are kept.</summary>
    public IEnumerator EnterStoryGameRoutine(Song song, GameMode mod, DifficultyMode mode, bool isTryWeek) =>
        EnterGameRoutine(song, mode, () => LevelController.ins!.PrepareStartGame(mod, song.id, isTryWeek));

    /// <summary>Goes on with the song that follows, in a story with the scores of the run.</summary>
    protected IEnumerator EnterNextSongRoutine(Song next)
    {
        var level = LevelController.ins!;
        if (level.IsStoryMode())
        {
            return EnterStoryGameRoutine(next, level.gameMode, level.gameDifficultMode, level.IsTryWeek);
        }

        // From the side that the player has chosen for it in the list.
        level.isSwapCharacter = next.isSwapCharacter;
        return EnterGameRoutine(next, level.gameMode, level.gameDifficultMode, false);
    }

    /// <summary>
    /// Lets a song be played once it is there. What is not in the package is fetched; the loading overlay tells how far it is, and goes
    /// when nothing comes.
    /// </summary>
    /// <param name="failed">Hears what to tell the player.</param>
    internal static IEnumerator Fetch(Song song, Action play, Action<string> failed)
    {
        if (!song.isIncludeInBuild)
        {
            Log.Info("This song is load from server " + song.id);
            var packs = AssetDeliveryDownload.Instance;
            packs.LoadPack(song, null, null);
            while (!packs.isDone)
            {
                yield return Wait.FixedStep;
                SceneLoading.Instance.ShowProgress(packs.Progress, packs.statusText);
            }

            SceneLoading.Instance.ShowProgress(packs.Progress);
            if (packs.HasFailed)
            {
                SceneLoading.Instance.EndLoading();
                failed("Load asset fail, please try again!");
                yield break;
            }
        }

        play();
    }

    /// <summary>
    /// Leads back to the menu that the current mode comes from: the one way out of a play and of its result. A story week that
    /// was earned is open from then on.
    /// </summary>
    protected static IEnumerator LeaveToMenu(bool isFromResult)
    {
        var level = LevelController.ins!;
        level.OpenEarnedWeek();
        yield return Wait.Seconds(GoodbyeSeconds);
        var mode = level.PlayMode;
        if (mode.ScorePrefix.Length > 0)
        {
            level.CloseRecords();
        }

        string menu = level.customSongData is not null ? SCENE_MODE_SELECT
            : !level.IsDefaultEventID() ? level.eventId
            : isFromResult ? mode.WayOutOfResult : mode.SongList;
        AdGate.Pass(isMain: true, () => World.Current.Scenes.Load(menu));
    }

    /// <summary>Remembers a sub-screen as open; "" takes the one that was remembered. Derived controllers open it.</summary>
    public virtual void OpenSubScreen(string name)
    {
        if (name.Length == 0)
        {
            name = Prefs.GetText(SubScreenKey) ?? "";
        }
        else
        {
            Prefs.SetText(SubScreenKey, name);
        }

        currentSubScreen = name;
    }

    /// <summary>Forgets the sub-screen, so that the scene next opens without one.</summary>
    public void OnCloseSubScreen() => Prefs.SetText(SubScreenKey, "");

    /// <summary>The sub-screen with which a scene opens next is kept there.</summary>
    protected static string KeyOfSubScreen(string scene) => scene + "subScene";

    protected override void OnWake()
    {
        Current.Value = this;
        if (LevelController.ins is not { } level)
        {
            return;
        }

        if (IsInMenu)
        {
            level.ResetCustomSong();
        }

        if (level.needUpdateListSong && !IsInGameScene)
        {
            level.UpdateListSong();
            level.needUpdateListSong = false;
        }
    }

    protected override void Start() => OpenSubScreen("");

    private IEnumerator LoadSceneRoutine(string sceneName)
    {
        if (isLoading)
        {
            yield break;
        }

        isLoading = true;
        StartLoadingScene(sceneName);
        FireTriggers();
        yield return ShowOverlay();
        ActivateWhenFree();
    }

    private IEnumerator EnterGameRoutine(Song song, DifficultyMode mode, Action selectSong)
    {
        if (isLoading)
        {
            yield break;
        }

        isLoading = true;
        if (IsInMenu)
        {
            // The player made an own song here and then chose another one after all.
            LevelController.ins!.ResetCustomSong();
        }

        FireTriggers();
        yield return ShowOverlay();
        LevelController.ins!.gameDifficultMode = mode;
        yield return Fetch(
            song,
            () =>
            {
                StartLoadingScene(LevelController.GetSceneGameName());
                selectSong();
                ActivateWhenFree();
            },
            problem =>
            {
                isLoading = false;
                ToastManager.Instance.StartRoutine(ReloadAndTell(problem));
            });
    }

    private void StartLoadingScene(string sceneName)
    {
        sceneLoadOperation = World.Current.Scenes.Load(sceneName, allowActivation: false);
        AudioManager2.Instance.PlaySFX("confirmMenu");
    }

    private void FireTriggers()
    {
        foreach (var trigger in listTrigger)
        {
            trigger.Trigger();
        }
    }

    private IEnumerator ShowOverlay()
    {
        yield return Wait.Seconds(delayTimeBeforeLoading);
        SceneLoading.Instance.StartLoading();
        yield return Wait.Seconds(delayLoadingTime);
    }

    /// <summary>Lets the new scene appear: at once in the player's first launches, later after the card that may stand between.</summary>
    private void ActivateWhenFree()
    {
        var load = sceneLoadOperation!;
        if (load.HasFailed)
        {
            GiveUp();
        }
        else
        {
            AdGate.PassIntoScene(() => load.AllowActivation = true);
        }
    }

    /// <summary>Stays in this scene and lets the player choose anew.</summary>
    private void GiveUp()
    {
        SceneLoading.Instance.EndLoading();
        isLoading = false;
    }

    // A toast ends with its scene, so this one waits for the scene that comes.
    private static IEnumerator ReloadAndTell(string message)
    {
        yield return World.Current.Scenes.Load(World.Current.Scenes.Active.Name);
        yield return null;
        ToastManager.Instance.showToast(message);
    }
}
