namespace Bopster.Game.Tests.Stage;

public sealed class StageFileTests
{
    /// <summary>A pack can bring any file. A mistake in it is told with its place and stops nothing.</summary>
    [Theory]
    [InlineData("""{ "scenery": "docks" }""", "opponent")]
    [InlineData("""{ "scenery": "docks", "opponent": "brine", "maxhealth": 4 }""", "$.maxhealth")]
    [InlineData("""{ "scenery": "docks", "opponent": "brine", "events": [{ "at": 1, "name": "x", "clip": { "seconds": 1, "tracks": { "": { "x": [[0, 1], [1]] } } } }] }""", "x[1]")]
    [InlineData("""{ "scenery": "docks", "opponent": "brine", "events": [{ "at": 1, "name": "x", "clip": { "seconds": 1, "events": [["PlaySound"]] } }] }""", "events[0].clip.events[0]")]
    [InlineData("""{ "scenery": "nowhere", "opponent": "brine" }""", "nowhere")]
    [InlineData("""{ "scenery": "docks", "opponent": "nobody" }""", "nobody")]
    public void AMistakeInAStageIsToldWithItsPlace(string text, string place)
    {
        using GameRun run = new();
        run.Data.WriteText("maps/x.json", text);
        StageAssets.ReadStage(run.Data, "x")?.Build();
        Assert.Contains(place, Assert.Single(run.Errors).Text, StringComparison.Ordinal);
    }
}
