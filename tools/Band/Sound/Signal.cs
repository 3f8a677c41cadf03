namespace Band.Sound;

/// <summary>Two channels of samples, full scale at 1.</summary>
internal sealed class Stereo(int length)
{
    public const int Rate = 44100;

    public float[] Left { get; } = new float[length];
    public float[] Right { get; } = new float[length];
    public int Length => Left.Length;

    /// <summary>For what is done to both sides alike.</summary>
    public float[][] Channels => [Left, Right];

    public static int Samples(double seconds) => (int)Math.Round(seconds * Rate);

    /// <summary>A length that vectors of any machine divide.</summary>
    public static int RoundUp(int length) => (length + 63) / 64 * 64;

    public void Clear()
    {
        Array.Clear(Left);
        Array.Clear(Right);
    }

    public void Scale(float gain)
    {
        for (int i = 0; i < Length; i++)
        {
            Left[i] *= gain;
            Right[i] *= gain;
        }
    }

    /// <summary>What is heard from a sample on, down to a level in decibels, with both ends softly closed.</summary>
    public Stereo Cut(int from, double silence)
    {
        float least = (float)Level.FromDecibels(silence);
        bool Heard(float sample) => Math.Abs(sample) > least;
        int end = 1 + Math.Max(Array.FindLastIndex(Left, Heard), Array.FindLastIndex(Right, Heard));
        var cut = new Stereo(end - from);
        for (int i = 0; i < cut.Length; i++)
        {
            float gain = Math.Min(1, Math.Min((i + 1) / 40f, (cut.Length - i) / 300f));
            (cut.Left[i], cut.Right[i]) = (gain * Left[from + i], gain * Right[from + i]);
        }
        return cut;
    }

    /// <summary>
    /// Rolls the sound up to the given length: what comes after the end is heard at the beginning, and what comes before beat 0
    /// at the end. Some silence follows up to a length that vectors divide.
    /// </summary>
    public Stereo Wrap(int zero, int length)
    {
        var round = new Stereo(RoundUp(length));
        for (int i = 0; i < Length; i++)
        {
            int at = (i - zero + length) % length;
            round.Left[at] += Left[i];
            round.Right[at] += Right[i];
        }

        return round;
    }

    public Stereo First(int length)
    {
        var first = new Stereo(length);
        first.Add(this, 0, 1, 1);
        return first;
    }

    /// <summary>Adds another sound from a sample on; what would stand outside is left off.</summary>
    public void Add(Stereo other, int from, float left, float right)
    {
        int first = Math.Max(0, -from), end = Math.Min(other.Length, Length - from);
        for (int i = first; i < end; i++)
        {
            Left[from + i] += other.Left[i] * left;
            Right[from + i] += other.Right[i] * right;
        }
    }
}

internal static class Level
{
    public static double FromDecibels(double decibels) => Math.Pow(10, decibels / 20);
    public static double ToDecibels(double level) => 20 * Math.Log10(Math.Max(level, 1e-9));
}

/// <summary>White noise between -1 and 1. The same seed gives the same noise, so a song renders the same every time.</summary>
internal struct Noise(uint seed)
{
    private uint state = seed * 2654435761u | 1;

    public double Next()
    {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return (int)state / 2147483648.0;
    }
}

/// <summary>Oscillators. A phase counts turns: 0 to 1 is one period.</summary>
internal static class Wave
{
    private const int Steps = 2048;
    private static readonly float[] SineTable = Enumerable.Range(0, Steps + 1).Select(i => (float)Math.Sin(2 * Math.PI * i / Steps)).ToArray();

    public static double Hertz(double pitch) => 440 * Math.Pow(2, (pitch - 69) / 12);

    /// <summary>A sine from a table, several times faster than the exact one and true to a millionth.</summary>
    public static double Sine(double phase)
    {
        double at = (phase - Math.Floor(phase)) * Steps;
        int i = (int)at;
        return SineTable[i] + (at - i) * (SineTable[i + 1] - SineTable[i]);
    }

    /// <summary>A jump from 1 down to -1, rounded off over two samples, so that it doesn't fold back as a whistle.</summary>
    public static double Smooth(double phase, double step)
    {
        if (phase < step)
        {
            double x = phase / step;
            return x + x - x * x - 1;
        }
        if (phase > 1 - step)
        {
            double x = (phase - 1) / step;
            return x * x + x + x + 1;
        }
        return 0;
    }
}
