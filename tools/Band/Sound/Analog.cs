using System.Runtime.Intrinsics;
using Band.Notation;

namespace Band.Sound;

/// <summary>
/// What is built from oscillators and a filter: basses, plucks, pads, leads, brass, wind. One recipe of numbers makes the
/// difference between them, and a song may overrule each number by its name.
/// </summary>
internal sealed class Analog : IInstrument
{
    private sealed record Patch
    {
        /// <summary>How loud each source is. The tone is a plain sine, which no filter touches: the floor of a bass.</summary>
        public double Saw, Pulse, Tone, Noise;

        /// <summary>The share of a period for which the pulse is up.</summary>
        public double Width = 0.5;

        /// <summary>Several slightly different oscillators for one note: how many, how many cents apart, how wide in the room.</summary>
        public double Copies = 1, Detune, Wide;

        /// <summary>The filter: where it rests in hertz, and how many octaves above that it starts, falling within so many seconds.</summary>
        public double Cut = 2000, Resonance = 0.2, Bite, BiteTime = 0.1;

        /// <summary>How many octaves the filter opens from the note's start to its end.</summary>
        public double Rise;

        /// <summary>Seconds, but hold: the level at which a long note settles.</summary>
        public double Attack = 0.003, Decay = 0.3, Hold = 0.7, Release = 0.05;

        /// <summary>Seconds a slide takes, and cents of vibrato on long notes.</summary>
        public double Glide = 0.05, Vibrato;

        /// <summary>Above 0 it is driven into a soft limit, which adds warmth and evens it out.</summary>
        public double Drive;
    }

    private static readonly Dictionary<string, Patch> Patches = new()
    {
        ["synthbass"] = new()
        {
            Saw = 0.6,
            Pulse = 0.35,
            Tone = 0.35,
            Cut = 300,
            Resonance = 0.3,
            Bite = 2.6,
            BiteTime = 0.09,
            Hold = 0.75,
            Release = 0.025,
            Drive = 1.4,
        },
        ["subbass"] = new() { Tone = 1, Saw = 0.3, Cut = 450, Bite = 1.5, BiteTime = 0.08, Hold = 0.9, Release = 0.04, Drive = 0.8 },
        ["pluck"] = new()
        {
            Saw = 0.8,
            Pulse = 0.3,
            Copies = 2,
            Detune = 9,
            Wide = 0.5,
            Cut = 900,
            Resonance = 0.25,
            Bite = 3.2,
            BiteTime = 0.07,
            Attack = 0.001,
            Decay = 0.22,
            Hold = 0,
            Release = 0.12,
        },
        ["pad"] = new()
        {
            Saw = 0.7,
            Copies = 5,
            Detune = 22,
            Wide = 0.9,
            Cut = 2100,
            Resonance = 0.05,
            Attack = 0.25,
            Decay = 1,
            Hold = 0.85,
            Release = 0.4,
        },
        ["lead"] = new()
        {
            Saw = 0.35,
            Pulse = 0.45,
            Width = 0.35,
            Copies = 2,
            Detune = 7,
            Wide = 0.3,
            Cut = 1900,
            Bite = 1.2,
            BiteTime = 0.15,
            Attack = 0.008,
            Hold = 0.8,
            Release = 0.08,
            Vibrato = 16,
        },
        ["whistle"] = new() { Tone = 1, Noise = 0.05, Cut = 4000, Attack = 0.02, Hold = 0.9, Release = 0.06, Vibrato = 25 },
        ["brass"] = new()
        {
            Saw = 0.8,
            Copies = 4,
            Detune = 13,
            Wide = 0.6,
            Cut = 1200,
            Resonance = 0.1,
            Bite = 2.1,
            BiteTime = 0.16,
            Attack = 0.012,
            Decay = 0.25,
            Hold = 0.65,
            Release = 0.07,
            Drive = 0.5,
        },
        ["horn"] = new()
        {
            Saw = 0.6,
            Pulse = 0.3,
            Tone = 0.4,
            Copies = 3,
            Detune = 9,
            Cut = 500,
            Bite = 0.8,
            BiteTime = 0.6,
            Attack = 0.06,
            Hold = 0.95,
            Release = 0.12,
            Drive = 1,
        },
        ["wind"] = new() { Noise = 1, Cut = 400, Resonance = 0.55, Rise = 4, Attack = 0.4, Hold = 1, Wide = 1 },
    };

    public static IEnumerable<string> Names => Patches.Keys;

    /// <summary>Envelopes, filters and pitches move in steps of so many samples, too short to be heard as steps.</summary>
    private const int Block = 32;

    /// <summary>How many times its release a note needs to be silent.</summary>
    private const double TailLength = 5;

    private readonly Patch patch;

    public Analog(string name, Settings settings) => patch = settings.Overrule(Patches[name] with { });

    public void Play(IReadOnlyList<Note> notes, Stereo track, int zero)
    {
        for (int i = 0; i < notes.Count; i++)
        {
            Play(notes[i], track, zero + Stereo.Samples(notes[i].Start), (uint)i);
        }
    }

