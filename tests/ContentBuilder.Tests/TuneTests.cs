using System.Text.Json;
using Band.Notation;
using ContentBuilder.Music;

namespace ContentBuilder.Tests;

public sealed class TuneTests
{
    /// <summary>A bar has two seconds here. Pip comes in the second one and rests for three; nobody else is heard.</summary>
    [Fact]
    public void ATuneIsThePlayersLineWithoutTheLongRests()
    {
        var song = SongReader.Read("score",
        [
            "title Ta", "tempo 120", "section a",
            "juno | c4 d e f | . | . | . | . | . |",
            "pip  | . | . c5 d - | - - . . | . | . | e . [f g] . |",
            "play a",
        ]);
        var rows = JsonDocument.Parse(Chart.WriteTune(song, Charts.HardOnly)).RootElement.GetProperty("track_1")[0].GetProperty("notes");
        var notes = rows.EnumerateArray().Select(static row => row[0]).Select(static note =>
            (note.GetProperty("start_time").GetDouble(), note.GetProperty("length").GetDouble(), note.GetProperty("midi").GetInt32()));
        Assert.Equal([(0.5, 0.2, 72), (1, 2, 74), (5, 0.2, 76), (6, 0.2, 77), (6.25, 0.2, 79)], notes);
    }
}
