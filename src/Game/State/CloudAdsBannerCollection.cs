namespace Bopster;

/// <summary>A promotion banner as the banner service sends it. The fields are its JSON members.</summary>
public sealed class RawCloudAdsBanner
{
    public string? id;
    public string? adsId;
    public string? text;
    public string? url;
    public string? bgUrl;
    public string? imageUrl;
    public string[] gamePackageIds = [];
}

/// <summary>All promotion banners of one answer of the banner service, kept for a day. The fields are its JSON members.</summary>
public class CloudAdsBannerCollection : IJsonRecord
{
    internal RawCloudAdsBanner[]? banners;

    /// <summary>Banner ids in the order in which the service wants them offered.</summary>
    internal string[] bannerOrders = [];

    internal string savedDate = GameUtils.FormatDateTime(Time.LocalDate);

    /// <summary>Whether the banners must be fetched again.</summary>
    public virtual bool Expired =>
        !string.IsNullOrEmpty(savedDate)
        && (!GameUtils.TryParseDateTime(savedDate, out var saved) || (Time.LocalDate - saved).Days > 0);
}

/// <summary>Stands for an empty cache, so that the banners are fetched.</summary>
public sealed class ExpiredBannerCollection : CloudAdsBannerCollection
{
    public override bool Expired => true;
}

/// <summary>Tells which banners were shown together.</summary>
public sealed class OnAdsBannerViewedRequest : IJsonRecord
{
    /// <summary>Their ids with commas between them.</summary>
    public string rawBannerIds = "";
    internal string gamePackageId = Application.PackageId;
    internal string os = ServiceSettings.Os;
}

/// <summary>Tells that a banner was clicked.</summary>
public sealed class OnAdsBannerClickedRequest : IJsonRecord
{
    public string bannerId = "";
    internal string gamePackageId = Application.PackageId;
    internal string os = ServiceSettings.Os;
}
