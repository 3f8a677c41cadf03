namespace Bopster;

/// <summary>One promotion: where it leads, its pictures, its words, and the week that it announces.</summary>
public sealed class BannerData : IJsonRecord
{
    public string? gameId;
    public string? adsId;
    public string? url;
    public string? imageUrl;
    public string? bgUrl;
    public string? text;
    public string? week;
}

/// <summary>A place for one promotion in a scene.</summary>
public sealed class BannerAds : Component
{
    private static readonly PerRun<List<BannerData>> WeekBanners = new(static () => []);

    public string id = "";
    public Text? text;

    private string url = "";

    /// <summary>Weeks that follow the last story week and only announce something.</summary>
    public static List<BannerData> listWeekBanner => WeekBanners.Value;

    public void SetData(BannerData entry)
    {
        url = entry.url ?? "";
        text?.Content = entry.text ?? "";
    }

    public void OnClick()
    {
        Application.OpenLink(url);
        Analytics.Design("BannerAds:Click-" + id);
    }
}
