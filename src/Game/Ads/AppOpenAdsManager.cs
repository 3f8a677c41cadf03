namespace Bopster;

/// <summary>
/// Shows a card when the game starts or the player comes back to it: one at a time, a few in a run, and never right after
/// another card.
/// </summary>
public sealed class AppOpenAdsManager : Singleton<AppOpenAdsManager>
{
    /// <summary>What was loaded longer ago is not shown any more.</summary>
    private const int MaxAdAgeHours = 4;

    /// <summary>Real seconds of the last one's end. Set it to now to hold the next one back.</summary>
    public float lastTimeShowAppOpenAd = -1000000;

    private IFullScreenAd? appOpenAd;
    private DateTime loadTime;
    private bool isShowingAd;
    private int showCount;

    /// <summary>
    /// Gets one ready. The action runs when there is one, and at once when the network has none at all, so that nobody
    /// waits for what never comes; it does not run when a load fails.
    /// </summary>
    public void AppOpen_LoadAds(Action? loadCb)
    {
        if (AdsManager.ins is not { } ads || !ads.MainNetwork.Offers(AdKind.AppOpen))
        {
            loadCb?.Invoke();
            return;
        }

        IFullScreenAd? requested = null;
        requested = ads.MainNetwork.Load(AdKind.AppOpen, ads.adsData.main_app_open_ad_id, new AdEvents
        {
            FailedToLoad = message => Log.Info($"Failed to load the ad. (reason: {message})"),
            Loaded = () =>
            {
                appOpenAd = requested;
                loadTime = Time.UtcDate;
                Log.Info($"Load app open ad at {Time.LocalDate}");
                loadCb?.Invoke();
            },
            Presented = () =>
            {
                Log.Info("Displayed app open ad");
                isShowingAd = true;
            },
            FailedToShow = message =>
            {
                Log.Info($"Failed to present the ad (reason: {message})");
                appOpenAd = null;
                AppOpen_LoadAds(null);
            },
            Closed = () =>
            {
                Log.Info("Closed app open ad");
                appOpenAd = null;
                isShowingAd = false;
                lastTimeShowAppOpenAd = (float)Time.RealNow;
                AppOpen_LoadAds(null);
            },
        });
    }

    /// <summary>Whether one is held that is fresh enough and, with the check, far enough from the last card of any kind.</summary>
    public bool AppOpen_IsAdAvailable(bool checkGap) =>
        appOpenAd is not null && (Time.UtcDate - loadTime).TotalHours < MaxAdAgeHours && (!checkGap || HasGapPassed());

    public void AppOpen_ShowAdIfAvailable(bool checkGap)
    {
        if (AppOpen_IsAdAvailable(checkGap) && !isShowingAd && showCount < GameSettings.APP_OPEN_AD_LIMIT)
        {
            showCount++;
            appOpenAd!.Show();
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        InputState.Shared.Minimized += OnAppStateChanged;
    }

    private void OnAppStateChanged(bool isMinimized)
    {
        Log.Info($"App State is {(isMinimized ? "Background" : "Foreground")}");
        if (!isMinimized)
        {
            AppOpen_ShowAdIfAvailable(true);
        }
    }

    private bool HasGapPassed()
    {
        float last = lastTimeShowAppOpenAd;
        if (AdsManager.ins is { } ads)
        {
            last = Math.Max(last, Math.Max(ads.lastTimeShowAdsReward, Math.Max(ads.LastTimeShowAdsFullVideo, ads.LastTimeShowAdsFullVideo2)));
        }

        return Time.RealNow - last >= GameSettings.APP_OPEN_AD_GAP;
    }
}
