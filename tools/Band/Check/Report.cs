using Band.Notation;
using Band.Sound;

namespace Band.Check;

/// <summary>Measures a song: whether the voices come when the score says, how loud it is, and how hard it is to play.</summary>
internal static class Report
{
    /// <summary>An onset this many seconds off still counts as found.</summary>
    private const double Tolerance = 0.02;

    public static void Write(Song song, TextWriter output)
    {
        Stereo[] tracks = Master.FinishSong(song);
        Stereo instruments = tracks[0], voices = tracks[^1], sum = Master.Sum(tracks);
        double peak = sum.Left.Concat(sum.Right).Max(Math.Abs);
        output.WriteLine($"{(song.Title.Length > 0 ? song.Title : song.Place.File)}: {song.Length:0.0} s, {Loudness.Integrated(sum):0.0} LUFS, peak {Level.ToDecibels(peak):0.0} dB, "
            + $"instruments {Loudness.Integrated(instruments):0.0}, voices {Loudness.Integrated(voices):0.0} LUFS");
        WriteOnsets(song, voices, output);
        foreach (Part singer in song.Parts.Where(part => part.Sings))
        {
            foreach (Charts hardest in (Charts[])[Charts.All, Charts.NormalAndHard, Charts.HardOnly])
            {
                WriteChart(singer, hardest, output);
            }
        }
    }

    private static void WriteOnsets(Song song, Stereo voices, TextWriter output)
    {
        List<double> found = Onsets.Find(voices);
        double[] sung = song.Parts.Where(part => part.Sings).SelectMany(part => part.Notes)
            .Select(note => note.Start + Song.LeadIn).Distinct().Order().ToArray();
        double[] off = sung.Select(time => found.Select(other => other - time).DefaultIfEmpty(9).MinBy(Math.Abs)).ToArray();
        double[] hits = off.Where(error => Math.Abs(error) <= Tolerance).Order().ToArray();
        int extra = found.Count(time => !sung.Any(other => Math.Abs(other - time) <= Tolerance));
        output.WriteLine($"  onsets: {hits.Length} of {sung.Length} found within 20 ms ({100.0 * hits.Length / Math.Max(1, sung.Length):0.0} %), "
            + $"median {1000 * hits.ElementAtOrDefault(hits.Length / 2):0} ms, {extra} where none is written");
        string missed = string.Join(", ", sung.Where((_, i) => Math.Abs(off[i]) > Tolerance).Select(time => $"{time - Song.LeadIn:0.00}"));
        if (missed != "")
        {
            output.WriteLine($"    not found: {missed}");
        }
    }

    private static void WriteChart(Part singer, Charts hardest, TextWriter output)
    {
        Note[] notes = singer.Notes.Where(note => note.Charts <= hardest).OrderBy(note => note.Start).ToArray();
        if (notes.Length == 0)
        {
            return;
        }

        double[] starts = notes.Select(note => note.Start).Distinct().ToArray();
        var (most, busy) = starts.Select(start => (starts.Count(other => other >= start && other < start + 0.999), start)).MaxBy(second => second.Item1);
        var (repeat, at) = notes.GroupBy(note => note.Lane).SelectMany(lane => lane.Zip(lane.Skip(1), (one, two) => (two.Start - one.Start, one.Start)))
            .DefaultIfEmpty((9, 0)).MinBy(pair => pair.Item1);
        string name = hardest switch { Charts.All => "easy", Charts.NormalAndHard => "normal", _ => "hard" };
        string lanes = string.Join(' ', Enumerable.Range(0, Lanes.Count).Select(lane => notes.Count(note => note.Lane == lane)));
        output.WriteLine($"  {singer.Name,-8} {name,-6} {notes.Length,4} notes, {notes.Count(note => note.Held),2} held, "
            + $"at most {most} in a second ({busy:0.0} s), quickest repeat {1000 * repeat:0} ms ({at:0.0} s), lanes {lanes}");
    }
}
