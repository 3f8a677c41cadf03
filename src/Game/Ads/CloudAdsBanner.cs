using System.Text.RegularExpressions;

namespace Bopster;

/// <summary>A banner for another game, ready to be shown. Whoever has clicked one is never offered it again.</summary>
public abstract partial class CloudAdsBanner
{
    public string? Id { get; set; }

    public string? AdsId { get; set; }

    public string? Content { get; set; }

    public string? GameUrl { get; set; }

    public string? BackgroundUrl { get; set; }

    public string? IconUrl { get; set; }

    public bool Available => !StorageRegistry.Instance.GetAdsBannerStore().IsBannerClicked(Id ?? "");

    public void OnClick()
    {
        StorageRegistry.Instance.GetAdsBannerStore().MarkBannerClicked(Id ?? "");
        ApplicationClient.Instance.AdsBannerClient.OnAdsBannerClicked(new OnAdsBannerClickedRequest { bannerId = Id ?? "" });
    }
}

public sealed class HomeFullScreenAdsBanner : CloudAdsBanner;

public sealed class HomeAdsBanner : CloudAdsBanner;

public sealed class SupportAdsBanner : CloudAdsBanner;

/// <summary>Stands for the lack of a banner.</summary>
public sealed class EmptyBanner : CloudAdsBanner;

/// <summary>Finds the banner to show among those that the service has sent.</summary>
public static class CloudAdsBanners
{
    /// <summary>
    /// The banner of this kind that the service wants offered first and that nobody has clicked here. Banners are converted
    /// one by one as they are reached, and the first faulty one ends the search with an error.
    /// </summary>
    public static CloudAdsBanner GetBanner<TBanner>(this CloudAdsBannerCollection collection)
        where TBanner : CloudAdsBanner
    {
        var candidates = collection.banners!.OfType<RawCloudAdsBanner>().Select(ToBanner).Where(static b => b is TBanner && b.Available);
        return collection.bannerOrders.Select(id => candidates.FirstOrDefault(b => b.Id == id)).FirstOrDefault(static b => b is not null)
            ?? candidates.FirstOrDefault()
            ?? new EmptyBanner();
    }

    public static CloudAdsBanner ToBanner(this RawCloudAdsBanner raw)
    {
        CloudAdsBanner banner = raw.adsId switch
        {
            "home-banner" => new HomeAdsBanner(),
            "home-fullscreen" => new HomeFullScreenAdsBanner(),
            "support" => new SupportAdsBanner(),
            _ => throw new InvalidDataException($"Banner {raw.id} has incorrect ads id: {raw.adsId}"),
        };
        (banner.Id, banner.AdsId, banner.BackgroundUrl) = (raw.id, raw.adsId, raw.bgUrl);
        (banner.Content, banner.IconUrl, banner.GameUrl) = (StringUtils.Shorten(Regex.Unescape(raw.text!)), raw.imageUrl, raw.url);
        return banner;
    }
}
