namespace Bopster;

/// <summary>
/// The one place that shows cards: full-screen ones between scenes, those that pay, and the strip at the bottom. It asks
/// the main network first and the second one where that has nothing, and keeps the least times between them.
/// This file holds what they share and the way of an interstitial.
/// </summary>
public sealed partial class AdsManager : Component, ISecondAdListener
{
    /// <summary>No interstitial follows a reward card faster than this; in seconds.</summary>
    private const int GapAfterReward = 5;

    private const float OverlayFade = 0.5f;

    private static readonly PerRun<AdsManager?> Current = new(static () => null);

    private IFullScreenAd? interstitialAd;
    private Action? adsFullScreenCloseCb;
    private bool isSecondVideoReady;
    private bool isSecondRewardReady;

    public static AdsManager? ins => Current.Value;

    /// <summary>Both networks can be exchanged until the first frame.</summary>
    public IMainAdNetwork MainNetwork { get; set; } = new HouseNetwork();

    public ISecondAdNetwork SecondNetwork { get; set; } = new SecondHouseNetwork();

    public AdsData adsData => AdsData.ins;

    /// <summary>Real seconds at which a full-screen card last started or ended, for the gap at song ends.</summary>
    public float LastTimeShowAdsFullVideo { get; private set; } = -1000000;

    /// <summary>The same for scene changes and menus; here the start of the game counts too.</summary>
    public float LastTimeShowAdsFullVideo2 { get; private set; }

    /// <summary>The same for cards that pay.</summary>
    public float lastTimeShowAdsReward { get; private set; }

    private static float Now => (float)Time.RealNow;

    /// <summary>
    /// The gate of scene changes and song ends. <paramref name="cb"/> hears before this returns whether a card is shown;
    /// only then <paramref name="cbClose"/> follows, in a later frame.
    /// </summary>
    /// <param name="isMain">True at song ends and results, false for scene changes and menus; it chooses the least gap.</param>
    public void ShowAdsAndLoading(bool isMain, Action<bool>? cb, Action? cbClose)
    {
        if (!CanShowInterstitial(isMain))
        {
            cb?.Invoke(false);
            return;
        }

        bool isShown = ShowInterstitial(OnClose);
        if (isShown)
        {
            Veil();
            hideBannerView(true);
            StampFullScreen();
            if (!isMain)
            {
                Analytics.Design("Ads:ShowAds:NotMain", 1);
            }
        }
        else
        {
            AlphaLoading.EndIfShown(OverlayFade);
            Analytics.Design("Ads:FailedShow:Interstitial");
        }

        if (interstitialAd is null)
        {
            RequestInterstitial();
        }

        cb?.Invoke(isShown);

        void OnClose()
        {
            showBannerView(false);
            cbClose?.Invoke();
        }
    }

    /// <summary>Asks the main network for one card of each kind.</summary>
    public void requestMainAds()
    {
        RequestInterstitial();
        RequestRewardedAd();
        RequestRewardedInterstitial();
    }

    void ISecondAdListener.OnStarted()
    {
        SecondNetwork.Load(adsData.second_full_video_id);
        SecondNetwork.Load(adsData.second_full_reward_id);
    }

    void ISecondAdListener.OnStartFailed(string message) => Log.Info($"The second network did not start: {message}");

    void ISecondAdListener.OnLoaded(string placement) => SetSecondReady(placement, true);

    void ISecondAdListener.OnFailedToLoad(string placement, string message)
    {
        Log.Info($"Fail to load {placement}: {message}");
        SetSecondReady(placement, false);
    }

    void ISecondAdListener.OnShowStarted(string placement) => LoadSecondAgain(placement);

    void ISecondAdListener.OnShowComplete(string placement, AdCompletion completion)
    {
        if (placement == adsData.second_full_reward_id)
        {
            OnSecondRewardedFinished(completion);
        }
        else
        {
            OnFullScreenAdClosed();
        }
    }

