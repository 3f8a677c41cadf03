/*
 * Follows promotional banners from the server's answer to the screen, the click and the reports
 * sent back. Start creates a game at a given date together with its local services, and End closes
 * both, so one test can play several evenings in a row. The web and the preferences belong to the
 * test and outlive a single game. UntilServed lets the game run until the server's answers have
 * had their effect, and Posts picks the reports out of what the server received. Some tests skip
 * the server's lists and build their banners by hand.
 */
using System.Globalization;
using System.Text.Json;
using Bopster.Game.Tests.Menus;
using Playtest;

namespace Bopster.Game.Tests.Services;

/// <summary>Posters from outside in the real scenes, from a real server on this machine.</summary>
public sealed class PromotionTests : IDisposable
{
    private readonly HttpWeb web = new();
    private readonly MemoryPreferences preferences = new();
    /// <summary>
    /// Start replaces the game and the services, so a test has to call it before it uses either,
    /// and Dispose relies on it too.
    /// </summary>
    private GameRun run = null!;
    private LocalServices services = null!;

    public void Dispose()
    {
        End();
        // The web goes last because the game that End closes was built with it.
        web.Dispose();
    }

    /// <summary>On the fourth of March, which is also a third of April: dates are the same in every country.</summary>
    [Fact]
    public void BannersAreKeptForADayAndAClickedOneIsGone()
    {
        CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("vi-VN");
        DateTime first = new(2026, 3, 4, 9, 0, 0, DateTimeKind.Local);
        Start(first);
        run.UntilServed(() => Shown<FullscreenAdsBannerItemController>() && Shown<HomeAdsBannerItemController>());
        // Clicking the fullscreen banner, kites, reports the click and opens its link. The home
        // banner, ferry, is left alone, so it is the one that should remain the next day.
        run.World.Scenes.FindAll<FullscreenAdsBannerItemController>()[0].OnClick();
        run.UntilServed(() => Posts("/banners/click").Count > 0 && Posts("/banners/view").Count > 0);
        Assert.Equal("kites", Member(Posts("/banners/click")[0], "bannerId"));
        Assert.Equal("kites,ferry", Member(Posts("/banners/view")[0], "rawBannerIds"));
        Assert.Equal(new Uri("https://lantern-bay.example/kites"), Links[^1]);
        End();

        // One minute short of a day the kept list still holds: ferry is shown and reported, kites
        // is gone after its click, and the list is not asked for again.
        Start(first.AddHours(24).AddMinutes(-1));
        run.UntilServed(() => Shown<HomeAdsBannerItemController>() && Posts("/banners/view").Count > 0);
        Assert.False(Shown<FullscreenAdsBannerItemController>());
        Assert.Equal("ferry", Member(Posts("/banners/view")[0], "rawBannerIds"));
        // The question mark sets the request for the list apart from the reports to /banners/view,
        // which are expected here.
        Assert.DoesNotContain(services.Received, static r => r.Address.StartsWith("/banners?", StringComparison.Ordinal));
        End();

        // At exactly 24 hours the list has run out and is asked for again.
        Start(first.AddHours(24));
        run.UntilServed(() => services.Received.Any(static r => r.Address == "/banners?gamePackageId=example.game&os=android"));
    }

    [Theory]
    [InlineData("No")]
    [InlineData("ErrorPage")]
    [InlineData("Gone")]
    public void AServiceInTroubleShowsNothingAndIsAskedAgain(string answers)
    {
        Start(DateTime.Today, answers: Enum.Parse<Answers>(answers));
        run.UntilServed(() => run.Log.Contains("Could not get banner"));
        Assert.False(Shown<HomeAdsBannerItemController>());
        // A failed request must leave the stored list expired, or the service would not be asked
        // again until a day had passed.
        Assert.True(StorageRegistry.Instance.GetAdsBannerStore().LoadBannerCollection().Expired);
    }

    [Fact]
    public void SlotsAreFilledFromTheHubOn()
    {
        Start(DateTime.Today, usesSlots: true);
        run.Seconds(1);
        // The title screen alone must not ask for anything when slots are used; the request comes
        // with the mode selection.
        Assert.Empty(services.Received);

        run.Open(SceneController.SCENE_MODE_SELECT);
        run.UntilServed(() => BannerAds.listWeekBanner.Count > 0);
        Assert.Equal(["Winter Pier"], BannerAds.listWeekBanner.Select(static b => b.week!));
        // The one week known from the banner is counted on top of the weeks that are stored
        // locally.
        Assert.Equal(LevelController.ins!.GetMaxWeekLocal() + 1, LevelController.ins.GetMaxWeek());

        run.Open(SceneController.SCENE_HOME);
        var slot = run.World.Scenes.FindAll<BannerAds>().Single();
        run.UntilServed(() => slot.imageBg!.Texture is not null);
        Assert.True(slot.gShow!.IsActive);
        // The area's ratio is 0 as long as the promotion is shown and rises above 0 after it is
        // closed.
        Assert.Equal(0, BannerArea.heightDevideWidth);
        run.Click("ClosePromotion");
        run.Seconds(1);
        Assert.False(slot.gShow.IsActive);
        Assert.True(BannerArea.heightDevideWidth > 0);

        // Once is enough for one evening.
        run.Open(SceneController.SCENE_MODE_SELECT);
        run.Open(SceneController.SCENE_HOME);
        run.Seconds(1);
        // The slot is looked up anew, because opening the scene again has put another one in place
        // of the first.
        Assert.False(run.World.Scenes.FindAll<BannerAds>().Single().gShow!.IsActive);
        Assert.Single(Posts("/LIVE/callback"));
        Assert.DoesNotContain(run.Log, static l => l.Contains(LocalServices.Secret, StringComparison.Ordinal));
    }

