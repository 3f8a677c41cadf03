using System.Numerics;
using System.Runtime.InteropServices;

namespace Band.Sound;

/// <summary>A line that hands back what went in some samples ago.</summary>
internal sealed class DelayLine
{
    private readonly float[] line;
    private int now;

    public DelayLine(double longest)
    {
        line = new float[Room(longest)];
    }

    /// <summary>
    /// Samples of room for a delay of so many: reading between two of them needs a few more, and a power of two lets a place be found
    /// without a division.
    /// </summary>
    public static int Room(double longest) => (int)BitOperations.RoundUpToPowerOf2((uint)Math.Ceiling(longest + 4));

    public void Write(double value) => line[now++ & (line.Length - 1)] = (float)value;

    /// <summary>What was written so many writes ago; 1 is the last one.</summary>
    public double Read(int ago) => line[(now - ago) & (line.Length - 1)];

    public double Read(double ago)
    {
        int whole = (int)ago;
        double newer = Read(whole);
        return newer + (ago - whole) * (Read(whole + 1) - newer);
    }

    // The same for many samples at once; they must be no more than the delay.

    public void Write(ReadOnlySpan<float> values)
    {
        int at = now & (line.Length - 1), first = Math.Min(values.Length, line.Length - at);
        values[..first].CopyTo(line.AsSpan(at));
        values[first..].CopyTo(line);
        now += values.Length;
    }

    public void Read(int ago, Span<float> values)
    {
        int at = (now - ago) & (line.Length - 1), first = Math.Min(values.Length, line.Length - at);
        line.AsSpan(at, first).CopyTo(values);
        line.AsSpan(0, values.Length - first).CopyTo(values[first..]);
    }
}

/// <summary>Effects on whole tracks. Chorus and spring change the track itself; echo and room add to another one.</summary>
internal static class Effects
{
    /// <summary>A second and a third copy that drift a few milliseconds around the first: one player becomes several.</summary>
    public static void Chorus(Stereo track, double amount)
    {
        DelayLine left = new(1500), right = new(1500);
        double dry = 1 - 0.3 * amount, wet = 0.7 * amount;
        for (int i = 0; i < track.Length; i++)
        {
            double time = (double)i / Stereo.Rate, one = Wave.Sine(0.63 * time), two = Wave.Sine(0.63 * time + 0.25);
            left.Write(track.Left[i]);
            right.Write(track.Right[i]);
            track.Left[i] = (float)(dry * track.Left[i] + wet * left.Read(560 + 130 * one));
            track.Right[i] = (float)(dry * track.Right[i] + wet * right.Read(620 + 130 * two));
        }
    }

    /// <summary>
    /// The loudspeakers of a laptop begin at 200 hertz. There a bass is heard by its overtones, from which the ear makes up the
    /// tone itself. What lies too deep for nearly every loudspeaker goes: it would only take the room from all others. Between the
    /// two a bass is warm, and there it becomes twice as strong.
    /// </summary>
    public static void Overtones(Stereo track)
    {
        const double Amount = 0.5, Bend = 3, Lean = 0.4, WarmHertz = 95, WarmResonance = 0.57;
        double peak = 1e-9;
        foreach (float sample in track.Left)
        {
            peak = Math.Max(peak, Math.Abs(sample));
        }

        foreach (float[] channel in track.Channels)
        {
            Filter depth = new(), warmth = new(), floor = new(), top = new();
            depth.Set(38, 0.3);
            warmth.Set(WarmHertz, WarmResonance);
            floor.Set(190, 0.3);
            top.Set(2200, 0.3);
            for (int i = 0; i < channel.Length; i++)
            {
                // Bent more on one side than on the other it gets even overtones as well as odd ones. Silence has to stay silence.
                floor.Run((Math.Tanh((Bend * channel[i] / peak) + Lean) - Math.Tanh(Lean)) * peak);
                top.Run(floor.High);
                warmth.Run(channel[i]);
                depth.Run(channel[i] + (Filter.Damping(WarmResonance) * warmth.Band));
                channel[i] = (float)(depth.High + (Amount * top.Low));
            }
        }
    }

    /// <summary>
    /// Echoes that jump from side to side and lose top and bottom at every jump, so that they never fight with the tune. They
    /// stand in the room like everything else.
    /// </summary>
    public static void Echo(float[] input, double seconds, Stereo output, float[] room)
    {
        int gap = Stereo.Samples(seconds);
        DelayLine left = new(gap), right = new(gap);
        Smoother leftTop = new(), rightTop = new(), leftFloor = new(), rightFloor = new();
        leftTop.Set(3200);
        rightTop.Set(3200);
        leftFloor.Set(250);
        rightFloor.Set(250);
        for (int i = 0; i < input.Length; i++)
        {
            float l = (float)left.Read(gap), r = (float)right.Read(gap);
            left.Write(leftFloor.High(leftTop.Low(input[i] + 0.42 * r)));
            right.Write(rightFloor.High(rightTop.Low(l)));
            output.Left[i] += l;
            output.Right[i] += r;
            room[i] += 0.1f * (l + r);
        }
    }

