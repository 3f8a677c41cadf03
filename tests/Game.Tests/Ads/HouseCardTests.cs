using Bopster.Game.Tests.Play;

namespace Bopster.Game.Tests.Ads;

public sealed class HouseCardTests
{
    [Fact]
    public void ASongStandsStillUnderACardAndGoesOnInItsPlace()
    {
        using PlayRun run = new("2:0 4:1 6:2 6.5:3+1 9:0", musicSeconds: 12);
        Robot robot = new(run);
        run.Player = robot.Play;
        run.Looks = robot.Look;
        run.Until(() => run.SongTime > 5);
        bool isPaid = false;
        AdsManager.ins!.ShowRewardedAd(() => isPaid = true, null, null, isHideLoading: true);
        run.Frame();
        var before = Picture(run);
        int frames = 0;
        while (run.World.FrozenBy is not null)
        {
            run.Frame();
            Assert.Equal(before, Picture(run));
            frames++;
        }

        Assert.InRange(frames * GameRun.FrameSeconds, 5, 7);
        run.Frame();
        Assert.True(isPaid);
        Assert.InRange(run.SongTime - before.Song, 0, 2 * GameRun.FrameSeconds);
        run.Until(() => DataTransaction.Instance.matchRecorder is not null);
        Assert.Equal(5, run.Game.perfectCount);
        Assert.InRange(robot.WidestGap, 0, 0.002f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoHasLostSingsOnAfterAWholeCardAndLosesByClosingIt(bool closes)
    {
        using PlayRun run = new(string.Join(' ', Enumerable.Range(1, 30).Select(i => $"{i}:{i % 4}")), musicSeconds: 35);
        PlayerStats.isFreeRevivalUsed = true;
        run.Player = new Robot(run).Play;
        run.Until(() => run.SongTime > 11);
        run.Game.healthBar.Decrease(1000);
        float failedAt = run.SongTime;
        run.Until(() => run.Game.gameUI.gReplayScreen!.IsActive);
        run.World.Scenes.FindAll<Button>().Single(b => b.Object.Name == "WATCH A CARD, SING ON").Click();
        run.Player = closes ? static input => input.KeyDown(Key.Escape) : null;
        run.Until(() => run.World.FrozenBy is null);
        run.Player = null;
        if (closes)
        {
            run.Until(() => DataTransaction.Instance.matchRecorder is not null);
            Assert.Equal(GameResultType.LOSE, DataTransaction.Instance.gameResult);
        }
        else
        {
            run.Until(() => run.Game.isPlaying());
            Assert.Equal(failedAt - GameSettings.REVIVAL_REWIND_SECONDS, run.SongTime, 0.02);
            Assert.Equal(run.Game.healthBar.MAX_HEALTH, run.Game.healthBar.currentHealth);
        }

        run.Until(() => run.World.Scenes.Find<AlphaLoading>() is null);
        Assert.Empty(run.Errors);
    }

    /// <summary>When the player presses, where, and what comes of it.</summary>
    [Theory]
    [InlineData(true, 3, "cross", "skip")]
    [InlineData(true, 3, "beside", "success")]
    [InlineData(true, 3, "Escape", "skip")]
    [InlineData(true, 3, "Enter", "success")]
    [InlineData(false, 1, "cross", "2")]
    [InlineData(false, 1, "Escape", "2")]
    [InlineData(false, 3, "beside", "3")]
    [InlineData(false, 3, "Enter", "3")]
    public void ACardCanBeClosed(bool pays, float seconds, string pressed, string expected)
    {
        using GameRun run = new();
        run.Seconds(6);
        string? heard = null;
        double started = run.Clock.Seconds;
        if (pays)
        {
            AdsManager.ins!.ShowRewardedAd(() => heard = "success", () => heard = "fail", () => heard = "skip", isHideLoading: true, gift: "A card");
        }
        else
        {
            AdsManager.ins!.ShowAdsAndLoading(isMain: true, Assert.True, () => heard = $"{run.Clock.Seconds - started:0}");
        }

        bool isSaid = false;
        run.Looks = () =>
        {
            // Who reads it may end the game at once, so the reward is stored by then.
            isSaid |= run.World.Scenes.FindAll<Text>().Exists(t => t.Content == "It's yours!");
            Assert.True(!isSaid || heard == "success");
        };
        run.Seconds(seconds);
        var picture = run.World.Scenes.FindAll<Image>(hidden: true).Single(i => i.Object.Name == "close").Rect;
        var cross = picture.ToWorld(new((picture.Box.X + picture.Box.Z) / 2, (picture.Box.Y + picture.Box.W) / 2, 0));
        if (Enum.TryParse(pressed, out Key key))
        {
            run.Input.KeyDown(key);
        }
        else
        {
            run.Input.Press(1, pressed == "cross" ? new(cross.X, cross.Y) : new(100, 100));
        }

        run.Seconds(7 - seconds);
        Assert.Equal(expected, heard);
        Assert.Equal(expected == "success", isSaid);
        Assert.Empty(run.World.Scenes.FindAll<HouseCard>());
        Assert.Empty(run.Errors);
    }

    [Fact]
    public void EveryCardHasAPictureThatLivesAndNoneComesTwiceInARow()
    {
        using GameRun run = new();
        CardDeck<CardContent> deck = new("cards/cards");
        HashSet<CardContent> seen = [];
        CardContent? last = null;
        for (int i = 0; i < 40; i++)
        {
            var card = deck.Next()!;
            Assert.NotSame(last, last = card);
            if (seen.Add(card))
            {
                var scene = CardScene.Make(Ui.Canvas(run.World.Scenes.Active, card.Title, 0).Object, card);
                Assert.Equal(2, ((float[])[1.2f, 4.2f]).Select(seconds => Poses(scene, seconds)).Distinct().Count());
            }
        }

        Assert.InRange(seen.Count, 6, 40);
        Assert.Empty(run.Errors);
    }

    private static string Poses(CardScene scene, float seconds)
    {
        scene.Show(seconds);
        return string.Join(' ', scene.Object.Children.Select(part => $"{part.IsActive} {part.Transform.LocalScale.X:0.0}"));
    }

    private static (float Song, float Notes, double Now) Picture(PlayRun run) =>
        (run.SongTime, run.Game.boxsContainer.Transform.Position.Y, Time.Now);
}
