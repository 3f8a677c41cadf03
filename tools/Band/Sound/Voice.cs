using Band.Notation;

namespace Band.Sound;

/// <summary>What a throat aims at from a moment on: pitch, shape of the mouth, and how loud the voice is. Times are seconds.</summary>
/// <param name="Inertia">How long the mouth takes to get most of the way.</param>
/// <param name="Breath">Air that flows without voice.</param>
/// <param name="Hiss">Noise made at the teeth, and its frequency.</param>
internal readonly record struct Gesture(double Time, double Pitch, Mouth Mouth, double Inertia, double Loud, double Breath = 0, double Hiss = 0,
    double HissHertz = 4000)
{
    /// <summary>How long the voice takes to die down, where it does.</summary>
    public double Fade { get; init; } = 0.007;

    /// <summary>The moment a syllable opens.</summary>
    public bool Opens { get; init; }

    /// <summary>It opens after a silence, and the pitch jumps up from below.</summary>
    public bool Jumps { get; init; }
}

/// <summary>
/// A singer. Here the score becomes a list of gestures; the <see cref="Throat"/> follows them with inertia, and that is what
/// makes one syllable run into the next.
/// </summary>
internal sealed class Voice : IInstrument
{
    /// <summary>Where the score leaves less than this between two notes, they are sung in one breath. Seconds.</summary>
    private const double Breathless = 0.07;

    /// <summary>Mouths close, and shut for good, within so many seconds.</summary>
    private const double Closing = 0.012, Shutting = 0.04;

    /// <summary>Seconds for which a final m or n hums on, and in which a long last note droops.</summary>
    private const double Humming = 0.07, Drooping = 0.09;

    private readonly Singer singer;

    /// <summary>The vowel stands from beginning to end, without a second one or a consonant that closes it.</summary>
    private readonly bool straight;

    public Voice(Singer named, Settings settings)
    {
        straight = settings.Number("straight", 0) > 0;
        // With another size a singer becomes a cousin: that is how a crowd is made of five voices.
        singer = (straight ? named.Straight : named) with { Throat = named.Throat / settings.Number("size", 1) };
    }

    public void Play(IReadOnlyList<Note> notes, Stereo track, int zero)
    {
        // Who sings two notes at once has a second throat, a little softer.
        foreach (var voice in notes.GroupBy(note => note.Tone))
        {
            new Throat(singer, (uint)voice.Key).Sing(Gestures(voice.OrderBy(note => note.Start).ToList()), track, zero, voice.Key == 0 ? 1 : 0.75f);
        }
    }

    private List<Gesture> Gestures(List<Note> notes)
    {
        var gestures = new List<Gesture>();
        for (int i = 0; i < notes.Count; i++)
        {
            Note note = notes[i];
            Syllable syllable = Syllable.Read(note.Syllable != "" ? note.Syllable : singer.Syllables[Math.Clamp(note.Lane, 0, 3)]);
            if (straight)
            {
                syllable = syllable with { Glide = syllable.Vowel, End = null };
            }

            Begin(gestures, note, syllable.Begin, syllable.Vowel, i == 0 ? null : notes[i - 1]);
            foreach (Slide slide in note.Slides)
            {
                gestures.Add(new Gesture(slide.Time, slide.Pitch, syllable.Vowel, 0.03, note.Strength));
            }

            End(gestures, note, syllable, i + 1 < notes.Count ? notes[i + 1].Start : double.PositiveInfinity);
        }
        return gestures.OrderBy(gesture => gesture.Time).ToList();
    }

    private static void Begin(List<Gesture> gestures, Note note, Consonant begin, Mouth vowel, Note? before)
    {
        // The mouth closes before the beat, so that it can open on it.
        double closure = Math.Min(begin.Closure, 0.3 * (note.Start - before?.Start ?? 1)), leak = note.Strength * begin.Leak;
        Mouth shape = begin.Shape ?? vowel;
        gestures.Add(new Gesture(note.Start - closure, note.Pitch, shape, Closing, leak, begin.Breath, begin.Sustained ? begin.Hiss : 0,
            begin.HissHertz));
        if (begin.Hiss > 0 && !begin.Sustained)
        {
            gestures.Add(new Gesture(note.Start - 0.007, note.Pitch, shape, Closing, leak, begin.Breath, begin.Hiss, begin.HissHertz));
        }

        gestures.Add(new Gesture(note.Start, note.Pitch, vowel, begin.Inertia, note.Strength)
        {
            Opens = true,
            Jumps = before is null || note.Start - before.End > Breathless,
        });
    }

    private void End(List<Gesture> gestures, Note note, Syllable syllable, double next)
    {
        bool runsOn = next - note.End < Breathless;
        double sung = note.Held || (runsOn && singer.Clip > 0.8) ? note.Length : Math.Max(0.07, note.Length * singer.Clip);
        double end = Math.Min(note.Start + sung, next - 0.05), pitch = note.LastPitch;
        if (syllable.Glide != syllable.Vowel)
        {
            gestures.Add(new Gesture(note.Start + 0.5 * (end - note.Start), pitch, syllable.Glide, 0.06, note.Strength));
        }

        if (syllable.End is { } stop)
        {
            // m and n hum on; p, t and k are simply shut.
            bool hums = stop.Leak > 0.1;
            gestures.Add(new Gesture(end - (hums ? Humming : 0.01), pitch, stop.Shape ?? syllable.Glide, Closing, hums ? 0.4 * note.Strength : 0));
        }
        if (!runsOn && note.Held && syllable.End is null && singer.Fall != 0)
        {
            gestures.Add(new Gesture(end - Drooping, pitch += singer.Fall, syllable.Glide, Shutting, note.Strength));
        }

        if (!runsOn || end < next - Breathless)
        {
            gestures.Add(new Gesture(end, pitch, syllable.Glide, Shutting, 0) { Fade = singer.Release });
        }
    }
}
