namespace Bopster;

/// <summary>Banners for other games, and reports of what became of them.</summary>
public interface IAdsBannerClient : ICloudClient
{
    void GetAdsBanners(Action<CloudAdsBannerCollection>? onSuccess, Action? onFailed);

    void OnAdsBannerClicked(OnAdsBannerClickedRequest request);

    void OnAdsBannerViewed(OnAdsBannerViewedRequest request);
}

/// <summary>The banner service.</summary>
public sealed class AdsBannerClient(Component host) : CloudClientBase(host, new WebRequestClient()), IAdsBannerClient
{
    protected override string BASE_URL => ServiceSettings.Banners;

    protected override string CLOUD_TOKEN => ServiceSettings.BannersToken;

    public void GetAdsBanners(Action<CloudAdsBannerCollection>? onSuccess, Action? onFailed) => Get(
        "",
        new() { ["gamePackageId"] = Application.PackageId, ["os"] = ServiceSettings.Os },
        onSuccess,
        onFailed);

    public void OnAdsBannerClicked(OnAdsBannerClickedRequest request) => Post<OnAdsBannerClickedRequest, GeneralResponse>("/click", request, null, null);

    public void OnAdsBannerViewed(OnAdsBannerViewedRequest request)
    {
        Log.Info("VIEW: " + GameUtils.ToJson(request));
        Post<OnAdsBannerViewedRequest, GeneralResponse>("/view", request, null, null);
    }
}
