namespace Engine.Audio;

/// <summary>
/// Finds the beats in a curve of news, in two passes: first the tempo, which may drift, from how the curve repeats itself; then the
/// chain of moments that are both full of news and as far apart as the tempo says.
/// </summary>
internal static class BeatTracker
{
    /// <summary>
    /// Beats a minute that are looked for: one octave. Twice or half as fast is a matter of taste, and in this range a foot taps.
    /// </summary>
    private const double Slowest = 86, Fastest = 172;

    /// <summary>Tempos that are tried, each the same small share faster than the one before.</summary>
    private const int Tempos = 120;

    /// <summary>Steps over which the tempo is measured, and after which it is measured anew: 8 seconds and half of one.</summary>
    private const int Span = 8 * Novelty.StepsPerSecond, Hop = Novelty.StepsPerSecond / 2;

    /// <summary>What a change by one tempo costs from one measurement to the next, against 1 for a perfect repetition.</summary>
    private const double ChangeCosts = 0.05;

    /// <summary>How strictly the beats keep to the tempo, against the news that they could reach by leaving it.</summary>
    private const double Strictness = 400;

    /// <summary>The tempo of a beat is taken from so many beats to either side.</summary>
    private const int TempoBeats = 8;

    public static List<Beat> Find(Novelty novelty)
    {
        float[] curve = novelty.Curve;
        if (curve.Length < Span / 2 || curve.All(value => value == 0))
        {
            return [];
        }

        double[] periods = Periods(curve);
        List<int> chain = Chain(curve, step => periods[Math.Min(step / Hop, periods.Length - 1)]);
        double[] times = [.. chain.Select(step => Novelty.TimeOf(novelty.Summit(step)))];
        return [.. times.Select((time, i) => new Beat((float)time, (float)TempoAround(times, i)))];
    }

    /// <summary>The length of a beat in steps, for every measurement.</summary>
    private static double[] Periods(float[] curve)
    {
        double[] tried = [.. Enumerable.Range(0, Tempos).Select(i => 60 * Novelty.StepsPerSecond / (Slowest * Math.Pow(Fastest / Slowest, (i + 0.5) / Tempos)))];
        int count = Math.Max(1, curve.Length / Hop);
        var fits = new double[count][];
        Parallel.For(0, count, i => fits[i] = Fits(curve, Math.Clamp((i * Hop) - (Span / 2), 0, Math.Max(0, curve.Length - Span)), tried));

        // The best way through all measurements, where changing the tempo costs something.
        var cameFrom = new int[count, Tempos];
        double[] best = fits[0];
        for (int i = 1; i < count; i++)
        {
            var next = new double[Tempos];
            for (int to = 0; to < Tempos; to++)
            {
                double most = double.NegativeInfinity;
                for (int from = 0; from < Tempos; from++)
                {
                    double value = best[from] - (ChangeCosts * Math.Abs(to - from));
                    if (value > most)
                    {
                        (most, cameFrom[i, to]) = (value, from);
                    }
                }

                next[to] = most + fits[i][to];
            }

            best = next;
        }

        var periods = new double[count];
        int at = Array.IndexOf(best, best.Max());
        for (int i = count - 1; i >= 0; i--)
        {
            periods[i] = tried[at];
            at = cameFrom[i, at];
        }

        return periods;
    }

    /// <summary>How well a stretch of the curve repeats itself after one, two, three and four beats of each tried length.</summary>
    private static double[] Fits(float[] curve, int from, double[] periods)
    {
        ReadOnlySpan<float> part = curve.AsSpan(from, Math.Min(Span, curve.Length - from));
        var alike = new double[(int)(4 * periods.Max()) + 3];
        for (int lag = 0; lag < Math.Min(alike.Length, part.Length); lag++)
        {
            double sum = 0;
            for (int i = lag; i < part.Length; i++)
            {
                sum += part[i] * part[i - lag];
            }

            alike[lag] = sum / (part.Length - lag);
        }

        double all = alike[0] + 1e-9;
        return [.. periods.Select(period => Enumerable.Range(1, 4).Sum(beats => At(beats * period)) / all)];

        double At(double lag) => alike[(int)lag] + ((lag - (int)lag) * (alike[(int)lag + 1] - alike[(int)lag]));
    }

    private static List<int> Chain(float[] curve, Func<int, double> periodAt)
    {
        var value = new double[curve.Length];
        var before = new int[curve.Length];
        for (int i = 0; i < curve.Length; i++)
        {
            double period = periodAt(i), most = 0;
            before[i] = -1;
            for (int j = Math.Max(0, i - (int)(2 * period)); j <= i - (int)(period / 2); j++)
            {
                double off = Math.Log((i - j) / period), reached = value[j] - (Strictness * off * off);
                if (reached > most)
                {
                    (most, before[i]) = (reached, j);
                }
            }

            // The root keeps one loud stroke beside the beat from pulling the whole chain over.
            value[i] = Math.Sqrt(curve[i]) + most;
        }

        int last = Enumerable.Range(0, curve.Length).Skip(curve.Length - (int)periodAt(curve.Length - 1) - 1).MaxBy(i => value[i]);
        List<int> chain = [];
        for (int i = last; i >= 0; i = before[i])
        {
            chain.Add(i);
        }

        chain.Reverse();
        return chain;
    }

    private static double TempoAround(double[] times, int beat)
    {
        int from = Math.Max(0, beat - TempoBeats), to = Math.Min(times.Length - 1, beat + TempoBeats);
        return to > from && times[to] > times[from] ? 60 * (to - from) / (times[to] - times[from]) : 0;
    }
}
