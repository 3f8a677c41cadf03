using System.Collections;

namespace Bopster;

/// <summary>All intros, in the order in which they are offered.</summary>
public sealed class GameIntroDataConfig
{
    public List<GameIntroData> listGameIntroData = [];
}

/// <summary>Shows each intro once in the life of an installation, at the first visit of the title screen in a run.</summary>
public sealed class GameIntroController : Component
{
    private static readonly PerRun<GameIntroController?> Current = new(static () => null);

    public GameIntroDataConfig? gameIntroDataConfig;
    public YoutubeVideoPlayer? youtubeVideoPlayer;
    public SceneObject? gameIntroContainer;
    public List<SceneObject> objectsDisableWhenPlay = [];

    private GameIntroData? currentIntro;
    private Routine? finishRoutine;

    public static GameIntroController? ins => Current.Value;

    public bool isPlaying { get; private set; }

    public void PreloadGameIntro()
    {
        currentIntro = GetGameIntroDataAvaiable();
        if (currentIntro is null || youtubeVideoPlayer is null)
        {
            return;
        }

        gameIntroContainer?.SetActive(true);
        youtubeVideoPlayer.Get<VideoPlayer>()!.Address = currentIntro.url;
        youtubeVideoPlayer.startTime = currentIntro.startTime;
        youtubeVideoPlayer.endTime = currentIntro.endTime;
        youtubeVideoPlayer.Preload();
        objectsDisableWhenPlay.ForEach(static o => o.SetActive(false));
    }

    /// <summary>True when the title screen may go on; also when there is nothing to show or the video is broken.</summary>
    public bool IsPreloaded() => currentIntro is null || youtubeVideoPlayer is null
        || (youtubeVideoPlayer.isYoutubeReadyToStart && youtubeVideoPlayer.isVideoPlayerSeekComplete);

    public void PlayGameIntro()
    {
        if (currentIntro is null || youtubeVideoPlayer is null)
        {
            return;
        }

        if (!IsPreloaded() || youtubeVideoPlayer.isYoutubeLoadError)
        {
            // Not marked as played: it is offered again in the next run.
            SkipGameIntro();
            return;
        }

        isPlaying = true;
        AdsManager.ins?.hideBannerView(true);

        // As loud as the tune of the title, which follows, and as silent.
        youtubeVideoPlayer.Get<VideoPlayer>()!.Sound.Volume = AudioManager2.Instance.musicVolume;
        youtubeVideoPlayer.Play();
        StorageRegistry.Instance.GetGameIntroStore().SetPlayed(currentIntro);
        finishRoutine = StartRoutine(FinishGameIntro());
    }

    public void SkipGameIntro()
    {
        finishRoutine?.Stop();
        finishRoutine = null;
        ShowTitle();
    }

    public IEnumerator FinishGameIntro()
    {
        yield return Wait.Seconds(youtubeVideoPlayer!.GetLength());
        ShowTitle();
    }

    protected override void OnWake() => Current.Value = this;

    private void ShowTitle()
    {
        isPlaying = false;
        AdsManager.ins?.showBannerView(false);
        gameIntroContainer?.SetActive(false);
        objectsDisableWhenPlay.ForEach(static o => o.SetActive(true));
    }

    private GameIntroData? GetGameIntroDataAvaiable() =>
        gameIntroDataConfig?.listGameIntroData.Find(i => !StorageRegistry.Instance.GetGameIntroStore().IsPlayed(i));
}