    /// <summary>
    /// A room: eight lines of different lengths that all feed each other, so that the echoes soon are too many to tell apart.
    /// </summary>
    public static void Room(float[] input, double seconds, Stereo output)
    {
        int[] lengths = [1433, 1601, 1867, 2053, 2251, 2399, 2617, 2797];
        int[] smearLeft = [211, 159, 562, 410], smearRight = [223, 149, 541, 433];
        const int before = 250;

        // No line is shorter than this, so whole stretches go through at once.
        const int stretch = 128;

        DelayLine[] Lines(int[] of) => of.Select(length => new DelayLine(length + stretch)).ToArray();
        DelayLine beforehand = new(before + stretch);
        DelayLine[] lines = Lines(lengths), leftSmears = Lines(smearLeft), rightSmears = Lines(smearRight);
        // After the given seconds every line has lost 60 decibels; the root of 8 makes up for eight lines feeding each.
        float[] keep = lengths.Select(length => (float)(Math.Pow(0.001, length / (seconds * Stereo.Rate)) / Math.Sqrt(8))).ToArray();
        var last = new float[8];
        // A room that answers the bass only makes mud.
        var floor = new Smoother();
        floor.Set(240);

        float[] left = new float[stretch], right = new float[stretch], old = new float[stretch];
        float[][] x = Enumerable.Range(0, 8).Select(_ => new float[stretch]).ToArray();
        for (int from = 0; from < input.Length; from += stretch)
        {
            int count = Math.Min(stretch, input.Length - from);
            for (int i = 0; i < count; i++)
            {
                old[i] = (float)floor.High(input[from + i]);
            }

            beforehand.Write(old);
            beforehand.Read(before, left);
            left.CopyTo(right, 0);
            for (int i = 0; i < 4; i++)
            {
                float amount = i < 2 ? 0.72f : 0.6f;
                Smear(leftSmears[i], smearLeft[i], amount, left, old);
                Smear(rightSmears[i], smearRight[i], amount, right, old);
            }

            for (int j = 0; j < 8; j++)
            {
                lines[j].Read(lengths[j], x[j]);
                last[j] = Dull(x[j], keep[j], last[j]);
                // Even lines are heard left and odd ones right, with changing signs.
                float loud = 1.4f * (j % 4 < 2 ? 1 : -1);
                float[] side = j % 2 == 0 ? output.Left : output.Right;
                for (int i = 0; i < count; i++)
                {
                    side[from + i] += loud * x[j][i];
                }
            }
            // Every line goes into every other with sums and differences alone (a Hadamard matrix).
            for (int half = 1; half < 8; half *= 2)
            {
                for (int j = 0; j < 8; j++)
                {
                    if ((j & half) == 0)
                    {
                        SumAndDifference(x[j], x[j + half]);
                    }
                }
            }

            for (int j = 0; j < 8; j++)
            {
                Add(x[j], j % 2 == 0 ? left : right, 1);
                lines[j].Write(x[j]);
            }
        }
    }

    /// <summary>Adds one sound to another, many samples at a time. The length must divide by <see cref="Stereo.RoundUp"/>'s step.</summary>
    public static void Add(Span<float> to, ReadOnlySpan<float> from, float gain)
    {
        Span<Vector<float>> target = MemoryMarshal.Cast<float, Vector<float>>(to);
        ReadOnlySpan<Vector<float>> source = MemoryMarshal.Cast<float, Vector<float>>(from);
        for (int i = 0; i < source.Length; i++)
        {
            target[i] += gain * source[i];
        }
    }

    /// <summary>Takes away loudness and most of what lies above 5 kHz, as air and walls do. Returns where it stopped.</summary>
    private static float Dull(Span<float> sound, float keep, float last)
    {
        const float stay = 0.48f;
        float share = keep * (1 - stay);
        for (int i = 0; i < sound.Length; i++)
        {
            sound[i] = last = MathF.FusedMultiplyAdd(stay, last, share * sound[i]);
        }

        return last;
    }

    private static void SumAndDifference(Span<float> one, Span<float> other)
    {
        Span<Vector<float>> a = MemoryMarshal.Cast<float, Vector<float>>(one), b = MemoryMarshal.Cast<float, Vector<float>>(other);
        for (int i = 0; i < a.Length; i++)
        {
            (a[i], b[i]) = (a[i] + b[i], a[i] - b[i]);
        }
    }

    /// <summary>Smears a sound in time without colouring it (an all-pass).</summary>
    private static void Smear(DelayLine line, int length, float amount, Span<float> sound, Span<float> old)
    {
        line.Read(length, old);
        Add(sound, old, -amount);
        line.Write(sound);
        Add(old, sound, amount);
        old.CopyTo(sound);
    }

    /// <summary>
    /// The spring in an old guitar amplifier. Low tones run along it faster than high ones, so each echo comes as a small chirp.
    /// It works at a quarter of the rate, because a spring passes nothing above a few kilohertz.
    /// </summary>
    public static void Spring(Stereo track, double amount)
    {
        const int slow = 4, sections = 90;
        Smoother top = new(), smooth = new();
        top.Set(3300);
        smooth.Set(4200);
        int gap = Stereo.Samples(0.047) / slow;
        var back = new DelayLine(gap);
        var before = new double[sections + 1];
        var spread = new double[sections + 1];
        double wet = 0, nextWet = 0;
        for (int i = 0; i < track.Length; i++)
        {
            double dry = 0.5 * (track.Left[i] + track.Right[i]), dulled = top.Low(dry);
            if (i % slow == 0)
            {
                double value = dulled - 0.62 * back.Read(gap);
                for (int j = 0; j < sections; j++)
                {
                    double passed = before[j] - 0.58 * spread[j] + 0.58 * value;
                    (before[j], spread[j], value) = (value, passed, passed);
                }
                back.Write(value);
                (wet, nextWet) = (nextWet, value);
            }
            double between = wet + (nextWet - wet) * (i % slow) / slow;
            float spring = (float)(amount * smooth.Low(between));
            track.Left[i] += spring;
            track.Right[i] += 0.85f * spring;
        }
    }
}
