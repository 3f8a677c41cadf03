using System.Collections;
using System.Globalization;

namespace Bopster;

/// <summary>
/// What lies over the stage while a song is played: the groups of the display, the countdown, the info line, and the
/// panels for pause, revival and end. A play mode may derive its own and write another info line.
/// </summary>
public partial class GameUI : Component
{
    private const float CountdownStep = 0.5f;
    private const int CountdownSteps = 5;
    private const float OverlayFade = 0.5f;

    /// <summary>From where the tap area comes back into the picture, and for how long.</summary>
    private const float TapAreaDrop = 10;
    private const float TapAreaSeconds = 0.5f;

    public SceneObject? gStartGameCountDown;

    /// <summary>The pictures of the countdown; the last one is shown first.</summary>
    public SceneObject[] listCountDown = [];

    public SceneObject? gReplayScreen;

    /// <summary>The offer that starts its advertisement by itself.</summary>
    public SceneObject? gReplayAutoScreen;
    public InfoRows? textInfo;
    public SceneObject? pauseButton;
    public SceneObject? gButtonSkip;
    public SceneObject? gButtonSkipTutorial;

    /// <summary>The groups at the bottom of an upright window.</summary>
    public List<SceneObject> bottomGroups = [];

    /// <summary>The groups that are shown while a song is played. A time bar and a health bar among them follow the settings.</summary>
    public List<SceneObject> listStartGame = [];

    private Routine? countdown;

    protected static GameController? Game => GameController.THIS;

    /// <summary>Opens the sounds of the countdown beforehand: each would cost a frame some milliseconds.</summary>
    public static void Read()
    {
        for (int step = 0; step < CountdownSteps; step++)
        {
            Resources.Load<AudioClip>(AudioPrefKeys.SfxFolder + CountdownSound(step))?.Load();
        }
    }

    public virtual void UpdateScoreInfo()
    {
        if (textInfo is not null && Game is { } game && LevelController.ins is { } level)
        {
            textInfo.Show(
                SongLine($"{level.GetCurrentSong().singer} | {level.CurrentSongName}", $"Speed:x{game.GetSpeedRate():0.#}"),
                (level.currentScore > 0 ? "Tonight:" : "Score:", StringUtils.getNumberDot(level.currentScore + game.score)),
                ("Misses:", game.missCount.ToString(CultureInfo.InvariantCulture)),
                ("Accuracy:", $"{game.GetAccuracy()}%"));
        }
    }

    /// <summary>Who and what is sung, and how fast.</summary>
    protected virtual string SongLine(string sung, string speed) => $"{sung} | {speed}";

    /// <summary>Clears the view for the animations before and after a song.</summary>
    public virtual void StartAnimation()
    {
        gButtonSkip?.SetActive(true);
        HideGroups();
        SetTapAreas(false);
        Game?.ShowFilm(false);
    }

    /// <summary>Takes what stands at the bottom of the picture out of it, or brings it back.</summary>
    public void ClearBottom(bool isCleared)
    {
        foreach (var group in bottomGroups)
        {
            group.Group().Alpha = isCleared ? 0 : 1;
        }
    }

    /// <summary>Brings the display and the lanes back.</summary>
    public virtual void EndAnimation()
    {
        gButtonSkip?.SetActive(false);
        ApplyHudVisibility();
        BringBack(Game?.tTapArea, -TapAreaDrop);
        BringBack(Game?.tTapArea2, TapAreaDrop);
        Game?.ShowFilm(true);
        if (Game is { AreLanesCovered: true } game)
        {
            // After a pause it is still there.
            game.CoverLanes(true);
        }

        // The speed of the notes is known only now.
        UpdateScoreInfo();
        AdsManager.ins?.hideBannerView(false);
    }

    public void StartGameCount()
    {
        AdsManager.ins?.hideBannerView(false);
        countdown = StartRoutine(CountdownRoutine());
    }

    /// <summary>Ends the countdown that began last, for a pause in the middle of it.</summary>
    public void StopGameCount()
    {
        countdown?.Stop();
        ShowCountdownPicture(null);
        gStartGameCountDown?.SetActive(false);
    }

