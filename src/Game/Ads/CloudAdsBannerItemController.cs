using System.Text.Json;

namespace Bopster;

/// <summary>The place of one banner on a screen, hidden until it has one. Its pictures are fetched when it is first seen.</summary>
public abstract class CloudAdsBannerItemController : Component
{
    public ImageLoader iconLoader = null!;
    public Text? content;
    public ImageLoader backgroundLoader = null!;
    public CloudAdsBanner banner = null!;

    public void Show(CloudAdsBanner banner)
    {
        Log.Info("SHOW Banner: " + JsonSerializer.Serialize(banner));
        this.banner = banner;
        content?.Content = banner.Content ?? "";
        Object.SetActive(true);
    }

    public void OnClick()
    {
        banner.OnClick();
        Application.OpenLink(banner.GameUrl ?? "");
        TrackingHub.Instance.BannerAdsTracker.OnBannerClick(banner.AdsId);
    }

    protected override void Start()
    {
        Load(iconLoader, banner.IconUrl);
        Load(backgroundLoader, banner.BackgroundUrl);
    }

    private static void Load(ImageLoader loader, string? address)
    {
        if (!string.IsNullOrEmpty(address))
        {
            loader.LoadFromUrlWithoutCache(address);
        }
    }
}

public sealed class FullscreenAdsBannerItemController : CloudAdsBannerItemController;

public sealed class HomeAdsBannerItemController : CloudAdsBannerItemController;

public sealed class SupportAdsBannerItemController : CloudAdsBannerItemController;