    [Fact]
    public void AnErrorPageKeepsTheSecretsOfItsAddress()
    {
        Start(DateTime.Today, answers: Answers.ErrorPage, usesSlots: true);
        run.Seconds(1);
        run.Open(SceneController.SCENE_MODE_SELECT);
        // Waiting for this log line makes sure that the failure has been reported. Without it the
        // check for secrets could pass on a log that has nothing in it yet.
        run.UntilServed(() => run.Log.Any(static l => l.StartsWith("Banner + ", StringComparison.Ordinal)));
        foreach (string secret in (string[])[LocalServices.Key, LocalServices.Secret])
        {
            Assert.DoesNotContain(run.Log, line => line.Contains(secret, StringComparison.Ordinal));
        }
    }

    [Fact]
    public void APictureNeverStandsOverTheLinkOfAnotherWeek()
    {
        Start(DateTime.Today);
        // The id holds a colon, slashes, dots and Vietnamese letters, and the picture must still
        // get through to the slot at the end.
        var slot = run.Add<BannerAds>(b => (b.id, b.image) = ("a week: Đêm/../x", Ui.RawImage(null, null)));
        slot.SetData(new BannerData { week = "first", imageUrl = services.Address + "pictures/first.png" });
        // The second week comes while the picture of the first is still on its way. The download
        // does finish, but its result belongs to a week no longer shown and must not appear.
        slot.SetData(new BannerData { week = "second" });
        run.UntilServed(() => run.Log.Any(static l => l.StartsWith("Downloaded finish", StringComparison.Ordinal)));
        Assert.Null(slot.image!.Texture);
        // Going back to the first week must bring its picture, so dropping the late result may not
        // block a later one.
        slot.SetData(new BannerData { week = "first", imageUrl = services.Address + "pictures/first.png" });
        run.UntilServed(() => slot.image.Texture is not null);
    }

    [Fact]
    public void TheServicesOrderGoesBeforeThatOfTheList()
    {
        Start(DateTime.Today, answers: Answers.Gone);
        CloudAdsBannerCollection all = new()
        {
            banners = [Raw("a", "home-banner"), Raw("s", "support"), Raw("b", "home-banner"), Raw("faulty", "attic")],
            bannerOrders = ["b", "a"],
        };
        // The list has a before b, but bannerOrders names b first, and that decides. The faulty
        // banner at the end is not reached yet, so it does no harm here.
        var first = all.GetBanner<HomeAdsBanner>();
        Assert.Equal("b", first.Id);
        first.OnClick();

        // Now the whole list is searched for the one that was clicked.
        Assert.Equal("Banner faulty has incorrect ads id: attic", Assert.Throws<InvalidDataException>(all.GetBanner<HomeAdsBanner>).Message);
        // Drops the faulty banner, so that the search can go on to a.
        all.banners = [.. all.banners.SkipLast(1)];
        var second = all.GetBanner<HomeAdsBanner>();
        Assert.Equal("a", second.Id);
        second.OnClick();
        // Both home banners have been clicked, and the result is an EmptyBanner instead of null or
        // an exception.
        Assert.IsType<EmptyBanner>(all.GetBanner<HomeAdsBanner>());
        Assert.Equal("line\nnext \\ end", all.GetBanner<SupportAdsBanner>().Content);
    }

    [Fact]
    public void AnAnswerWithoutAnOrderStillHasItsBanners()
    {
        Start(DateTime.Today, answers: Answers.Gone);
        // An explicit null in the answer must be treated like a missing order, not only an absent
        // member.
        var all = JsonRecords.Read<CloudAdsBannerCollection>("""{ "banners": [{ "id": "a", "adsId": "home-banner", "text": "" }], "bannerOrders": null }""")!;
        Assert.Equal("a", all.GetBanner<HomeAdsBanner>().Id);
    }

    /// <summary>
    /// The text is verbatim, so its backslashes reach the banner as characters. Content turns \n
    /// into a line break and \\ into one backslash, and drops the single one at the end, as the
    /// support banner's expected text shows.
    /// </summary>
    private static RawCloudAdsBanner Raw(string id, string place) => new() { id = id, adsId = place, text = @"line\nnext \\ end\" };

    private static string Member(Received report, string name) => JsonDocument.Parse(report.Body).RootElement.GetProperty(name).GetString()!;

    /// <summary>
    /// Links are only recorded by the silent application of the test world, so no browser opens.
    /// </summary>
    private List<Uri> Links => ((SilentApplication)run.World.Sources.Application).OpenedLinks;

    private void Start(DateTime now, Answers answers = Answers.Well, bool usesSlots = false)
    {
        // Who has seen the film comes to the title at once.
        preferences.SetInt("number_time_play_game", 5);
        run = new(SceneController.SCENE_HOME, preferences, new RemoteTable(LocalServices.RemoteValues(usesSlots)), web);
        // The services need the game's data, so the game is created first. The clock is set before
        // any frame is run by the tests, so that banners are dated from the given time.
        run.Clock.Start = now;
        services = new LocalServices(run.Data, answers);
    }

    private void End()
    {
        run.Dispose();
        services.Dispose();
    }

    private bool Shown<T>()
        where T : Component => run.World.Scenes.FindAll<T>().Count > 0;

    /// <summary>
    /// Compares the start of the address, so a report with a query behind its path is found as
    /// well. The list is a snapshot, and waiting tests call this again in each check.
    /// </summary>
    private List<Received> Posts(string address) => [.. services.Received.Where(r => r.Method == "POST" && r.Address.StartsWith(address, StringComparison.Ordinal))];
}
