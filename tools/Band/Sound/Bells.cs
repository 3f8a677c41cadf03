using Band.Notation;

namespace Band.Sound;

/// <summary>
/// What is struck and rings: wooden and metal bars, bells, music boxes, electric pianos, and an organ, which rings as long as
/// the key is down. Each is a handful of sines with their own loudness and decay.
/// </summary>
internal sealed class Bells : IInstrument
{
    /// <summary>A sine at a multiple of the pitch; its ring is the time to fall to a third, in seconds at middle c.</summary>
    private readonly record struct Partial(double Ratio, double Loud, double Ring);

    /// <param name="Release">Seconds in which the sound falls to a third when the note ends; a bar nobody touches rings on.</param>
    /// <param name="Knock">How loud the mallet itself is.</param>
    /// <param name="Wide">How far the notes lie apart between left and right.</param>
    private sealed record Kind(double Release, double Knock, double Wide, Partial[] Partials);

    private const double Forever = 1000;

    /// <summary>Semitones by which a bar must be higher to ring half as long.</summary>
    private const double HalvesRing = 22;

    /// <summary>Nobody hears a partial above this frequency.</summary>
    private const double Highest = 16000;

    /// <summary>Swings a second of the loudness, from side to side.</summary>
    private const double TremoloRate = 5.2;

    private static readonly Dictionary<string, Kind> Kinds = new()
    {
        ["marimba"] = new(5, 0.35, 0.2, [new(1, 1, 0.28), new(3.98, 0.28, 0.07), new(9.4, 0.12, 0.025)]),
        ["kalimba"] = new(5, 0.25, 0.3, [new(1, 1, 0.42), new(2.01, 0.1, 0.3), new(5.9, 0.16, 0.06), new(11.3, 0.06, 0.03)]),
        ["glass"] = new(5, 0.05, 0.5, [new(1, 1, 0.9), new(2.76, 0.35, 0.45), new(5.4, 0.2, 0.2), new(8.9, 0.1, 0.1)]),
        ["musicbox"] = new(5, 0.15, 0.4,
            [new(1, 1, 0.7), new(2.003, 0.22, 0.5), new(4.1, 0.2, 0.25), new(6.27, 0.16, 0.12), new(10.7, 0.06, 0.05)]),
        ["epiano"] = new(0.07, 0.1, 0.5,
            [new(1, 1, 1.1), new(2, 0.32, 0.5), new(3, 0.16, 0.28), new(4, 0.12, 0.2), new(7, 0.2, 0.12), new(14.2, 0.12, 0.06)]),
        ["organ"] = new(0.02, 0.12, 0.4,
            [new(0.5, 0.5, Forever), new(1, 1, Forever), new(1.5, 0.35, Forever), new(2, 0.6, Forever), new(3, 0.25, Forever),
                new(4, 0.25, Forever), new(8, 0.08, Forever)]),
    };

    public static IEnumerable<string> Names => Kinds.Keys;

    private readonly Kind kind;
    private readonly double bright, length, tremolo;

    public Bells(string name, Settings settings)
    {
        kind = Kinds[name];
        bright = settings.Number("bright", 1);
        length = settings.Number("length", 1);
        tremolo = settings.Number("tremolo", name is "epiano" ? 0.25 : name is "organ" ? 0.2 : 0);
    }

    public void Play(IReadOnlyList<Note> notes, Stereo track, int zero)
    {
        var noise = new Noise(7);
        foreach (Note note in notes)
        {
            Play(note, track, zero + Stereo.Samples(note.Start), ref noise);
        }
    }

    private void Play(Note note, Stereo track, int from, ref Noise noise)
    {
        double hertz = Wave.Hertz(note.Pitch);
        // High bars are small and die sooner.
        double shrink = length * Math.Pow(2, -(note.Pitch - 60) / HalvesRing);
        double longest = kind.Partials.Max(partial => partial.Ring) * shrink;
        int release = Stereo.Samples(note.Length);
        int end = Math.Min(track.Length - from, Stereo.Samples(Math.Min(6 * longest, note.Length + 6 * kind.Release)));

        var sound = new float[end];
        foreach (Partial partial in kind.Partials)
        {
            if (partial.Ratio * hertz > Highest)
            {
                continue;
            }

            double loud = partial.Loud * (partial.Ratio > 1 ? bright * note.Strength : 1);
            Ring(sound, partial.Ratio * hertz, loud, partial.Ring * shrink);
        }

        double fade = Math.Exp(-1 / (kind.Release * Stereo.Rate)), level = note.Strength, knock = kind.Knock;
        // Notes lie in the room as they do on the instrument: low ones left, high ones right.
        double side = Math.Clamp((note.Pitch - 66) / 30, -1, 1) * kind.Wide;
        var felt = new Smoother();
        felt.Set(2500);
        for (int i = 0; i < end; i++)
        {
            double attack = Math.Min(1, (i + 1) / 40.0), value = sound[i] + knock * felt.Low(noise.Next());
            knock *= 0.995;
            double sway = tremolo > 0 ? tremolo * Wave.Sine(TremoloRate * (from + i) / Stereo.Rate) : 0;
            track.Left[from + i] += (float)(attack * level * value * (1 - side + sway));
            track.Right[from + i] += (float)(attack * level * value * (1 + side - sway));
            if (i > release)
            {
                level *= fade;
            }
        }
    }

    /// <summary>Adds a dying sine. It turns a pointer by the same small angle each sample, which costs four products and no sine.</summary>
    private static void Ring(float[] sound, double hertz, double loud, double ring)
    {
        double turn = 2 * Math.PI * hertz / Stereo.Rate, shrink = Math.Exp(-1 / (ring * Stereo.Rate));
        double stepX = shrink * Math.Cos(turn), stepY = shrink * Math.Sin(turn), x = loud, y = 0;
        for (int i = 0; i < sound.Length; i++)
        {
            sound[i] += (float)y;
            (x, y) = (x * stepX - y * stepY, x * stepY + y * stepX);
        }
    }
}
