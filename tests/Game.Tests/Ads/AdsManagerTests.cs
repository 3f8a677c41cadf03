namespace Bopster.Game.Tests.Ads;

public sealed class AdsManagerTests
{
    private static readonly Dictionary<string, Action<ScriptedMainNetwork, ScriptedSecondNetwork>> Ends = new()
    {
        ["earned"] = (main, _) =>
        {
            main.Shown!.Rewarded!();
            main.Shown.Closed!();
        },
        ["earned late"] = (main, _) =>
        {
            // Some networks tell of the end first.
            main.Shown!.Closed!();
            main.Shown.Rewarded!();
        },
        ["closed"] = (main, _) => main.Shown!.Closed!(),
        ["failed"] = (main, _) => main.Shown!.FailedToShow!("no picture"),
        ["second completed"] = (_, second) => second.Listener!.OnShowComplete(second.Shown!, AdCompletion.Completed),
        ["second skipped"] = (_, second) => second.Listener!.OnShowComplete(second.Shown!, AdCompletion.Skipped),
        ["second failed"] = (_, second) => second.Listener!.OnShowFailed(second.Shown!, "no picture"),
    };

    /// <summary>What is in stock, how the card ends, which one action runs, and how many frames after the end.</summary>
    [Theory]
    [InlineData(new[] { AdKind.Rewarded }, "", "earned", "success", 1)]
    [InlineData(new[] { AdKind.Rewarded }, "", "earned late", "success", 1)]
    [InlineData(new[] { AdKind.Rewarded }, "", "closed", "skip", 1)]
    [InlineData(new[] { AdKind.Rewarded }, "", "failed", "skip", 1)]
    [InlineData(new AdKind[0], "rewardedVideo", "second completed", "success", 1)]
    [InlineData(new AdKind[0], "rewardedVideo", "second skipped", "skip", 0)]
    [InlineData(new AdKind[0], "rewardedVideo", "second failed", "fail", 0)]
    [InlineData(new[] { AdKind.Interstitial }, "", "closed", "success", 2)]
    [InlineData(new[] { AdKind.Interstitial }, "", "failed", "success", 2)]
    [InlineData(new AdKind[0], "video", "second skipped", "success", 1)]
    [InlineData(new AdKind[0], "", "", "fail", 0)]
    public void ACardThatPaysEndsInExactlyOneAction(AdKind[] stock, string placement, string end, string expected, int frames)
    {
        ScriptedMainNetwork main = new(stock);
        ScriptedSecondNetwork second = new(placement);
        using var run = Start(main, second);
        List<string> heard = [];

        AdsManager.ins!.ShowRewardedAd(() => heard.Add("success"), () => heard.Add("fail"), () => heard.Add("skip"), isHideLoading: true);
        if (end.Length > 0)
        {
            Assert.False(main.Banner.IsShown);
            Assert.NotEmpty(run.World.Scenes.FindAll<AlphaLoading>());
            run.Seconds(1);
            Assert.Empty(heard);
            Ends[end](main, second);
            for (int i = 0; i < frames; i++)
            {
                Assert.Empty(heard);
                run.Frames();
            }
        }

        Assert.Equal([expected], heard);
        run.Seconds(1);
        Assert.Equal([expected], heard);
        Assert.True(main.Banner.IsShown);
        Assert.Empty(run.World.Scenes.FindAll<AlphaLoading>());
    }

    /// <summary>The row that asked may have gone with its scene while the card was up.</summary>
    [Fact]
    public void ARewardThatNobodyCanTakeLeavesNoOverlayBehind()
    {
        ScriptedMainNetwork main = new(AdKind.Rewarded);
        using var run = Start(main, new());
        AdsManager.ins!.ShowRewardedAd(static () => throw new InvalidOperationException("gone"), null, null, isHideLoading: true);
        Ends["earned"](main, new());
        run.Seconds(1);
        Assert.True(main.Banner.IsShown);
        Assert.Empty(run.World.Scenes.FindAll<AlphaLoading>());
    }

