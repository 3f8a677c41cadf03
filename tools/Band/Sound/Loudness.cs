using System.Runtime.Intrinsics;

namespace Band.Sound;

/// <summary>Loudness as broadcasters measure it (ITU BS.1770): through an ear-like filter, with the silences left out.</summary>
internal static class Loudness
{
    /// <summary>Samples whose energy is summed up before anything else is done with it.</summary>
    public const int Block = 16;

    /// <summary>There is a reading every 0.1 seconds, counted in blocks, and each spans four times as much.</summary>
    private const int Hop = Stereo.Rate / 10 / Block, Hops = 4;

    /// <summary>The loudness of the whole, in LUFS.</summary>
    public static double Integrated(Stereo sound) => Integrated(Energies(sound));

    public static double Integrated(double[] energies)
    {
        // First whatever is next to silence goes, then whatever is 10 below the rest.
        double[] heard = Readings(energies).Where(power => ToLufs(power) > -70).ToArray();
        if (heard.Length == 0)
        {
            return -70;
        }

        double gate = ToLufs(heard.Average()) - 10;
        return ToLufs(heard.Where(power => ToLufs(power) > gate).Average());
    }

    /// <summary>The loudness of the louder third, in LUFS: a part that plays some passages softly doesn't become louder in the others.</summary>
    public static double WhenPlayedOut(Stereo sound)
    {
        double[] heard = Readings(Energies(sound)).Where(power => ToLufs(power) > -70).OrderDescending().ToArray();
        return heard.Length == 0 ? -70 : ToLufs(heard.Take(heard.Length / 3 + 1).Average());
    }

    /// <summary>The loudest 0.4 seconds, in LUFS: the measure for sounds that are over before they can be averaged.</summary>
    public static double Loudest(Stereo sound) => ToLufs(Readings(Energies(sound)).Max());

    private static double ToLufs(double power) => -0.691 + 10 * Math.Log10(power + 1e-12);

    private static double[] Readings(double[] energies)
    {
        var hops = new double[energies.Length / Hop + Hops];
        for (int i = 0; i < energies.Length; i++)
        {
            hops[i / Hop] += energies[i];
        }

        return Enumerable.Range(0, hops.Length - Hops + 1).Select(i => hops.AsSpan(i, Hops).ToArray().Sum() / (Hops * Hop * Block)).ToArray();
    }

    /// <summary>What the ear gets, block by block. Left and right go through the filters side by side, as one vector.</summary>
    public static double[] Energies(Stereo sound)
    {
        // The standard gives its two filters for 48 kHz; these are the same curves for any rate.
        double k = Math.Tan(Math.PI * 1681.974450955533 / Stereo.Rate), q = 0.7071752369554196;
        double high = Math.Pow(10, 3.999843853973347 / 20), middle = Math.Pow(high, 0.4996667741545416), a0 = 1 + k / q + k * k;
        double b0 = (high + middle * k / q + k * k) / a0, b1 = 2 * (k * k - high) / a0, b2 = (high - middle * k / q + k * k) / a0;
        double a1 = 2 * (k * k - 1) / a0, a2 = (1 - k / q + k * k) / a0;
        double low = Math.Tan(Math.PI * 38.13547087602444 / Stereo.Rate), lowQ = 0.5003270373238773, c0 = 1 + low / lowQ + low * low;
        double c1 = 2 * (low * low - 1) / c0, c2 = (1 - low / lowQ + low * low) / c0;

        var energies = new double[(sound.Length + Block - 1) / Block];
        Vector128<double> x1 = default, x2 = default, y1 = default, y2 = default, z1 = default, z2 = default, sum = default;
        for (int i = 0; i < sound.Length; i++)
        {
            Vector128<double> x = Vector128.Create(sound.Left[i], (double)sound.Right[i]);
            Vector128<double> y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
            Vector128<double> z = y - 2 * y1 + y2 - c1 * z1 - c2 * z2;
            (x2, x1, y2, y1, z2, z1) = (x1, x, y1, y, z1, z);
            sum += z * z;
            if (i % Block == Block - 1 || i == sound.Length - 1)
            {
                energies[i / Block] = Vector128.Sum(sum);
                sum = default;
            }
        }
        return energies;
    }
}
