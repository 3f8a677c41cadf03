namespace Bopster.Game.Tests.Songs;

public sealed class ChartTests : IDisposable
{
    private readonly GameRun run = new();

    private const string Long = """
        {"songName":"Kelp","singer":"Brine","min_length":2,"num_note":3,"bpm":120,"speed_offset":0.5,"score_star_1":50,
         "track_1":[
          {"start_time":0,"speed":1.5,"notes":[
            [{"num":1,"note_id":6,"mustHitSection":true,"note_tag":"boss","length":0.5,"start_time":1.25,
              "notes":[{"note_id":6,"start_time":1.25,"vol":0.8,"length":0.5}],
              "extra_notes":[{"note_id":1,"start_time":1.5,"offset_time":7}]},
             {"note_id":2,"start_time":1.25,"bpm":140,"midi":60,"notes":[{"note_id":2,"start_time":1.25}]}],
            [{"note_id":-1,"start_time":2,"notes":[{"note_id":-1}]}]]}]}
        """;

    private const string Short = """
        {"songName":"Kelp","a1":"Brine","c1":2,"e1":3,"bpm":120,"speed_offset":0.5,"score_star_1":50,
         "g1":[
          {"b1":0,"speed":1.5,"o1":[
            [{"p1":1,"h1":6,"f1":true,"q1":"boss","n1":0.5,"b1":1.25,
              "o1":[{"h1":6,"b1":1.25,"vol":0.8,"n1":0.5}],
              "l1":[{"h1":1,"b1":1.5,"offset_time":7}]},
             {"h1":2,"b1":1.25,"bpm":140,"midi":60,"o1":[{"h1":2,"b1":1.25}]}],
            [{"h1":-1,"b1":2,"o1":[{"h1":-1}]}]]}]}
        """;

    [Theory]
    [InlineData(Long)]
    [InlineData(Short)]
    public void AChartReadsTheSameWithLongAndShortNames(string text)
    {
        var chart = Read(text);

        Assert.Equal(("Kelp", "Brine", 2, 3, 120, 0.5f), (chart.songName, chart.singer, chart.minLength, chart.numNote, chart.bpm, chart.speedOffset));
        Assert.Equal((50, 20, 1000), (chart.scoreStar1, chart.scoreStar2, chart.scoreStar3));
        var rows = Assert.Single(chart.segments).notes;
        Assert.Equal([2, 1], rows.Select(r => r.Count));
        var first = rows[0][0];
        Assert.Equal((1, 6, true, "\"boss\"", 0.5f, 1.25f, 1.5f, -1, 0),
            (first.num, first.note_id, first.mustHitSection, first.note_tag, first.length, first.start_time, first.speed, first.bpm, first.midi));
        Assert.Equal((6, 1.25f, 0.8f, 0.5f, 0), (first.notes[0].id, first.notes[0].time, first.notes[0].volume, first.notes[0].length, first.notes[0].offsetTime));
        Assert.Equal(7, first.extra_notes[0].offsetTime);
        var second = rows[0][1];
        Assert.Equal((false, "", 140, 60), (second.mustHitSection, second.note_tag, second.bpm, second.midi));
        Assert.Equal(-1, rows[1][0].note_id);
        Assert.Empty(run.Errors);
    }

    [Theory]
    [InlineData("""{"num_note":9,"track_1":[{"notes":[[{"note_id":1}]]},{"notes":[[{"note_id":2}]]},[1,2]]}""", 9, 2)]
    [InlineData("""{"track_1":[{"speed":2,"notes":[[{"note_id":1}],[{"note_id":2}],[{"note_id":""", 2, 2)]
    [InlineData("[]", 0, 0)]
    [InlineData("", 0, 0)]
    public void ADamagedChartIsReadUpToTheDamage(string text, int notes, int rows)
    {
        var chart = Read(text);

        Assert.Equal(notes, chart.numNote);
        Assert.Equal(rows, chart.segments.Sum(s => s.notes.Count));
        Assert.Contains("damaged", Assert.Single(run.Errors).Text, StringComparison.Ordinal);
    }

    [Theory]
    [InlineData(0.39, 1)]
    [InlineData(0.4, 2)]
    [InlineData(0.6, 3)]
    [InlineData(1.0, 5)]
    public void TheHopModeCutsLongNotesIntoTiles(double length, int tiles)
    {
        run.Data.WriteText("x.json", $$"""
            {"track_1":[{"notes":[[{"note_id":-1,"start_time":1}],[{"note_id":5,"start_time":10,"mustHitSection":true,"length":{{length}}}]]}]}
            """);

        SkyrailLevelChartData chart = new("x", "x");

        Assert.Equal(tiles, chart.tileNotes.Count);
        Assert.Equal(Enumerable.Range(0, tiles), chart.tileNotes.Select(t => t.index));
        Assert.Equal(Enumerable.Range(0, tiles).Select(i => 10 + (0.2f * i)), chart.tileNotes.Select(t => t.time), (a, b) => Math.Abs(a - b) < 1e-4);
        Assert.All(chart.tileNotes, t => Assert.Equal((5, true, (float)length), (t.lane, t.mustHitSection, t.length)));
        Assert.Equal(tiles > 1, chart.tileNotes[^1].isLastPart);
        Assert.Null(chart.tileNotes[0].previous);
        Assert.Null(chart.tileNotes[^1].next);
        Assert.Empty(chart.segments);
    }

    [Fact]
    public void TheStageThenADownloadThenThePackageThenTheTutorialGivesTheChart()
    {
        var stage = run.Add<MapData>();
        LevelController.ins!.gameDifficultMode = DifficultyMode.hard;
        run.Data.WriteText("slow-freight.json", Titled("downloaded"));
        stage.noteDatas = [new("easy", Titled("easy")), new("normal", Titled("normal")), new("hard", Titled("hard"))];

        Assert.Equal("hard", new LevelChartData("slow-freight", "slow-freight", stage).songName);
        Assert.Equal("downloaded", new LevelChartData("slow-freight", "slow-freight", null).songName);
        Assert.Equal("Harbour Hands", new LevelChartData("harbour-hands", "harbour-hands", null).songName);
        Assert.Empty(run.Errors);
        Assert.Equal("Light by Light", new LevelChartData("nowhere", "nowhere", null).songName);
        Assert.Equal("Khong tim thay Level nowhere", Assert.Single(run.Errors).Text);

        run.Data.WriteText("harbour-hands.json", Titled("bomb") + new string(' ', 3 << 20));
        Assert.Equal("Harbour Hands", new LevelChartData("harbour-hands", "harbour-hands", null).songName);
    }

    public void Dispose() => run.Dispose();

    private static string Titled(string title) => $$"""{"songName":"{{title}}","track_1":[]}""";

    private LevelChartData Read(string text)
    {
        run.Data.WriteText("x.json", text);
        return new LevelChartData("x", "x", null);
    }
}