    /// <summary>A card that stood in for one that pays ends the overlay a second time, with the reward.</summary>
    [Fact]
    public void AWaitThatFollowsACardStaysCovered()
    {
        ScriptedMainNetwork main = new(AdKind.Interstitial);
        using var run = Start(main, new());
        bool isRewarded = false;
        AdsManager.ins!.ShowRewardedAd(() => isRewarded = true, null, null, isHideLoading: true);
        run.Seconds(1);
        Ends["closed"](main, new());
        run.Until(() => isRewarded);
        AlphaLoading.Instance.StartLoading(0.1f);
        run.Seconds(2);
        Assert.Equal(1, Assert.Single(run.World.Scenes.FindAll<AlphaLoading>()).bg.Color.A);
    }

    /// <summary>One picture of loading is enough.</summary>
    [Fact]
    public void ACardOnTheWayToASceneBringsNoOverlayOfItsOwn()
    {
        ScriptedMainNetwork main = new(AdKind.Interstitial);
        using var run = Start(main, new());
        run.Seconds(400);
        SceneLoading.Instance.StartLoading();
        AdsManager.ins!.ShowAdsAndLoading(true, null, null);
        run.Frames(5);
        Assert.NotNull(main.Shown);
        Assert.Empty(run.World.Scenes.FindAll<AlphaLoading>());
    }

    /// <summary>The gate of scene changes and song ends: when it lets a card through.</summary>
    [Theory]
    [InlineData(true, 4.9, 0, false)]
    [InlineData(true, 5.1, 0, true)]
    [InlineData(false, 59, 0, false)]
    [InlineData(false, 61, 0, true)]
    [InlineData(true, 61, 3, false)]
    public void TheGateKeepsItsGaps(bool isMain, double seconds, int songsBefore, bool expected)
    {
        ScriptedMainNetwork main = new(AdKind.Interstitial);
        using var run = Start(main, new());
        GameSettings.ADS_MIN_SONGS = songsBefore;
        run.Seconds(seconds);
        bool? heard = null;
        AdsManager.ins!.ShowAdsAndLoading(isMain, shown => heard = shown, null);
        Assert.Equal(expected, heard);
    }

    [Fact]
    public void TheGateTellsOfTheEndInALaterFrameAndThenWaitsAgain()
    {
        ScriptedMainNetwork main = new(AdKind.Interstitial);
        using var run = Start(main, new());
        run.Seconds(6);
        List<string> heard = [];
        void Ask() => AdsManager.ins!.ShowAdsAndLoading(isMain: true, shown => heard.Add($"{shown}"), () => heard.Add("closed"));

        Ask();
        run.Seconds(10);
        main.Shown!.Closed!();
        Assert.Equal(["True"], heard);
        run.Frames(2);
        Assert.Equal(["True", "closed"], heard);

        // The gap counts from the end, not from the start.
        Ask();
        run.Seconds(5.1);
        Ask();
        Assert.Equal(["True", "closed", "False", "True"], heard);
    }

    [Fact]
    public void WithoutACardTheWayIsFreeAtOnceAndNoOverlayFlashes()
    {
        using var run = Start(new(), new());
        run.Seconds(61);
        bool? heard = null;
        AdsManager.ins!.ShowAdsAndLoading(isMain: false, shown => heard = shown, () => Assert.Fail("nothing was shown"));
        Assert.False(heard);
        Assert.Empty(run.World.Scenes.FindAll<AlphaLoading>());
        run.Seconds(1);
    }

    [Fact]
    public void ARewardMayAskForTheNextCard()
    {
        ScriptedMainNetwork main = new(AdKind.Rewarded);
        using var run = Start(main, new());
        List<string> heard = [];
        AdsManager.ins!.ShowRewardedAd(First, null, () => heard.Add("first skipped"), isHideLoading: true);
        Ends["earned"](main, null!);
        run.Frames(3);
        Ends["earned"](main, null!);
        run.Frames(3);
        Assert.Equal(["first", "second"], heard);

        void First()
        {
            heard.Add("first");
            AdsManager.ins!.ShowRewardedAd(() => heard.Add("second"), null, () => heard.Add("second skipped"), isHideLoading: true);
        }
    }

    internal static GameRun Start(ScriptedMainNetwork main, ScriptedSecondNetwork second)
    {
        GameRun run = new();
        AdsManager.ins!.MainNetwork = main;
        AdsManager.ins.SecondNetwork = second;
        run.Frames(3);
        return run;
    }
}
