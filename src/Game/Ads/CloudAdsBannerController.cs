namespace Bopster;

/// <summary>
/// Shows banners for other games, one of each kind that its screen has a place for. It acts once, when the settings are there:
/// it takes the banners of the day, fetched or kept from earlier, and reports which ones are shown.
/// </summary>
public sealed class CloudAdsBannerController : Component
{
    public CloudAdsBannerItemController? fullScreenAdsBanner;
    public CloudAdsBannerItemController? homeAdsBanner;
    public CloudAdsBannerItemController? supportAdsBanner;
    public bool isInitialized;

    private static IAdsBannerStore Store => StorageRegistry.Instance.GetAdsBannerStore();

    public void OnGotBannersSuccessfully(CloudAdsBannerCollection collection)
    {
        Log.Info(GameUtils.ToJson(collection));
        (CloudAdsBannerItemController? View, CloudAdsBanner Banner)[] picks =
        [
            Pick<HomeFullScreenAdsBanner>(fullScreenAdsBanner), Pick<HomeAdsBanner>(homeAdsBanner), Pick<SupportAdsBanner>(supportAdsBanner),
        ];
        foreach (var (view, banner) in picks)
        {
            if (banner is not EmptyBanner)
            {
                view!.Show(banner);
            }
        }

        string ids = string.Join(',', picks.Select(static p => p.Banner.Id).Where(static id => !string.IsNullOrEmpty(id)));
        if (ids.Length > 0)
        {
            ApplicationClient.Instance.AdsBannerClient.OnAdsBannerViewed(new OnAdsBannerViewedRequest { rawBannerIds = ids });
        }

        (CloudAdsBannerItemController?, CloudAdsBanner) Pick<TBanner>(CloudAdsBannerItemController? view)
            where TBanner : CloudAdsBanner => (view, view.IsAlive() ? collection.GetBanner<TBanner>() : new EmptyBanner());
    }

    protected override void Update()
    {
        if (isInitialized || RemoteConfig.ins is not { isLoad: true })
        {
            return;
        }

        isInitialized = true;
        if (GameSettings.LEGACY_BANNERS >= 1 || GameSettings.PROMO_BANNERS <= 0 || GameSettings.ONLINE_SERVICES <= 0)
        {
            return;
        }

        var kept = Store.LoadBannerCollection();
        if (kept.Expired)
        {
            ApplicationClient.Instance.AdsBannerClient.GetAdsBanners(OnBannersFetched, OnBannersFetchFailed);
        }
        else
        {
            Log.Info("LOAD BANNER FROM CACHE: " + GameUtils.ToJson(kept));
            OnGotBannersSuccessfully(kept);
        }
    }

    private void OnBannersFetched(CloudAdsBannerCollection collection)
    {
        if (collection.banners is null)
        {
            // A service in trouble answers without a list. Kept, it would hide every banner for a day.
            OnBannersFetchFailed();
            return;
        }

        OnGotBannersSuccessfully(collection);
        Store.SaveBannerCollection(collection);
    }

    private void OnBannersFetchFailed() => Log.Error("Could not get banner");
}
