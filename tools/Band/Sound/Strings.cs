using Band.Notation;

namespace Band.Sound;

/// <summary>
/// Plucked strings after Karplus and Strong: the shape of a plucked string runs round and round in a line as long as one
/// period, and loses a little brightness at every turn.
/// </summary>
internal sealed class Strings : IInstrument
{
    private sealed record Kind
    {
        /// <summary>Seconds an open string rings at middle c, and seconds it takes to fall silent under the hand.</summary>
        public double Ring = 3, Release = 0.03;

        /// <summary>How hard the pick is, from 0 for a thumb to 1 for tortoiseshell, and seconds its brightness (at 2000 Hz) rings.</summary>
        public double Bright = 0.6, Shine = 0.6;

        /// <summary>Where the string is picked and where it is listened to, as shares of its length. Near the end it sounds thin.</summary>
        public double Pick = 0.13, Pickup = 0.1;

        /// <summary>Seconds between two strings of a chord.</summary>
        public double Strum = 0.011;

        /// <summary>How much a wooden box adds.</summary>
        public double Box;

        /// <summary>Above 0 an amplifier bends the tone, the more the harder it is played.</summary>
        public double Drive;

        /// <summary>Seconds a slide takes.</summary>
        public double Glide = 0.07;
    }

    /// <summary>What has fallen to this, by 60 decibels, has died: all times of ringing are meant so.</summary>
    private const double Died = 0.001;

    /// <summary>Semitones by which a string must be higher to ring half as long.</summary>
    private const double HalvesRing = 24;

    /// <summary>The tone by which the brightness of a string is measured, in hertz.</summary>
    private const double ShineHertz = 2000;

    /// <summary>The air in a wooden box answers here, and its lid an octave higher. Hertz.</summary>
    private const double BoxHertz = 235, LidHertz = 520;

    /// <summary>How completely a pickup misses a tone that stands still above it.</summary>
    private const double StillPoint = 0.8;

    /// <summary>Samples in which a hand comes down on the string, and in which its last sound is closed.</summary>
    private const double HandDown = 400, Close = 200;

    /// <summary>The pitch of a slide moves in steps of so many samples.</summary>
    private const int SlideStep = 16;

    /// <summary>The mean level of a fresh stroke.</summary>
    private const double StrokeLevel = 0.3;

    private static readonly Dictionary<string, Kind> Kinds = new()
    {
        ["surf"] = new() { Ring = 4, Bright = 0.85, Shine = 1.3, Pick = 0.1, Pickup = 0.09, Drive = 0.9 },
        ["guitar"] = new() { Ring = 3, Bright = 0.6, Shine = 0.7, Pick = 0.18, Pickup = 0.21, Drive = 0.4 },
        ["muted"] = new() { Ring = 0.2, Bright = 0.6, Shine = 0.07, Pick = 0.14, Pickup = 0.12, Strum = 0.005, Drive = 0.6 },
        ["ukulele"] = new() { Ring = 1.3, Bright = 0.45, Shine = 0.2, Pick = 0.27, Pickup = 0, Box = 0.6, Strum = 0.015 },
        ["harp"] = new() { Ring = 3, Release = 0.5, Bright = 0.4, Shine = 0.5, Pick = 0.4, Pickup = 0, Box = 0.3 },
        ["funkbass"] = new() { Ring = 3, Release = 0.02, Bright = 0.55, Shine = 0.3, Pick = 0.17, Pickup = 0.22, Drive = 0.8 },
        ["warmbass"] = new() { Ring = 3.5, Release = 0.05, Bright = 0.2, Shine = 0.12, Pick = 0.3, Pickup = 0, Drive = 0.6 },
    };

    public static IEnumerable<string> Names => Kinds.Keys;

    private readonly Kind kind;

    public Strings(string name, Settings settings) => kind = settings.Overrule(Kinds[name] with { });

    public void Play(IReadOnlyList<Note> notes, Stereo track, int zero)
    {
        for (int i = 0; i < notes.Count; i++)
        {
            Play(notes[i], track, zero + Stereo.Samples(notes[i].Start + notes[i].Tone * kind.Strum), (uint)i);
        }
    }

