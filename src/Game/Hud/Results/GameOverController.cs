using System.Collections;

namespace Bopster;

/// <summary>The panel of a lost song: sing again, or open the song first when it is still locked.</summary>
public sealed class GameOverController : Component
{
    /// <summary>The trigger with which the panel's animation says goodbye.</summary>
    public const string Confirm = "Confirm";

    private const float ConfirmSeconds = 0.5f;

    /// <summary>The common picture; hidden when the stage has brought its own ending.</summary>
    public SceneObject[] listGameOverObject = [];
    public Animator? animator;

    /// <summary>A replay was started from this panel, so a boost may be given along.</summary>
    public bool isReplayPress;
    public SceneObject? btnReplay;
    public SceneObject? btnUnlockAndReplay;
    public Text? txtNumAdsRemain;

    private static GameResultSceneController? Scene => GameResultSceneController.ins;

    /// <summary>Shows a panel that carries this component, with the stage's own ending if it has one.</summary>
    public static void Show(SceneObject? panel, Animator? customAnimator)
    {
        if (customAnimator.IsAlive() && panel?.Get<GameOverController>() is { } controller)
        {
            controller.animator = customAnimator;
            customAnimator.Object.SetActive(true);
        }

        panel?.SetActive(true);
    }

    public void OnBtnReplayClick()
    {
        if (!isReplayPress && Scene is { } scene && scene.Leave())
        {
            isReplayPress = true;
            StartRoutine(ReplayRoutine(scene));
        }
    }

    /// <summary>Every watched advertisement lets the player sing the song once, also when more are needed to open it.</summary>
    public void OnClickBtnUnlockAndReplay()
    {
        if (!isReplayPress)
        {
            SongUnlock.Watch(LevelController.ins!.GetCurrentSong(), OnBtnReplayClick);
        }
    }

    public void ReplayLevel() => Scene?.ReplayLevel();

    /// <summary>Tells the player that a boost comes along.</summary>
    public void ShowBoostItemAutoUse(BoostType type)
    {
        string? notice = type switch
        {
            BoostType.Health => "ItemBoostUseAuto",
            BoostType.GhostTap => "ItemGhostTappingBoostUseAuto",
            BoostType.LuckyStar => "ItemLuckyStarBoostUseAuto",
            _ => null,
        };
        if (notice is not null)
        {
            Object.Find(notice)?.SetActive(true);
        }
    }

    protected override void OnEnable()
    {
        if (DataTransaction.Instance.animCustomGameOver.IsAlive())
        {
            foreach (var picture in listGameOverObject)
            {
                picture.SetActive(false);
            }
        }
    }

    protected override void Start()
    {
        var level = LevelController.ins!;
        bool isLocked = level.PlayMode.UnlocksSongs && !SongUnlock.IsOpen(level.GetCurrentSong());
        btnReplay?.SetActive(!isLocked);
        btnUnlockAndReplay?.SetActive(isLocked);
        if (isLocked)
        {
            SongUnlock.ShowRemaining(level.GetCurrentSong(), txtNumAdsRemain);
        }
    }

    protected override void OnDestroy()
    {
        var play = DataTransaction.Instance;
        play.Live()?.animCustomGameOver.Live()?.Object.Destroy();
        if (play.IsAlive())
        {
            play.animCustomGameOver = null;
        }
    }

    private IEnumerator ReplayRoutine(GameResultSceneController scene)
    {
        AudioManager2.Instance.StopBGM();
        AudioManager2.Instance.PlaySFX("gameOverEnd");
        animator.Live()?.SetTrigger(Confirm);
        scene.StartLoadNextLevel();
        yield return Wait.Seconds(ConfirmSeconds);
        ReplayLevel();
    }
}
