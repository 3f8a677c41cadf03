using Bopster.Game.Tests.Play;

namespace Bopster.Game.Tests.Stage;

public class ChartEventTests
{
    private const string Sections = """
        { "song": { "notes": [
            { "mustHitSection": true, "sectionNotes": [[1000, -1, "late"], [500, 2, "early", 7]] },
            { "mustHitSection": true },
            { "sectionNotes": [[200, "-1.5", "other side"], [300, -1]] } ] } }
        """;

    private const string Groups = """{ "song": { "events": [[100, [["a", "1"], ["b"]]], [2000, [["c", "x", "y"]]]] } }""";

    [Fact]
    public void EventsAreReadFromBothFormsAsTheyStand()
    {
        using GameRun run = new();
        var reader = AddReader(run);
        Assert.Equal(
            [(-1, "late", 1f, true), (2, "early", 0.5f, true), (-1, "other side", 0.2f, false), (-1, "null", 0.3f, false)],
            reader.listNoteEventsData.Select(e => (e.noteId, e.tag!, e.time, e.mustHit)));
        Assert.Equal(
            [(-1, "a-1-", 0.1f), (-1, "b--", 0.1f), (-1, "c-x-y", 2f)],
            reader.listNoteEventsDataV2.Select(e => (e.noteId, e.tag!, e.time)));
    }

    [Fact]
    public void EachEventActsOnceWhateverTheSongDoes()
    {
        List<string> done = [];
        using PlayRun run = new("9:0", stage: stage =>
            stage.Object.Add<DataEventHandler>(r =>
            {
                (r.asset, r.eventJsonV2) = (new("v1", Sections), new("v2", Groups));
                r.listNoteEvents = [Reacts("late", done), Reacts("a-1-", done), Reacts("b--", done), Reacts("c-x-y", done), Reacts("late", done)];
            }));
        run.Until(() => run.SongTime > 0.6f);
        Assert.Equal(["a-1-", "b--"], done);
        run.Game.PauseGame();
        run.Frame(0.3f);
        run.Game.ResumeGame();
        run.Until(() => run.SongTime > 1.2f);
        Assert.Equal(["a-1-", "b--", "late"], done);
        run.Game.SkipTime(2);
        run.Frame();
        run.Game.musicController.SetTimePlayMusic(0);
        run.Until(() => run.SongTime > 3);
        Assert.Equal(["a-1-", "b--", "late"], done);
    }

    [Fact]
    public void ABrokenTextKeepsWhatWasReadAndSaysSo()
    {
        using GameRun run = new();
        var reader = run.Add<DataEventHandler>(r =>
        {
            r.asset = new("v1", """{ "song": { "notes": [{ "sectionNotes": [[100, 1, "x"]] }, { "sectionNotes": 5 }] } }""");
            r.eventJsonV2 = new("v2", Groups);
        });
        run.Frames();
        Assert.Single(reader.listNoteEventsData);
        Assert.Empty(reader.listNoteEventsDataV2);
        Assert.Single(run.Errors);
    }

    private static DataEventHandler AddReader(GameRun run)
    {
        var reader = run.Add<DataEventHandler>(r => (r.asset, r.eventJsonV2) = (new("v1", Sections), new("v2", Groups)));
        run.Frames();
        return reader;
    }

    private static Zorv.NoteEventItem Reacts(string tag, List<string> done) => new()
    {
        eventType = Zorv.ChartEventType.DATA_MUSIC_TRIGGER,
        noteID = Zorv.EventHandler.ID_FOR_ALL_NOTE,
        noteTag = tag,
        mustHitSection = true,
        onTrigger = () => done.Add(tag),
    };
}