    /// <summary>
    /// Offers to go on with a song that was lost. Who is new, or fails right at the start, goes on for free;
    /// the panel looks that up while it is being shown, so it is marked as used only afterwards.
    /// </summary>
    public void ShowReplayScreen()
    {
        if (Game is { } game && ReplayGame.IsFree(game))
        {
            gReplayScreen?.SetActive(true);
            PlayerStats.isFreeRevivalUsed = true;
            return;
        }

        bool isAuto = (AdsManager.ins?.IsRewardedInterstitialAdReady() ?? false) && GameSettings.REVIVAL_DIALOG_TYPE == 0;
        (isAuto ? gReplayAutoScreen : gReplayScreen)?.SetActive(true);
    }

    /// <summary>The song in which the game is learned; it may be skipped.</summary>
    public static bool IsLesson => LevelController.ins is { currentSongId: 0, gameMode: GameMode.StoryMode };

    public void OnPauseButtonClick(SceneObject pausePanel)
    {
        pausePanel.SetActive(true);
        Game?.PauseGame();
        AdsManager.ins?.showBannerView(false);
    }

    public void OnPauseScreenPlayButtonClick(SceneObject pausePanel) => EndPause(pausePanel, static () => Game?.ResumeGame());

    public void OnPauseScreenReplayButtonClick(SceneObject pausePanel) => EndPause(pausePanel, static () => Game?.SingAgain());

    public void OnPauseScreenExitButtonClick() => Game?.GoToHome();

    /// <summary>Revival for a watched advertisement. Without one the panel stays, and the player may try again or give up.</summary>
    public void ShowAdsRewardToRevival() => AdsManager.ins?.ShowRewardedAd(
        () =>
        {
            gReplayAutoScreen?.SetActive(false);
            gReplayScreen?.SetActive(false);
            Game?.Revival(false);
            AlphaLoading.EndIfShown(OverlayFade);
            AudioManager2.Instance.StopBGM();
        },
        () =>
        {
            if (CommonPopup.ins is { } popup)
            {
                popup.Show("ERROR", "No card came. Please check your network connection and try again!", "OK", popup.Hide, true);
            }

            AlphaLoading.EndIfShown(OverlayFade);
        },
        () =>
        {
            Game?.gameOver();
            AlphaLoading.EndIfShown(OverlayFade);
        },
        true);

    // The play stands in the scene by now, and says whether its display has an info line.
    protected override void Start()
    {
        ApplyHudVisibility();
        gButtonSkipTutorial?.SetActive(IsLesson);
    }

    private static void EndPause(SceneObject pausePanel, Action goOn)
    {
        pausePanel.SetActive(false);
        AdGate.Pass(isMain: true, goOn);
        AdsManager.ins?.hideBannerView(false);
    }

    private static string CountdownSound(int step) => $"intro{CountdownSteps - step}";

    private static void SetTapAreas(bool active)
    {
        Game?.tTapArea?.Object.SetActive(active);
        Game?.tTapArea2?.Object.SetActive(active);
    }

    private static void BringBack(Transform? tapArea, float from)
    {
        if (tapArea is not { Object: { IsDestroyed: false, ActiveSelf: false } })
        {
            return;
        }

        float rest = tapArea.LocalY;
        tapArea.LocalY = from;
        tapArea.Object.SetActive(true);
        tapArea.MoveLocalYTo(rest, TapAreaSeconds).With(Ease.InOutBounce);
    }

    private void ApplyHudVisibility()
    {
        foreach (var group in listStartGame)
        {
            bool isShown = (group.Get<MusicTimeBar>() is null || SettingController.IsShowSongLengthStatus)
                && (group.Get<HealthBar>() is null || SettingController.IsShowHUD);
            group.SetActive(isShown);
        }

        textInfo?.Object.SetActive(SettingController.IsShowHUD && Game is not { isTwoBopsterMode: true });
    }

    private void HideGroups()
    {
        foreach (var group in listStartGame)
        {
            group.SetActive(false);
        }
    }

    private IEnumerator CountdownRoutine()
    {
        gStartGameCountDown?.SetActive(true);
        for (int step = CountdownSteps - 1; step >= 0; step--)
        {
            yield return Wait.Seconds(CountdownStep);
            ShowCountdownPicture(step - 1);
            AudioManager2.Instance.PlaySFX(CountdownSound(step));
        }

        gStartGameCountDown?.SetActive(false);
    }

    private void ShowCountdownPicture(int? shown)
    {
        for (int i = 0; i < listCountDown.Length; i++)
        {
            listCountDown[i].SetActive(i == shown);
        }
    }
}
