namespace Band.Sound;

/// <summary>What makes a voice somebody's own.</summary>
internal sealed record Singer
{
    /// <summary>Above 1 the throat is shorter than a grown human's and the vowels sound small.</summary>
    public required double Throat { get; init; }

    /// <summary>The share of each period in which the vocal folds are open: little is pressed and buzzing, much is soft.</summary>
    public required double Open { get; init; }

    /// <summary>Above this frequency, in hertz, the voice grows soft.</summary>
    public required double Edge { get; init; }

    /// <summary>How much the top is lifted; 5 is 5 decibels at 2000 hertz and 15 at 8000.</summary>
    public double Presence { get; init; } = 5;

    /// <summary>The sparkle on top, as a share of what the vocal folds give there.</summary>
    public double Air { get; init; } = 0.25;

    /// <summary>How much air is heard beside the tone.</summary>
    public double Breath { get; init; } = 0.04;

    /// <summary>How much one pulse differs from the next by chance.</summary>
    public double Hoarse { get; init; }

    /// <summary>How much weaker every second pulse is: that is a growl.</summary>
    public double Growl { get; init; }

    /// <summary>How much of the sound goes through the nose.</summary>
    public double Nose { get; init; }

    /// <summary>Semitones below the note at which a phrase begins, and semitones by which a long last note bends up at its end.</summary>
    public double Scoop { get; init; }
    public double Fall { get; init; }

    /// <summary>How quickly the pitch follows, in swings a second, and how well it is damped; below 1 it shoots over a little.</summary>
    public double Quick { get; init; } = 12;
    public double Damping { get; init; } = 0.8;

    public double VibratoRate { get; init; } = 5.5;
    public double VibratoCents { get; init; } = 35;

    /// <summary>A trembling of the loudness, eleven times a second.</summary>
    public double Flutter { get; init; }

    /// <summary>The share of a short note that is really sung.</summary>
    public double Clip { get; init; } = 0.9;

    /// <summary>Seconds for the voice to come and to go.</summary>
    public double Attack { get; init; } = 0.003;
    public double Release { get; init; } = 0.025;

    /// <summary>Above 0 the voice is driven into a soft limit, which makes it denser.</summary>
    public double Drive { get; init; }

    /// <summary>Where the singer stands, and how much room and echo is around the voice.</summary>
    public double Pan { get; init; }
    public double Room { get; init; } = 0.16;
    public double Echo { get; init; } = 0.08;
    public double Chorus { get; init; }

    /// <summary>Where the voice is at home: so many octaves below Pip's.</summary>
    public int OctavesDown { get; init; }

    /// <summary>The same voice without its manners: straight on the pitch, and even to the end.</summary>
    public Singer Straight => this with { Scoop = 0, Fall = 0, VibratoCents = 0, Flutter = 0 };

    /// <summary>What is sung where a song gives no words: one syllable a lane, so that the mouth changes with the pose.</summary>
    public required string[] Syllables { get; init; }
}

internal static class Singers
{
    private static readonly Dictionary<string, Singer> All = new()
    {
        // A young fox: small throat, a voice that jumps at the note and overshoots, a little sand in it.
        ["pip"] = new()
        {
            Throat = 1.32,
            Open = 0.55,
            Edge = 5200,
            Presence = 3.5,
            Breath = 0.10,
            Hoarse = 0.16,
            Scoop = 3,
            Quick = 15,
            Damping = 0.55,
            VibratoRate = 6.3,
            VibratoCents = 40,
            Pan = 0.14,
            Syllables = ["boo", "do", "ya", "dee"],
        },
        // An owl: almost a flute, and every long hoot droops at its end.
        ["juno"] = new()
        {
            Throat = 1.08,
            Open = 0.85,
            Edge = 1500,
            Presence = 5,
            Breath = 0.07,
            Attack = 0.005,
            Release = 0.045,
            Scoop = 1.2,
            Fall = -1.5,
            Quick = 9,
            Damping = 0.9,
            VibratoRate = 4.8,
            VibratoCents = 28,
            Pan = -0.14,
            Room = 0.24,
            OctavesDown = 1,
            Syllables = ["hoo", "ho", "wa", "yoo"],
        },
        // A crab as big as a crane cabin: long throat, growl, always late on the pitch, never on the beat.
        ["brine"] = new()
        {
            Throat = 0.84,
            Open = 0.45,
            Edge = 4500,
            Presence = 8,
            Hoarse = 0.10,
            Growl = 0.26,
            Drive = 1.2,
            Release = 0.05,
            Scoop = 2.5,
            Fall = -3,
            Quick = 9,
            Damping = 0.85,
            VibratoRate = 4.2,
            VibratoCents = 45,
            Pan = -0.14,
            Room = 0.12,
            OctavesDown = 2,
            Syllables = ["bom", "yo", "ba", "hey"],
        },
        // A gecko who sells while singing: through the nose, every syllable cut off clean.
        ["saffron"] = new()
        {
            Throat = 1.18,
            Open = 0.36,
            Edge = 6000,
            Presence = 2,
            Breath = 0.03,
            Hoarse = 0.03,
            Nose = 0.55,
            Drive = 0.6,
            Clip = 0.62,
            Attack = 0.002,
            Release = 0.012,
            Scoop = 0.8,
            Quick = 26,
            VibratoRate = 7,
            VibratoCents = 22,
            Pan = -0.14,
            Room = 0.1,
            Echo = 0.12,
            OctavesDown = 1,
            Syllables = ["nu", "dot", "na", "nee"],
        },
        // A moth: much air, wings that tremble, and all the time in the world.
        ["orrin"] = new()
        {
            Throat = 1,
            Open = 0.75,
            Edge = 2600,
            Breath = 0.14,
            Hoarse = 0.04,
            Flutter = 0.14,
            Clip = 1,
            Attack = 0.005,
            Release = 0.055,
            Scoop = 0.5,
            Quick = 7,
            Damping = 1,
            VibratoRate = 5.2,
            VibratoCents = 55,
            Pan = -0.14,
            Room = 0.28,
            Echo = 0.16,
            Chorus = 0.5,
            OctavesDown = 1,
            Syllables = ["loo", "lo", "la", "lee"],
        },
        // An otter who rows the ferry: warm, and husky from the wet air. She comes to her notes from above, as down a slide, and lifts the
        // last one like a question; nobody else does either.
        ["nell"] = new()
        {
            Throat = 1.16,
            Open = 0.66,
            Edge = 2600,
            Presence = 4.5,
            Breath = 0.28,
            Hoarse = 0.2,
            Growl = 0.07,
            Attack = 0.004,
            Release = 0.035,
            Scoop = -2.5,
            Fall = 2,
            Quick = 8,
            Damping = 0.85,
            VibratoRate = 5.8,
            VibratoCents = 30,
            Pan = -0.14,
            Room = 0.18,
            OctavesDown = 1,
            Syllables = ["roo", "ro", "ra", "ree"],
        },
    };

    public static IEnumerable<string> Names => All.Keys;
    public static Singer Named(string name) => All[name];
}
