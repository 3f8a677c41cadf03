namespace Bopster.Game.Tests.Ads;

public sealed class CountingOfferTests
{
    /// <summary>What is in stock and how the card ends; null for an offer that the player declines before.</summary>
    [Theory]
    [InlineData(true, "earned", "auto run")]
    [InlineData(true, "closed", "skip")]
    [InlineData(true, null, "skip")]
    [InlineData(false, "", "skip")]
    public void AnOfferThatPlaysItselfEndsInExactlyOneAction(bool hasCard, string? end, string expected)
    {
        ScriptedMainNetwork main = new(hasCard ? [AdKind.RewardedInterstitial] : []);
        using var run = AdsManagerTests.Start(main, new ScriptedSecondNetwork());
        AdsManager.ins!.RequestRewardedInterstitial();
        run.Frames(2);
        List<string> heard = [];
        var panel = run.World.Scenes.Active.Add("offer");
        panel.SetActive(false);
        RewardFullAutoShow offer = new()
        {
            comesAfter = 0.8f,
            txtCountDown = Ui.Text(null, "").Object.Add<TimeCountDown>(),
            onAutoRun = () => heard.Add("auto run"),
            onSkip = () => heard.Add("skip"),
        };
        run.World.Scenes.Active.Add(offer.txtCountDown.Object);
        panel.Add(offer);
        panel.SetActive(true);

        if (hasCard)
        {
            // The seconds begin when the offer can be seen.
            run.Seconds(3.7);
            Assert.Empty(heard);
            Assert.Null(main.Shown);
            if (end is null)
            {
                offer.Skip();
                run.Seconds(3);
                Assert.Null(main.Shown);
            }
            else
            {
                run.Until(() => main.Shown is not null, within: 2);
                Assert.False(panel.IsActive);
                if (end == "earned")
                {
                    main.Shown!.Rewarded!();
                }

                main.Shown!.Closed!();
            }
        }

        run.Seconds(1);
        Assert.Equal([expected], heard);
        Assert.Empty(run.World.Scenes.FindAll<AlphaLoading>());
    }
}
