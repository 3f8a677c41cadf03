using Bopster.Game.Tests.Menus;

namespace Bopster.Game.Tests.Challenge;

/// <summary>The game's own road as it is laid out.</summary>
public sealed class RoadMapTests
{
    [Fact]
    public void TheWayOpensBuoyByBuoyAndNoneLiesOnAnother()
    {
        using GameRun run = new();
        run.Open(SceneController.SCENE_CHALLENGE);
        var road = run.World.Scenes.Find<ChallengeController>()!;
        Assert.Equal(["pier"], OpenBuoys());

        StorageRegistry.Instance.GetChallengeStore().SetLevelGotOver("breakwater", "dont-let-go");
        road.Show();
        road.Show();
        Assert.Equal(["pier", "breakwater", "last-lamp"], OpenBuoys());

        var buoys = Buoys();
        foreach (var buoy in buoys)
        {
            Assert.DoesNotContain(buoys, other => other != buoy && Vector2.Distance(Place(other), Place(buoy)) < 150);
        }

        string[] fork = ["winch", "awning", "dome-door"];
        Assert.Equal([(false, true), (true, true), (true, false)], fork.Select(id => buoys.Find(b => b.Id == id)!).Select(static b => (b.left.Color.A == 1, b.right.Color.A == 1)));
        Assert.Empty(run.Errors);

        List<ChallengeItemController> Buoys() => run.World.Scenes.FindAll<ChallengeItemController>();

        IEnumerable<string> OpenBuoys() => Buoys().Where(static buoy => !buoy.lockObject.ActiveSelf).Select(static buoy => buoy.Id);

        Vector2 Place(ChallengeItemController buoy)
        {
            var place = road.rootContainer.Transform.ToLocal(buoy.Transform.Position);
            return new(place.X, place.Y);
        }
    }

    /// <summary>Each of these spoils one value of a road from a pier over a crane to a dome.</summary>
    [Theory]
    [InlineData("", "", "pier crane dome")]
    [InlineData("< 3", "few", "pier dome")]
    [InlineData("\"next\": [\"crane\"]", "\"next\": [\"crain\"]", "pier")]
    [InlineData("\"next\": [\"dome\"]", "\"next\": [\"pier\"]", "pier crane")]
    public void OneWrongValueLeavesOneBuoyOut(string value, string wrong, string expected)
    {
        const string Buoy = "\"levels\": [{ \"id\": \"a\", \"title\": \"A\", \"song\": \"crane-song\", \"when\": [{ \"misses\": \"< 9\" }] }] }";
        string file = "[{ \"id\": \"pier\", \"next\": [\"crane\"], " + Buoy
            + ", { \"id\": \"crane\", \"next\": [\"dome\"], " + Buoy.Replace("< 9", "< 3", StringComparison.Ordinal)
            + ", { \"id\": \"dome\", " + Buoy + "]";
        using GameRun run = new();
        run.Data.WriteText("challenge.json", value.Length > 0 ? file.Replace(value, wrong, StringComparison.Ordinal) : file);
        List<string> road = [];
        for (BaseChallenge? at = ChallengeRoadMap.Read(run.Data).StartChallenge; at is not null; at = at.NextChallenges.FirstOrDefault())
        {
            road.Add(at.Id);
        }

        Assert.Equal(expected, string.Join(' ', road));
    }

    [Fact]
    public void AClosedBuoySaysWhatOpensIt()
    {
        using GameRun run = new();
        run.Open(SceneController.SCENE_CHALLENGE);
        var closed = run.World.Scenes.FindAll<ChallengeItemController>().FindAll(static buoy => buoy.Challenge.Locked);
        List<string> told = [];
        foreach (var buoy in closed)
        {
            run.Click("Closed", buoy.light.Object);
            told.Add(run.World.Scenes.FindAll<Toast>()[^1].infoText);
        }

        var first = run.World.Scenes.Find<ChallengeController>()!.challengeRoadMap!.StartChallenge!;
        Assert.Equal($"Win {string.Join(" or ", first.ChallengeAchievements.Select(static level => level.Title))} first", told[0]);
        Assert.All(closed.Zip(told), static pair => Assert.DoesNotContain(pair.First.Challenge.ChallengeAchievements[0].Title, pair.Second, StringComparison.Ordinal));
    }

    /// <summary>Along the whole road in a wide window, which shows three rows of it.</summary>
    [Fact]
    public void AfterAWinTheRoadFollowsTheBoatAndEnterOpensWhatIsNew()
    {
        using GameRun run = new();
        (run.Window.Width, run.Window.Height) = (1280, 720);
        run.Open(SceneController.SCENE_CHALLENGE);
        var at = run.World.Scenes.Find<ChallengeController>()!.challengeRoadMap!.StartChallenge!;
        while (at.NextChallenges is [var next, ..])
        {
            at.SetPlaying(at.ChallengeAchievements[0]);
            at.ChallengeAchievements[0].MarkGotOver(at.Id);
            run.Open(SceneController.SCENE_CHALLENGE);
            run.Seconds(1);
            run.Input.KeyDown(Key.Enter);
            run.Frame();
            run.Input.KeyUp(Key.Enter);
            run.Seconds(1);
            Assert.Equal(next.ChallengeAchievements[0], run.World.Scenes.Find<ChallengeAchievementDetail>()?.OpenLevel);
            at = next;
        }
    }

    [Theory]
    [InlineData("[{ \"id\": \"pier\" ")]
    [InlineData("[{ \"id\": \"pier\", \"levels\": [], \"next\": [\"pier\"] }]")]
    public void ADamagedRoadIsAnErrorLineAndAWayBack(string file)
    {
        using GameRun run = new();
        run.Frame();
        run.Data.WriteBytes("challenge.json", System.Text.Encoding.UTF8.GetBytes(file));
        run.World.Resources.Register("challenge", ChallengeRoadMap.Read(run.Data));
        run.Open(SceneController.SCENE_CHALLENGE);
        run.Seconds(1);
        Assert.Single(run.Errors);
        Assert.Equal(["Back"], run.InReach().Select(static button => button.Object.Name));
        run.Click("Back");
        run.Until(() => run.Scene() == SceneController.SCENE_MODE_SELECT);
    }
}
