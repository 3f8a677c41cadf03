namespace Band.Notation;

/// <summary>
/// Chooses the lanes of a phrase so that the fingers feel the tune: the lowest notes lie at wave, the highest at star, a
/// step up goes right, a step down goes left, and a repeated pitch stays where it is.
/// </summary>
internal static class Lanes
{
    public const int Count = 4;

    // What each fault costs, against 1 for a note that lies a whole lane from where its height would put it.
    private const double RepeatMoves = 4, StepStays = 1.6, FastStepStays = 3.5, WrongWay = 6, NoTimeToLift = 9;

    /// <summary>Seconds that a finger needs to let go of a held note and press the same lane again.</summary>
    public const double Lift = 0.1;

    /// <summary>Notes closer than this should not share a lane unless they share a pitch: that finger is still up.</summary>
    private const double Fast = 0.3;

    /// <summary>A phrase with a smaller range, in semitones, doesn't reach for the outer lanes.</summary>
    private const double SmallestRange = 5;

    public static void Choose(IReadOnlyList<Note> phrase)
    {
        double low = phrase.Min(note => note.Pitch), high = phrase.Max(note => note.Pitch);
        double slack = Math.Max(0, SmallestRange - (high - low)) / 2;
        double Height(Note note) => (Count - 1) * (note.Pitch - low + slack) / (high - low + 2 * slack);

        // The cheapest way to every lane of every chord, from left to right, and then back along the best one.
        List<Note[]> chords = phrase.GroupBy(note => note.Start).Select(chord => chord.OrderBy(note => note.Pitch).ToArray()).ToList();
        var cost = new double[chords.Count, Count];
        var cameFrom = new int[chords.Count, Count];
        for (int i = 0; i < chords.Count; i++)
        {
            for (int lane = 0; lane < Count; lane++)
            {
                // The lowest note decides; lanes that the song sets are kept.
                Note note = chords[i][0];
                bool possible = (note.Lane < 0 || note.Lane == lane) && lane + chords[i].Length <= Count
                    && !chords[i].Where((higher, above) => higher.Lane >= 0 && higher.Lane < lane + above).Any();
                cost[i, lane] = possible ? Math.Abs(lane - Height(note)) : double.PositiveInfinity;
                if (i == 0)
                {
                    continue;
                }

                (double best, cameFrom[i, lane]) = Enumerable.Range(0, Count)
                    .Select(from => (cost[i - 1, from] + Move(chords[i - 1][0], from, note, lane), from)).Min();
                cost[i, lane] += best;
            }
        }

        int at = Enumerable.Range(0, Count).MinBy(lane => cost[chords.Count - 1, lane]);
        for (int i = chords.Count - 1; i >= 0; i--)
        {
            chords[i][0].Lane = at;
            for (int tone = 1; tone < chords[i].Length; tone++)
            {
                Note note = chords[i][tone];
                if (note.Lane < 0)
                {
                    note.Lane = Math.Clamp((int)Math.Round(Height(note)), chords[i][tone - 1].Lane + 1, Count - chords[i].Length + tone);
                }
            }
            at = cameFrom[i, at];
        }
    }

    private static double Move(Note before, int from, Note note, int to)
    {
        int up = Math.Sign(note.Pitch - before.Pitch), right = Math.Sign(to - from);
        if (right == 0 && before.Held && note.Start - before.End < Lift)
        {
            return NoTimeToLift;
        }

        if (up == 0)
        {
            return right == 0 ? 0 : RepeatMoves;
        }

        if (right == 0)
        {
            return note.Start - before.Start < Fast ? FastStepStays : StepStays;
        }

        return up == right ? 0 : WrongWay;
    }
}
