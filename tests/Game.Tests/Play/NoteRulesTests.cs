namespace Bopster.Game.Tests.Play;

public class NoteRulesTests
{
    /// <summary>Notes as they are written in a chart, with "?" for a hidden one.</summary>
    [Theory]
    [InlineData("3:0 3.005:0 3.1:0", "3:0 3.1:0")]
    [InlineData("3:0+2 4:0 4.5:1", "3:0+2 4.5:1")]
    [InlineData("3:0+2 4:0+2", "3:0+1 4:0+2")]
    [InlineData("3:0+2 4:0o+2", "3:0+2 4:0o?+2")]
    [InlineData("3:0 3.4:1o 3.6:2o", "3:0 3.4:1o? 3.6:2o")]
    [InlineData("3:1o,1 4:2,3o", "3:1 3:1o? 4:2 4:3o?")]
    [InlineData("3:6 3.5:-1 4:1", "3:2 4:1")]
    public void TheChartBecomesTheseNotes(string chart, string expected)
    {
        using PlayRun run = new(chart);
        run.Until(() => run.SongTime > 2.9f);
        var notes = run.Notes.OrderBy(n => n.noteStartTime).ThenBy(n => n.isOpponent).Select(n =>
            FormattableString.Invariant($"{n.noteStartTime}:{n.lane}{(n.isOpponent ? "o" : "")}{(n.isShowNote ? "" : "?")}")
            + (n.IsLongNote() ? FormattableString.Invariant($"+{MathF.Round(n.sizeY / run.Game.boxSpeed, 2)}") : ""));
        Assert.Equal(expected, string.Join(' ', notes));
    }

    [Theory]
    [InlineData(0.078f, BoxState.PERFECT)]
    [InlineData(0.082f, BoxState.GOOD)]
    [InlineData(0.118f, BoxState.GOOD)]
    [InlineData(0.122f, BoxState.COOL)]
    [InlineData(0.142f, BoxState.COOL)]
    [InlineData(0.146f, BoxState.BAD)]
    public void APressIsJudgedByItsMilliseconds(float late, BoxState expected)
    {
        using PlayRun run = new("2:0");
        List<BoxState> judged = [];
        run.Game.onTouchBox += box => judged.Add(box!.boxState);
        run.Player = new Robot(run) { Late = late }.Play;
        run.Until(() => run.SongTime > 2.5f);
        Assert.Equal([expected], judged);
    }

    [Fact]
    public void NeighboursInOneHalfOfAChordBelongTogether()
    {
        using PlayRun run = new("3:0,1,2 4:1,2,3o 5:2,3,0o");
        run.Until(() => run.SongTime > 3.5f);
        Assert.Equal(["3:0-1", "3:1-0", "5:2-3", "5:3-2"], run.Notes.Where(n => n.relationshipBox is not null)
            .Select(n => $"{n.noteStartTime}:{n.lane}-{n.relationshipBox!.lane}").Order());
    }

    [Fact]
    public void AStageCanTurnNotesIntoOthersOrDropThem()
    {
        using PlayRun run = new("3:0 3.5:1#boss 4:2", stage: s => s.noteMappingData = new NoteMappingData
        {
            list =
            [
                new NoteMappingItem { id = 0, mappingId = 3 },
                new NoteMappingItem { tag = "boss", mappingNoteType = 1 },
                new NoteMappingItem { id = 2, mappingNoteType = -1 },
            ],
        });
        run.Until(() => run.SongTime > 2.9f);
        Assert.Equal(["3:3", "3.5:1o"], run.Notes.OrderBy(n => n.noteStartTime)
            .Select(n => FormattableString.Invariant($"{n.noteStartTime}:{n.lane}{(n.isOpponent ? "o" : "")}")));
    }
}