    private void Play(Note note, Stereo track, int from, uint seed)
    {
        int copies = Math.Clamp((int)patch.Copies, 1, 8);
        var noise = new Noise(seed + 1);
        float[] phase = new float[8], detune = new float[8], toLeft = new float[8], toRight = new float[8];
        Array.Fill(detune, 1);
        for (int i = 0; i < copies; i++)
        {
            // From -1 to 1, so that the copies stand evenly around the true pitch and across the room.
            double side = copies == 1 ? 0 : 2.0 * i / (copies - 1) - 1;
            phase[i] = copies == 1 ? 0.5f : (float)(0.5 + 0.5 * noise.Next());
            detune[i] = (float)Math.Pow(2, side * patch.Detune / 2400);
            toLeft[i] = (float)((1 - patch.Wide * side) / Math.Sqrt(copies));
            toRight[i] = (float)((1 + patch.Wide * side) / Math.Sqrt(copies));
        }
        Vector256<float> leftShares = Vector256.Create(toLeft), rightShares = Vector256.Create(toRight);
        // A pulse is the difference of two saws, one of them late by its width.
        Saws rising = new(phase, detune, 0), falling = new(phase, detune, (float)(1 - patch.Width));
        float saw = (float)(patch.Saw + patch.Pulse), pulse = (float)patch.Pulse;

        var filter = new StereoFilter();
        bool wide = patch.Wide > 0;
        double tonePhase = 0, level = 0;
        int end = Math.Min(Stereo.Samples(note.Length + TailLength * patch.Release), track.Length - from);
        for (int at = 0; at < end; at += Block)
        {
            double time = (double)at / Stereo.Rate, nextLevel = note.Strength * Envelope(time + (double)Block / Stereo.Rate, note.Length);
            double step = Wave.Hertz(PitchAt(note, time)) / Stereo.Rate;
            rising.Set((float)step);
            falling.Set((float)step);
            double octaves = patch.Bite * Math.Exp(-time / patch.BiteTime) + patch.Rise * Math.Min(1, time / note.Length);
            // A softer stroke is duller, and a higher note has its filter higher.
            double cut = patch.Cut * Math.Pow(2, octaves + Math.Log2(note.Strength) + (note.Pitch - 60) / 36);
            filter.Set(cut, patch.Resonance);

            double rise = (nextLevel - level) / Block;
            for (int i = at; i < Math.Min(at + Block, end); i++, level += rise)
            {
                double l = 0, r = 0;
                if (saw > 0)
                {
                    Vector256<float> wave = saw * rising.Next();
                    if (pulse > 0)
                    {
                        wave -= pulse * falling.Next();
                    }

                    l = Vector256.Sum(wave * leftShares);
                    r = wide ? Vector256.Sum(wave * rightShares) : l;
                }
                if (patch.Noise > 0)
                {
                    l += patch.Noise * noise.Next();
                    r = wide ? r + patch.Noise * noise.Next() : l;
                }
                tonePhase += step;
                double middle = patch.Tone > 0 ? patch.Tone * Wave.Sine(tonePhase) : 0;

                filter.Run(l, r);
                double outLeft = filter.Low[0] + middle, outRight = filter.Low[1] + middle;
                if (patch.Drive > 0)
                {
                    outLeft = Math.Tanh(patch.Drive * outLeft) / Math.Tanh(patch.Drive);
                    outRight = wide ? Math.Tanh(patch.Drive * outRight) / Math.Tanh(patch.Drive) : outLeft;
                }
                track.Left[from + i] += (float)(level * outLeft);
                track.Right[from + i] += (float)(level * outRight);
            }
        }
    }

    /// <summary>
    /// Eight saws side by side in one vector. Each is had as the slope of a parabola: that has no jump, and so nothing that
    /// would fold back as a whistle.
    /// </summary>
    private struct Saws
    {
        private readonly Vector256<float> detune;
        private Vector256<float> phase, parabola, step, slope;

        public Saws(float[] phases, float[] detunes, float late)
        {
            detune = Vector256.Create(detunes);
            phase = Vector256.Create(phases) + Vector256.Create(late);
            phase -= Vector256.Floor(phase);
            parabola = (2 * phase - Vector256<float>.One) * (2 * phase - Vector256<float>.One);
        }

        public void Set(float steps)
        {
            step = steps * detune;
            slope = Vector256<float>.One / (4 * step);
        }

        public Vector256<float> Next()
        {
            phase += step;
            phase -= Vector256.Floor(phase);
            Vector256<float> centred = 2 * phase - Vector256<float>.One, now = centred * centred, wave = (now - parabola) * slope;
            parabola = now;
            return wave;
        }
    }

    private double Envelope(double time, double length)
    {
        double held = Math.Min(time, length);
        double level = (1 - Math.Exp(-3 * held / patch.Attack)) * (patch.Hold + (1 - patch.Hold) * Math.Exp(-held / patch.Decay));
        double since = (time - length) / patch.Release;
        return since <= 0 ? level : level * Math.Exp(-since) * Math.Max(0, 1 - since / TailLength);
    }

    private double PitchAt(Note note, double time)
    {
        double vibrato = patch.Vibrato / 100 * Math.Clamp((time - 0.2) / 0.3, 0, 1) * Wave.Sine(5.4 * time);
        return note.PitchAt(time, patch.Glide) + vibrato;
    }
}
