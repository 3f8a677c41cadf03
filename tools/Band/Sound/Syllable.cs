using System.Text.RegularExpressions;

namespace Band.Sound;

/// <summary>The shape of a mouth: its three lowest resonances in hertz, for a grown human; a singer's own size scales them.</summary>
internal readonly record struct Mouth(double First, double Second, double Third);

/// <summary>
/// A consonant that opens a syllable. Before the note the lips or the tongue close for some seconds, with a little voice
/// leaking through; on the note they open from the consonant's own mouth shape into the vowel.
/// </summary>
/// <param name="Leak">How much voice is left while it is closed.</param>
/// <param name="Inertia">Seconds in which the mouth moves on; y and w are slow, b and d fast.</param>
/// <param name="Hiss">Noise made at the teeth, its frequency, and whether it fills the closure (s) or only bursts at its end (t).</param>
/// <param name="Breath">Breath that flows while the voice is still off, as in h or p.</param>
internal sealed record Consonant(Mouth? Shape, double Closure, double Leak, double Inertia, double Hiss = 0, double HissHertz = 0,
    bool Sustained = false, double Breath = 0);

/// <summary>A syllable such as yo, dee or bom, taken apart for the throat: consonant, one or two vowels, an end.</summary>
internal sealed partial record Syllable(Consonant Begin, Mouth Vowel, Mouth Glide, Consonant? End)
{
    private static readonly Mouth Lips = new(250, 800, 2200), Teeth = new(250, 1750, 2700), Ridge = new(280, 1900, 2500), Palate = new(250, 2050, 2350);

    private static readonly Dictionary<string, Consonant> Consonants = new()
    {
        [""] = new(null, 0.03, 0, 0.012),
        ["b"] = new(Lips, 0.045, 0.07, 0.013, 0.10, 900),
        ["d"] = new(Teeth, 0.04, 0.07, 0.013, 0.14, 3800),
        ["g"] = new(Palate, 0.045, 0.06, 0.017, 0.14, 2000),
        ["p"] = new(Lips, 0.05, 0, 0.012, 0.18, 1000, Breath: 0.5),
        ["t"] = new(Teeth, 0.045, 0, 0.012, 0.28, 4300, Breath: 0.5),
        ["k"] = new(Palate, 0.05, 0, 0.016, 0.26, 2200, Breath: 0.5),
        ["m"] = new(new(260, 1050, 2200), 0.06, 0.22, 0.01),
        ["n"] = new(new(260, 1550, 2600), 0.055, 0.22, 0.01),
        ["ny"] = new(new(270, 2100, 2900), 0.055, 0.22, 0.028),
        ["l"] = new(new(340, 1150, 2750), 0.05, 0.22, 0.014),
        ["r"] = new(new(330, 1100, 1550), 0.055, 0.2, 0.026),
        ["w"] = new(new(290, 640, 2200), 0.05, 0.12, 0.032),
        ["y"] = new(new(270, 2250, 3000), 0.05, 0.12, 0.03),
        ["h"] = new(null, 0.05, 0, 0.012, Breath: 0.8),
        ["s"] = new(Teeth, 0.07, 0, 0.012, 0.07, 6800, true),
        ["z"] = new(Teeth, 0.06, 0.1, 0.012, 0.045, 6500, true),
        ["sh"] = new(Ridge, 0.07, 0, 0.016, 0.075, 3300, true),
        ["ch"] = new(Ridge, 0.055, 0, 0.014, 0.3, 3600),
        ["j"] = new(Ridge, 0.05, 0.07, 0.015, 0.2, 3400),
        ["f"] = new(Lips, 0.06, 0, 0.012, 0.035, 5200, true),
        ["v"] = new(Lips, 0.05, 0.14, 0.013, 0.02, 5000, true),
    };

    private static readonly Mouth A = new(760, 1230, 2600), Ae = new(680, 1750, 2550), Aw = new(620, 980, 2550), E = new(520, 1880, 2600),
        I = new(300, 2300, 3050), O = new(460, 860, 2500), U = new(320, 880, 2300), Uh = new(610, 1250, 2500);

    /// <summary>A vowel may move on to a second one while it sounds.</summary>
    private static readonly Dictionary<string, (Mouth, Mouth)> Vowels = new()
    {
        ["a"] = (A, A),
        ["ah"] = (A, A),
        ["ae"] = (Ae, Ae),
        ["aw"] = (Aw, Aw),
        ["ai"] = (A, I),
        ["ay"] = (E, I),
        ["ey"] = (E, I),
        ["e"] = (E, E),
        ["eh"] = (E, E),
        ["ea"] = (E, A),
        ["eah"] = (E, A),
        ["i"] = (I, I),
        ["ee"] = (I, I),
        ["ew"] = (I, U),
        ["o"] = (O, O),
        ["oh"] = (O, U),
        ["oy"] = (O, I),
        ["ow"] = (A, U),
        ["u"] = (U, U),
        ["oo"] = (U, U),
        ["uh"] = (Uh, Uh),
    };

    public static bool IsSingable(string text) => Spelling().IsMatch(text);

    public static Syllable Read(string text)
    {
        Match match = Spelling().Match(text);
        (Mouth vowel, Mouth glide) = Vowels[match.Groups["vowel"].Value];
        string end = match.Groups["end"].Value;
        return new Syllable(Consonants[match.Groups["begin"].Value], vowel, glide, end == "" ? null : Consonants[end]);
    }

    [GeneratedRegex("^(?<begin>sh|ch|ny|[bdgptkmnlrwyhszjfv]?)(?<vowel>ah|ae|ay|ai|aw|a|eh|ee|eah|ea|ew|ey|e|i|oh|oo|ow|oy|o|uh|u)(?<end>[mnptkbdg]?)$")]
    private static partial Regex Spelling();
}