    void ISecondAdListener.OnShowFailed(string placement, string message)
    {
        Log.Info($"Fail to show {placement}: {message}");
        ((ISecondAdListener)this).OnShowComplete(placement, AdCompletion.Unknown);
        LoadSecondAgain(placement);
    }

    protected override void OnWake()
    {
        if (ins is not null)
        {
            Object.Destroy();
            return;
        }

        Object.KeepAcrossScenes();
        Current.Value = this;
    }

    protected override void Start()
    {
        MainNetwork.Start(() => World.Current.Post(() =>
        {
            showBannerView(false);
            requestMainAds();
        }));
        SecondNetwork.Start(adsData.SECOND_ADS_ID, GameSettings.IsTestMode, this);
        Screen.Shared.Resized += UpdateBannerShape;
    }

    // The picture of a scene that is on its way is enough.
    private static void Veil()
    {
        if (!SceneLoading.IsCovering)
        {
            AlphaLoading.Instance.StartLoading(OverlayFade);
        }
    }

    private bool CanShowInterstitial(bool isMain)
    {
        bool isGapOver = isMain
            ? Now - LastTimeShowAdsFullVideo >= GameSettings.ADS_INTERVAL
            : Now - LastTimeShowAdsFullVideo2 >= GameSettings.ADS_INTERVAL_OTHER;
        return isGapOver && Now - lastTimeShowAdsReward >= GapAfterReward
            && PlayerStats.GetNumberTimePlaySong() >= GameSettings.ADS_MIN_SONGS;
    }

    /// <summary>Shows an interstitial of either network; false when there is none. The action runs after it has ended.</summary>
    private bool ShowInterstitial(Action onClosed)
    {
        if (interstitialAd is { IsLoaded: true } ready)
        {
            adsFullScreenCloseCb = onClosed;
            ready.Show();
            RequestInterstitial();
            Analytics.AdShown("interstitial", MainNetwork.Label, adsData.main_full_video_id);
            return true;
        }

        if (SecondNetwork.IsStarted && isSecondVideoReady)
        {
            adsFullScreenCloseCb = onClosed;
            SecondNetwork.Show(adsData.second_full_video_id);
            Analytics.AdShown("interstitial", SecondNetwork.Label, adsData.second_full_video_id);
            return true;
        }

        return false;
    }

    private void RequestInterstitial()
    {
        IFullScreenAd? requested = null;
        interstitialAd = requested = MainNetwork.Load(AdKind.Interstitial, adsData.main_full_video_id, new AdEvents
        {
            Closed = () => World.Current.Post(OnFullScreenAdClosed),
            FailedToShow = message =>
            {
                Log.Info("Fail to show Interstitial ads " + message);
                Analytics.Design("Ads:OnAdFailedToShow:Interstitial");
                World.Current.Post(OnFullScreenAdClosed);
            },
            FailedToLoad = message =>
            {
                Log.Info("Fail to load Interstitial ads " + message);
                Analytics.Design("Ads:OnAdFailedToLoad:Interstitial");
                interstitialAd = interstitialAd == requested ? null : interstitialAd;
            },
        });
    }

    /// <summary>Ends every card that stood between scenes, also one that stood in for a reward card.</summary>
    private void OnFullScreenAdClosed()
    {
        AlphaLoading.EndIfShown(OverlayFade);
        StampFullScreen();

        if (Take(ref adsFullScreenCloseCb) is { } next)
        {
            World.Current.Post(next);
        }
    }

    private void StampFullScreen() => LastTimeShowAdsFullVideo = LastTimeShowAdsFullVideo2 = Now;

    private void SetSecondReady(string placement, bool isReady)
    {
        if (placement == adsData.second_full_reward_id)
        {
            isSecondRewardReady = isReady;
        }
        else
        {
            isSecondVideoReady = isReady;
        }
    }

    private void LoadSecondAgain(string placement)
    {
        SetSecondReady(placement, false);
        SecondNetwork.Load(placement);
    }

    /// <summary>Empties the place before the action runs: it may start the next card, which needs the place.</summary>
    private static Action? Take(ref Action? pending)
    {
        var taken = pending;
        pending = null;
        return taken;
    }
}
