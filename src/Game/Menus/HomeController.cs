using System.Collections;

namespace Bopster;

/// <summary>
/// The title screen. Behind the loading overlay it gets the next scene ready, so that the player's tap leads there at once.
/// </summary>
public sealed class HomeController : SceneController
{
    /// <summary>How long the start of the game waits for an intro that reports neither ready nor broken, in seconds.</summary>
    private const float LongestIntroWait = 10;

    private const float LoadedProgress = 0.9f;

    private bool isHomeReady;
    private bool isAppOpenWaitOver;

    /// <summary>The player's tap: lets the waiting scene in.</summary>
    public void EnterGame()
    {
        if (sceneLoadOperation is null or { HasFailed: true })
        {
            LoadScene(SCENE_MODE_SELECT);
            return;
        }

        sceneLoadOperation.AllowActivation = true;
        AudioManager2.Instance.PlaySFX("clickText");
    }

    protected override void Start()
    {
        base.Start();
        SettingController.ApplySetting();
        StartRoutine(PreloadAll());
    }

    private IEnumerator PreloadAll()
    {
        SceneLoading.Instance.StartLoading();
        string nextSceneName = SCENE_MODE_SELECT;
        if (PlayerStats.isFirstHomeVisit)
        {
            PlayerStats.IncreaseNumberTimePlayGame();
            if (PlayerStats.GetNumberTimePlayGame() == 1 && GameSettings.FIRST_LAUNCH_TO_GAME == 1)
            {
                // The first launch goes straight into the first song of the story, which has the lessons.
                LevelController.ins!.PrepareStartGame(GameMode.StoryMode, "", false);
                nextSceneName = LevelController.GetSceneGameName();
            }

            PlayerStats.isFirstHomeVisit = false;

            ModeSelectController.ForgetBadges();
            AppOpenAdsManager.Instance.AppOpen_LoadAds(OnAppOpenAdLoaded);
            if (GameIntroController.ins is { } intro)
            {
                intro.PreloadGameIntro();
                double latest = Time.RealNow + LongestIntroWait;
                yield return Wait.Until(() => intro.IsPreloaded() || Time.RealNow >= latest);
            }
        }
        else
        {
            isAppOpenWaitOver = true;
        }

        sceneLoadOperation = World.Current.Scenes.Load(nextSceneName, allowActivation: false);
        yield return Wait.Until(() => sceneLoadOperation.Progress >= LoadedProgress || sceneLoadOperation.HasFailed);
        for (int i = 0; i < GameSettings.APP_OPEN_AD_WAIT && !isAppOpenWaitOver; i++)
        {
            yield return Wait.Seconds(1);
        }

        isHomeReady = true;
        SceneLoading.Instance.EndLoading();
        GameIntroController.ins?.PlayGameIntro();
    }

    private void OnAppOpenAdLoaded()
    {
        isAppOpenWaitOver = true;
        if (World.Current.Scenes.Active.Name == SCENE_HOME && !isHomeReady)
        {
            AppOpenAdsManager.Instance.AppOpen_ShowAdIfAvailable(false);
        }
    }
}
