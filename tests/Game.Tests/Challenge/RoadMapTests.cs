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
