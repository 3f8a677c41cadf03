using System.Collections;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Bopster;

/// <summary>
/// A place for one promotion in a scene. All places share one list, which the first of them fetches; each looks at it once and takes
/// the promotion that is meant for it. Promotions of weeks that this game lacks are announced in the story.
/// </summary>
public sealed class BannerAds : Component
{
    private const string FullScreen = "home-fullscreen";

    private static readonly PerRun<Shared> Common = new(static () => new Shared());

    /// <summary>Shown when there is something for this place.</summary>
    public SceneObject? gShow;

    /// <summary>The name of this place, by which promotions are meant for it.</summary>
    public string id = "";
    public RawImage? image;
    public RawImage? imageBg;
    public Text? text;

    /// <summary>Leads to the promotion's page, when it has one.</summary>
    public Button? button;

    /// <summary>This place may fetch the list.</summary>
    public bool isLoadFromServer;

    private BannerData? shown;
    private bool isChecked;

    /// <summary>Every promotion; null as long as no list has come.</summary>
    public static List<BannerData>? listBanner => Common.Value.All;

    /// <summary>Weeks that follow the last story week and only announce something.</summary>
    public static List<BannerData> listWeekBanner => Common.Value.Weeks;

    /// <summary>The names of the weeks that this game has; said by who keeps them.</summary>
    public static Func<List<string>> KnownWeeks
    {
        get => Common.Value.KnownWeeks;
        set => Common.Value.KnownWeeks = value;
    }

    public void SetData(BannerData entry)
    {
        shown = entry;
        isChecked = true;
        text?.Content = StringUtils.Shorten(entry.text ?? "");
        button?.Enabled = !string.IsNullOrEmpty(entry.url);
        Fetch(image, entry.imageUrl, "");
        Fetch(imageBg, entry.bgUrl, "bg");

        // The place may show something else by the time the picture is there.
        void Fetch(RawImage? picture, string? address, string suffix)
        {
            picture?.Texture = null;
            if (!string.IsNullOrEmpty(address))
            {
                string file = FileName(id + suffix, address);
                ImageDownloader.download(address, file, "image", _ => ImageDownloader.LoadImgFromFile(file, t => Take(picture, t)), false);
            }
        }

        void Take(RawImage? picture, Texture texture)
        {
            if (shown == entry && picture.IsAlive())
            {
                picture.Texture = texture;
            }
        }
    }

    public void OnClick()
    {
        Application.OpenLink(shown?.url ?? "");
        Analytics.Design("BannerAds:Click-" + id);
        StartRoutine(CountClick(id));
    }

    /// <summary>The player has closed the promotion.</summary>
    public void Close()
    {
        if (isChecked && id == FullScreen)
        {
            AdsManager.ins?.showBannerView(false);
        }
    }

    protected override void Start()
    {
        bool isOn = GameSettings.LEGACY_BANNERS != 0 && RemoteConfig.ins is { isLoad: true } && isLoadFromServer && GameSettings.PROMO_BANNERS >= 1;
        if (!isOn || Common.Value.IsFetchStarted)
        {
            return;
        }

        Common.Value.IsFetchStarted = true;
        if (GameSettings.ENGINE_CONFIG_BANNERS >= 1 && GameSettings.ONLINE_SERVICES >= 1)
        {
            string served = World.Current.Sources.Remote.Get("banner") ?? "{}";
            Log.Info(served);
            Keep(JsonRecords.Read<BannerDataList>(served));
        }
        else
        {
            GSHelper.Instance.RQGetAdsData(ServiceSettings.AppKey, id, Keep);
        }
    }

    protected override void Update()
    {
        if (isChecked || listBanner is not { } all)
        {
            return;
        }

        isChecked = true;
        FindWeeks(all);
        if (all.Count == 0)
        {
            return;
        }

        if (Find(all) is not { } entry)
        {
            gShow?.SetActive(false);
            return;
        }

        if (id == FullScreen)
        {
            if (Common.Value.IsFullscreenShown)
            {
                return;
            }

            AdsManager.ins?.hideBannerView(true);
            Common.Value.IsFullscreenShown = true;
        }

        gShow?.SetActive(true);
        SetData(entry);
    }

    private static void Keep(BannerDataList? answer) => Common.Value.All = answer?.list?.FindAll(static b => b is not null) ?? Common.Value.All;

    private static void FindWeeks(List<BannerData> all)
    {
        var known = KnownWeeks();
        listWeekBanner.Clear();
        listWeekBanner.AddRange(all
            .Where(b => !string.IsNullOrEmpty(b.week) && !known.Contains(b.week)
                && b.gameId?.Contains(ServiceSettings.PlatformName, StringComparison.OrdinalIgnoreCase) == true)
            .DistinctBy(static b => b.week));
    }

    // The name of a place may hold that of a week, with any letters; and each picture has a file of its own.
    private static string FileName(string place, string address) =>
        string.Concat(place.Select(static c => char.IsAsciiLetterOrDigit(c) ? c : '-'))
        + "-" + Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(address)).AsSpan(0, 8));

    /// <summary>Counts a click under the name of the place and the day.</summary>
    private static IEnumerator CountClick(string eventName)
    {
        if (GameSettings.ONLINE_SERVICES <= 0 || ServiceSettings.Hits.Length == 0)
        {
            yield break;
        }

        var today = Time.LocalDate;
        TimeData date = new() { year = today.Year, month = today.Month, day = today.Day };
        if (ServiceSettings.Date is { Length: > 0 } service)
        {
            using var www = ImageDownloader.Get(service + "/api/Time/current/zone?timeZone=Europe/Amsterdam");
            yield return www;
            date = (www.Outcome == WebOutcome.Success ? JsonRecords.Read<TimeData>(www.Text) : null) ?? date;
        }

        string name = string.Create(CultureInfo.InvariantCulture, $"{eventName}-{date.year}-{date.month}-{date.day}");
        ImageDownloader.Get($"{ServiceSettings.Hits}/hit/kavarro/{Uri.EscapeDataString(name)}");
    }

    private BannerData? Find(List<BannerData> all) =>
        all.Find(b => b.gameId == ServiceSettings.AppKey && b.adsId == id)
        ?? all.Find(b => string.Equals("result-" + b.week, id, StringComparison.OrdinalIgnoreCase))
        ?? all.Find(b => b.gameId == ServiceSettings.PlatformName && b.adsId == id);

    /// <summary>What all places know together, for as long as the game runs.</summary>
    private sealed class Shared
    {
        public List<BannerData>? All { get; set; }

        public List<BannerData> Weeks { get; } = [];

        public Func<List<string>> KnownWeeks { get; set; } = static () => [];

        public bool IsFetchStarted { get; set; }

        public bool IsFullscreenShown { get; set; }
    }
}
