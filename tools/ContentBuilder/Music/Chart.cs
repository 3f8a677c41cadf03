using System.Text.Json;
using System.Text.RegularExpressions;
using Band.Notation;

namespace ContentBuilder.Music;

/// <summary>
/// The notes to hit, in the format that the game reads. They are the notes that are sung: the player's are Pip's, the
/// opponent's those of everybody else. Times are seconds from beat 0.
/// </summary>
internal static partial class Chart
{
    public const string Player = "pip";

    /// <summary>How long a tap sounds that is sung without the band, at most: a longer note would have to be held.</summary>
    private const double LongestTap = 0.2;

    /// <summary>One chart as JSON text. <paramref name="hardest"/> says which of the sung notes are in it.</summary>
    public static string Write(Song song, Charts hardest)
    {
        var notes = NotesOf(song, hardest);
        if (!notes.Exists(entry => IsPlayers(entry.Part)))
        {
            throw song.Place.Wrong($"there is a chart without a note for the player; his notes are those of {Player}, and ' and \" leave some out");
        }

        RefuseBusyLanes(notes);
        var rows = notes.GroupBy(entry => Milliseconds(entry.Note.Start))
            .Select(row => (Time: row.Key, Groups: row.Select(entry => Group(entry.Part, entry.Note, song.SidesSwapped)).ToArray()));
        return Write(song, notes.Count, TempoChanges(song).Concat(rows).OrderBy(row => row.Time).Select(row => row.Groups));
    }

    /// <summary>
    /// The player's line alone, for who sings it without the band. Nobody answers there, so no rest is longer than a bar, and the tune
    /// begins in the first one; and every note tells how long it sounds.
    /// </summary>
    public static string WriteTune(Song song, Charts hardest)
    {
        List<Dictionary<string, object>> notes = [];
        double leftOut = 0, end = 0;
        foreach (var note in NotesOf(song, hardest).Where(entry => IsPlayers(entry.Part)).Select(entry => entry.Note))
        {
            leftOut = notes.Count == 0 ? BarAt(song, note.Start).Start : leftOut + Math.Max(0, note.Start - end - BarAt(song, end).Length);
            double length = note.Held ? note.Length : Math.Min(note.Length, LongestTap);
            notes.Add(Group(note, !song.SidesSwapped, note.Start - leftOut, length));
            end = Math.Max(end, note.Start + length);
        }

        return Write(song, notes.Count, notes.GroupBy(note => note["start_time"]).Select(row => row.ToArray()));
    }

    private static List<(Part Part, Note Note)> NotesOf(Song song, Charts hardest) =>
    [
        .. song.Parts.Where(part => part.Sings)
            .SelectMany(part => part.Notes.Where(note => note.Charts <= hardest).Select(note => (Part: part, Note: note)))
            .OrderBy(entry => entry.Note.Start).ThenBy(entry => IsPlayers(entry.Part)).ThenBy(entry => entry.Note.Lane),
    ];

    private static string Write(Song song, int count, IEnumerable<Dictionary<string, object>[]> rows)
    {
        string? opponent = song.Parts.FirstOrDefault(part => part.Sings && !IsPlayers(part))?.Instrument;
        string chart = JsonSerializer.Serialize(new
        {
            songName = song.Title.Length > 0 ? song.Title : throw song.Place.Wrong("a song needs a name; write: title NAME"),
            singer = opponent is null ? "" : char.ToUpperInvariant(opponent[0]) + opponent[1..],
            bpm = FirstTempo(song),
            num_note = count,
            track_1 = new[] { new { speed = 1, notes = rows } },
        });
        return ShortKey.Replace(chart, @"\u0031");
    }

    /// <summary>
    /// The game spells out short keys wherever they stand in a chart, also within a text: a song called "Mama1" would become
    /// "Mamsinger". Its 1 is written as a code, which the game reads as a 1 afterwards.
    /// </summary>
    [GeneratedRegex("(?<=[a-z])1")]
    private static partial Regex ShortKey { get; }

    private static int FirstTempo(Song song) => (int)Math.Round(song.Beats[0].PerMinute);

    private static (double Start, double Length) BarAt(Song song, double time)
    {
        int at = Math.Max(0, song.Bars.Count(bar => bar.Start <= time + 0.001) - 1);
        double start = song.Bars[at].Start;
        return (start, (at + 1 < song.Bars.Count ? song.Bars[at + 1].Start : song.Length) - start);
    }

    private static bool IsPlayers(Part part) => part.Instrument == Player;

    /// <summary>No finger can press a lane that it still holds, or has let go of at this very moment.</summary>
    private static void RefuseBusyLanes(IEnumerable<(Part Part, Note Note)> notes)
    {
        foreach (var lane in notes.GroupBy(entry => (IsPlayer: IsPlayers(entry.Part), entry.Note.Lane)))
        {
            foreach (var (before, after) in lane.Zip(lane.Skip(1)))
            {
                if (after.Note.Start < (before.Note.Held ? before.Note.End + Lanes.Lift - 0.001 : before.Note.Start + 0.001))
                {
                    throw after.Part.Settings.Place.Wrong($"at {after.Note.Start:0.0} s {after.Part.Name} sings in lane {after.Note.Lane}, "
                        + $"which {before.Part.Name} still holds or has only just let go; set another one with @");
                }
            }
        }
    }

    /// <summary>
    /// A row without a lane for each beat from which on the music is faster or slower. Its tag keeps it out of the count of the notes.
    /// </summary>
    private static IEnumerable<(double Time, Dictionary<string, object>[] Groups)> TempoChanges(Song song)
    {
        int tempo = FirstTempo(song);
        foreach (Beat beat in song.Beats)
        {
            int now = (int)Math.Round(beat.PerMinute);
            if (now != tempo)
            {
                double start = Milliseconds(beat.Start);
                yield return (start, [new()
                {
                    ["note_id"] = -1,
                    ["note_tag"] = "tempo",
                    ["start_time"] = start,
                    ["bpm"] = now,
                    ["notes"] = new[] { new { note_id = -1, start_time = start } },
                }]);
                tempo = now;
            }
        }
    }

    private static Dictionary<string, object> Group(Part part, Note note, bool swapped)
    {
        var group = Group(note, IsPlayers(part) != swapped, note.Start, note.Held ? note.Length : 0);
        if (part.Tag is { Length: > 0 } tag)
        {
            // The game compares tags as they are written in the chart.
            group["note_tag"] = !ShortKey.IsMatch(tag) ? tag : throw part.Settings.Place.Wrong($"the tag '{tag}' can't have a 1 behind a small letter");
        }

        return group;
    }

    private static Dictionary<string, object> Group(Note note, bool mustHit, double start, double length)
    {
        (start, length) = (Milliseconds(start), Milliseconds(length));
        return new()
        {
            ["note_id"] = note.Lane,
            ["mustHitSection"] = mustHit,
            ["start_time"] = start,
            ["length"] = length,
            ["midi"] = (int)Math.Round(note.Pitch),
            ["notes"] = new[] { new { note_id = note.Lane, start_time = start, length, vol = note.Strength } },
        };
    }

    private static double Milliseconds(double seconds) => Math.Round(seconds, 3);
}
