namespace Band.Sound;

/// <summary>How a sound stands in a band, so that a song only says what should differ.</summary>
/// <param name="Level">Decibels against a singer, below 0 for what is softer; the mixer measures every track and brings it here.</param>
/// <param name="Side">
/// From -1 on the left to 1 on the right. Cymbals and hand percussion stand around the middle, which belongs to kick, snare, bass
/// and voices.
/// </param>
/// <param name="Room">How much of it the room answers: a snare lives from it, a bass turns to mud.</param>
/// <param name="Doubled">One player is a point, two are a wall: what plays chords has a second one beside it.</param>
internal readonly record struct Stand(double Level, double Side = 0, double Room = 0.12, double Doubled = 0)
{
    private static readonly Dictionary<string, Stand> All = new()
    {
        ["kick"] = new(-0.5, Room: 0.02),
        ["snare"] = new(-2, Room: 0.13),
        ["clap"] = new(-5, Room: 0.15),
        ["snap"] = new(-9, Side: 0.15, Room: 0.18),
        ["hat"] = new(-16, Side: 0.22, Room: 0.05),
        ["openhat"] = new(-13, Side: 0.22, Room: 0.05),
        ["ride"] = new(-16, Side: -0.3, Room: 0.08),
        ["crash"] = new(-9, Side: -0.25, Room: 0.12),
        ["shaker"] = new(-17, Side: 0.4, Room: 0.05),
        ["tambourine"] = new(-17, Side: -0.4, Room: 0.08),
        ["tom"] = new(-4, Side: -0.12, Room: 0.14),
        ["conga"] = new(-9, Side: 0.3, Room: 0.12),
        ["rim"] = new(-9, Side: -0.15, Room: 0.14),
        ["block"] = new(-11, Room: 0.12),
        ["clank"] = new(-9, Room: 0.16),
        ["drop"] = new(-10, Room: 0.15),
        ["synthbass"] = new(0.5, Room: 0),
        ["subbass"] = new(0.5, Room: 0),
        ["funkbass"] = new(0.5, Room: 0),
        ["warmbass"] = new(0.5, Room: 0),
        ["pluck"] = new(-6),
        ["pad"] = new(-9),
        ["lead"] = new(-5),
        ["whistle"] = new(-6),
        ["brass"] = new(-5),
        ["horn"] = new(-5),
        ["wind"] = new(-12),
        ["marimba"] = new(-5),
        ["kalimba"] = new(-5),
        ["glass"] = new(-7),
        ["musicbox"] = new(-6),
        ["epiano"] = new(-6, Doubled: 0.3),
        ["organ"] = new(-7, Doubled: 0.35),
        ["surf"] = new(-4, Doubled: 0.2),
        ["guitar"] = new(-6, Doubled: 0.3),
        ["muted"] = new(-8, Doubled: 0.3),
        ["ukulele"] = new(-6, Doubled: 0.25),
        ["harp"] = new(-6, Doubled: 0.2),
    };

    public static Stand Of(string sound) => All.GetValueOrDefault(sound, new Stand(0));

    public static Stand Of(Singer singer) => new(0, singer.Pan, singer.Room, singer.Chorus);
}
