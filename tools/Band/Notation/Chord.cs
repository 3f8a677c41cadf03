namespace Band.Notation;

/// <summary>A chord such as Em7 or D/E: its tones as semitones above the root, and the note the bass takes.</summary>
internal sealed class Chord
{
    private static readonly Dictionary<string, int[]> Kinds = new()
    {
        [""] = [0, 4, 7],
        ["m"] = [0, 3, 7],
        ["5"] = [0, 7],
        ["dim"] = [0, 3, 6],
        ["aug"] = [0, 4, 8],
        ["sus2"] = [0, 2, 7],
        ["sus4"] = [0, 5, 7],
        ["6"] = [0, 4, 7, 9],
        ["m6"] = [0, 3, 7, 9],
        ["7"] = [0, 4, 7, 10],
        ["m7"] = [0, 3, 7, 10],
        ["maj7"] = [0, 4, 7, 11],
        ["mmaj7"] = [0, 3, 7, 11],
        ["7sus4"] = [0, 5, 7, 10],
        ["m7b5"] = [0, 3, 6, 10],
        ["dim7"] = [0, 3, 6, 9],
        ["7#5"] = [0, 4, 8, 10],
        ["add9"] = [0, 4, 7, 14],
        ["madd9"] = [0, 3, 7, 14],
        ["9"] = [0, 4, 7, 10, 14],
        ["m9"] = [0, 3, 7, 10, 14],
        ["maj9"] = [0, 4, 7, 11, 14],
        ["7b9"] = [0, 4, 7, 10, 13],
        ["7#9"] = [0, 4, 7, 10, 15],
        ["69"] = [0, 4, 7, 9, 14],
        ["13"] = [0, 4, 10, 14, 21],
        ["m11"] = [0, 3, 7, 10, 17],
    };

    /// <summary>What a scale step means where the chord itself doesn't say: 1 to 7 in semitones.</summary>
    private static readonly int[] Scale = [0, 2, 4, 5, 7, 9, 10];

    private readonly int[] tones;
    private readonly int root;
    private readonly int bass;

    private Chord(int root, int bass, int[] tones) => (this.root, this.bass, this.tones) = (root, bass, tones);

    public static bool TryRead(string text, out Chord chord)
    {
        chord = null!;
        string[] parts = text.Split('/');
        if (parts.Length > 2 || !char.IsAsciiLetterUpper(text[0]))
        {
            return false;
        }

        if (!Notation.Pitch.TryReadClass(parts[0], out int root, out string kind) || !Kinds.TryGetValue(kind, out int[]? tones))
        {
            return false;
        }

        int bass = root;
        if (parts.Length == 2 && (!Notation.Pitch.TryReadClass(parts[1], out bass, out string rest) || rest != ""))
        {
            return false;
        }

        chord = new Chord(root, bass, tones);
        return true;
    }

    public Chord Up(int semitones) => new(root + semitones, bass + semitones, tones);

    /// <summary>
    /// The whole chord, laid into the octave above <paramref name="low"/>, so that tones which two chords share stay where
    /// they are. A root that would rub against its neighbour by a semitone, or is one of five tones, is left to the bass, and the
    /// upper one of two other such neighbours goes down an octave, as a pianist would do.
    /// </summary>
    public IEnumerable<int> Voicing(int low)
    {
        var classes = tones.Select(tone => Class(root + tone)).ToHashSet();
        if (tones.Length > 4 || classes.Contains(Class(root - 1)) || classes.Contains(Class(root + 1)))
        {
            classes.Remove(Class(root));
        }

        return classes.Select(tone => Above(tone, low)).Select(tone => tone > low && classes.Contains(Class(tone - 1)) ? tone - 12 : tone).Order();
    }

    /// <summary>One step of the chord: 1 the bass note, 3 the third, 5 the fifth, 8 the octave, 10 the third above it...</summary>
    public int Step(int step, int low)
    {
        int octave = (step - 1) / 7, inOctave = (step - 1) % 7;
        if (inOctave == 0)
        {
            return Above(bass, low) + 12 * octave;
        }

        int wanted = Scale[inOctave];
        // The chord's own third, fifth or seventh, whatever its colour; the even steps are plain scale steps.
        bool stacked = inOctave % 2 == 0;
        int own = tones.Where(tone => stacked && tone is > 0 and < 12 && Math.Abs(tone - wanted) <= 1).DefaultIfEmpty(wanted).First();
        return Above(root, low) + own + 12 * octave;
    }

    private static int Class(int pitch) => (pitch % 12 + 12) % 12;
    private static int Above(int pitch, int low) => low + Class(pitch - low);
}