    private void Play(Note note, Stereo track, int from, uint seed)
    {
        double hertz = Wave.Hertz(note.Pitch), period = Stereo.Rate / hertz;
        double lowest = note.Slides.Select(slide => slide.Pitch).Append(note.Pitch).Min();
        var line = new float[DelayLine.Room(Stereo.Rate / Wave.Hertz(lowest))];
        float[] burst = Burst(period, note.Strength, seed);

        // What is left after one turn: of an open string, and of one under the hand.
        double ring = kind.Ring * Math.Pow(2, -(note.Pitch - 60) / HalvesRing), muted = Math.Min(ring, 3 * kind.Release);
        double openKeeps = Math.Pow(Died, 1 / (hertz * ring)), mutedKeeps = Math.Pow(Died, 1 / (hertz * muted));

        // The low-pass in the loop holds the tone back a little, which the line has to make up for, or the string sounds flat.
        double dull = Dullness(hertz, kind.Shine), turn = 2 * Math.PI * hertz / Stereo.Rate;
        double late = Math.Atan2(dull * Math.Sin(turn), 1 - dull * Math.Cos(turn)) / turn;

        Filter box = new(), lid = new();
        box.Set(BoxHertz, 0.6);
        lid.Set(LidHertz, 0.5);
        int released = Stereo.Samples(note.Length);
        int end = Math.Min(track.Length - from, released + Stereo.Samples(3 * kind.Release + 0.02));
        end = Math.Min(end, Stereo.Samples(ring * 1.2 + 0.05));
        double now = period, turned = 0;
        for (int i = 0; i < end; i++)
        {
            if (note.Slides.Count > 0 && i % SlideStep == 0)
            {
                now = Stereo.Rate / Wave.Hertz(note.PitchAt((double)i / Stereo.Rate, kind.Glide));
            }

            turned += (1 - dull) * (Read(line, i, now - late) - turned);
            double keeps = openKeeps + (mutedKeeps - openKeeps) * Math.Clamp((i - released) / HandDown, 0, 1);
            double value = (i < burst.Length ? burst[i] : 0) + keeps * turned;
            line[i & (line.Length - 1)] = (float)value;

            // A pickup hears the string where it sits: tones with a still point there are missing.
            double heard = kind.Pickup > 0 ? value - StillPoint * Read(line, i, Math.Max(1, kind.Pickup * now)) : value;
            if (kind.Box > 0)
            {
                box.Run(heard);
                lid.Run(heard);
                heard += kind.Box * (1.2 * box.Band + 0.6 * lid.Band);
            }
            if (kind.Drive > 0)
            {
                heard = Math.Tanh(kind.Drive * heard * (0.5 + note.Strength / 2)) / kind.Drive;
            }

            float sample = (float)(note.Strength * heard * Math.Min(1, (end - i) / Close));
            track.Left[from + i] += sample;
            track.Right[from + i] += sample;
        }
    }

    /// <summary>How strong the low-pass in the loop must be, from 0 to nearly 1, for brightness to die within the given seconds.</summary>
    private static double Dullness(double hertz, double seconds)
    {
        double gain = Math.Pow(Died, 2 / (hertz * seconds)), cosine = Math.Cos(2 * Math.PI * ShineHertz / Stereo.Rate);
        double a = 1 - gain, b = 1 - gain * cosine;
        return (b - Math.Sqrt(b * b - a * a)) / a;
    }

    /// <summary>
    /// One period of a string that was pulled aside at one point and let go: up on the short side, down on the long one. A soft
    /// pick rounds the corners.
    /// </summary>
    private float[] Burst(double period, double strength, uint seed)
    {
        // No finger plucks twice alike, but five ways are enough.
        var noise = new Noise(seed % 5 + 3);
        var round = new Smoother();
        round.Set(400 + 9000 * kind.Bright * kind.Bright * Math.Min(1.2, strength));
        int length = (int)period;
        var burst = new float[length];
        // The second time round the filter has forgotten that it began at rest.
        for (int i = 0; i < 2 * length; i++)
        {
            burst[i % length] = (float)round.Low((i % length < kind.Pick * length ? 1 - kind.Pick : -kind.Pick) + 0.12 * noise.Next());
        }

        double mean = burst.Average(), power = burst.Average(value => (value - mean) * (value - mean));
        for (int i = 0; i < length; i++)
        {
            burst[i] = (float)(StrokeLevel * (burst[i] - mean) / Math.Sqrt(power));
        }

        return burst;
    }

    /// <summary>Reads the line some samples ago, also between two samples, through a curve over four of them.</summary>
    private static double Read(float[] line, int now, double ago)
    {
        int whole = (int)ago, mask = line.Length - 1;
        double x = ago - whole;
        double a = line[(now - whole + 1) & mask], b = line[(now - whole) & mask];
        double c = line[(now - whole - 1) & mask], d = line[(now - whole - 2) & mask];
        return b + 0.5 * x * (c - a + x * (2 * a - 5 * b + 4 * c - d + x * (3 * (b - c) + d - a)));
    }
}
