using Band.Sound;

namespace Band.Check;

/// <summary>
/// Finds where syllables begin in a finished sound, without looking at the score, the way a listener would: at once it is much
/// louder than it just was, in some part of the spectrum.
/// </summary>
internal static class Onsets
{
    /// <summary>Samples between two looks: 2 milliseconds.</summary>
    private const int Hop = 88;

    /// <summary>
    /// Looks on either side of a moment that are compared. Shorter, and every pulse of a deep voice counts as a beginning.
    /// </summary>
    private const int Span = 12;

    /// <summary>Two onsets are never closer than this many looks.</summary>
    private const int Apart = 30;

    /// <summary>How much louder it must be after than before, all bands together, in decibels.</summary>
    private const double Threshold = 20;

    /// <summary>The seconds at which something begins.</summary>
    public static List<double> Find(Stereo sound)
    {
        double[][] bands = ((double[])[250, 700, 1800, 4500]).AsParallel().AsOrdered().Select(hertz => Energy(sound, hertz)).ToArray();
        int count = bands[0].Length;
        var news = new double[count];
        for (int i = Span; i < count - Span; i++)
        {
            foreach (double[] sum in bands)
            {
                news[i] += Math.Max(0, 10 * Math.Log10((sum[i + Span] - sum[i] + Floor) / (sum[i] - sum[i - Span] + Floor)));
            }
        }

        var found = new List<double>();
        for (int i = 0; i < count; i++)
        {
            ReadOnlySpan<double> near = news.AsSpan(Math.Max(0, i - Apart)..Math.Min(count, i + Apart));
            if (news[i] >= Threshold && news[i] >= Largest(near))
            {
                found.Add((double)i * Hop / Stereo.Rate);
            }
        }
        return found;
    }

    private static double Largest(ReadOnlySpan<double> values)
    {
        double largest = 0;
        foreach (double value in values)
        {
            largest = Math.Max(largest, value);
        }

        return largest;
    }

    /// <summary>What is softer than this counts as silence: the energy of a span at about -40 dB.</summary>
    private const double Floor = Span * 1e-4;

    /// <summary>The energy of one band from the start up to each look.</summary>
    private static double[] Energy(Stereo sound, double hertz)
    {
        var filter = new Filter();
        filter.Set(hertz, 0.2);
        var sums = new double[sound.Length / Hop + 1];
        for (int i = 0; i < (sums.Length - 1) * Hop; i++)
        {
            filter.Run(0.5 * (sound.Left[i] + sound.Right[i]));
            sums[i / Hop + 1] += filter.Band * filter.Band / Hop;
        }
        for (int i = 1; i < sums.Length; i++)
        {
            sums[i] += sums[i - 1];
        }

        return sums;
    }
}
