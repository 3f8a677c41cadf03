namespace Bopster.Game.Tests.Stage;

public sealed class MapDataTests : IDisposable
{
    private readonly GameRun run = new();
    private readonly MapData map;

    public MapDataTests()
    {
        map = run.World.Scenes.Active.Add(Resources.Load<Template>("maps/slow-freight")!.Build()).Get<MapData>()!;
        foreach (var singer in (Character[])[map.myPlayer!, map.opPlayer!, map.girlFriendPlayer!])
        {
            singer.Object.SetActive(true);
        }

        run.Frames();
    }

    [Fact]
    public void ATagFindsThoseWhoCarryItAndElseTheMainSingers()
    {
        Character[] gulls = [.. Enumerable.Range(0, 3).Select(i => run.World.Scenes.Active.Add("gull").Add<Character>(c => (c.tag, c.tags) = (i == 0 ? "gull" : "", i == 0 ? [] : ["loud", "gull"])))];
        map.opPlayers = [.. gulls];
        gulls[2].Object.SetActive(false);

        Assert.Equal([gulls[0], gulls[1]], map.GetOpPlayer("gull"));
        Assert.Equal([map.opPlayer], map.GetOpPlayer(""));
        Assert.Equal([map.myPlayer, gulls[1], map.girlFriendPlayer], map.GetPlayer("loud"));
        gulls[1].Object.SetActive(false);
        Assert.Equal([map.myPlayer, map.opPlayer, map.girlFriendPlayer], map.GetPlayer("loud"));
    }

    [Fact]
    public void SwappedSingersTakeEachOthersPlaceAndFaceEachOther()
    {
        LevelController.ins!.isSwapCharacter = true;
        var (pip, brine) = (map.myPlayer!, map.opPlayer!);
        var (pipBefore, brineBefore) = (PoseOf(pip), PoseOf(brine));

        map.SwapCharacter();

        Assert.Equal((brine, pip), (map.myPlayer, map.opPlayer));
        Assert.Equal((brineBefore.Foot, brineBefore.Order, -pipBefore.Width), PoseOf(pip));
        Assert.Equal((pipBefore.Foot, pipBefore.Order, -brineBefore.Width), PoseOf(brine));
        map.SwapCharacter();
        Assert.Equal((pipBefore, brineBefore), (PoseOf(pip), PoseOf(brine)));

        map.isAllowSwapPosition = false;
        map.SwapCharacter();
        Assert.Equal((brine, pipBefore), (map.myPlayer, PoseOf(pip)));
    }

    /// <summary>Juno is drawn to look right and Pip to look left; whoever takes Pip's place has to look at the opponent.</summary>
    [Fact]
    public void AChosenSingerStandsAsTheOneWhosePlaceItTakes()
    {
        var pip = map.myPlayer!;
        var before = PoseOf(pip);
        var juno = Resources.Load<Template>("chars/juno")!.Create<Character>(map.Object)!;
        run.Frames();

        map.SwapCharacter(juno, pip, forSelection: true);

        float ratio = juno.characterSelectionScale / pip.characterSelectionScale;
        Assert.NotEqual(pip.isBoyfriendPrefab, juno.isBoyfriendPrefab);
        Assert.Equal((before.Foot, before.Order, -before.Width * ratio), PoseOf(juno));
        Assert.Same(pip.Object.Parent, map.Object);
    }

    [Fact]
    public void AStageThatIsBorrowedTellsNothingOfItsOwnSong()
    {
        var stage = Resources.Load<Template>("maps/ninety-nine-stairs")!.Build().Get<MapData>()!;
        var events = stage.Get<DataEventHandler>()!;
        Assert.NotEmpty(stage.listStartAnimation);
        stage.ForgetSong();
        run.World.Scenes.Active.Add(stage.Object);
        run.Frames();
        Assert.Empty(stage.listStartAnimation);
        Assert.Empty(events.listNoteEventsDataV2);
        Assert.NotEmpty(events.listNoteEvents);
    }

    public void Dispose() => run.Dispose();

    private static (Vector3 Foot, int Order, float Width) PoseOf(Character singer)
    {
        var foot = singer.GetFootPosition();
        return (new(MathF.Round(foot.X, 3), MathF.Round(foot.Y, 3), 0), singer.GetSortingOrder(), singer.Transform.LocalScale.X);
    }
}
