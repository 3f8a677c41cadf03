namespace Bopster.Skyrail;

/// <summary>How platforms move: they come up out of the water, dip under the ball, shine after a perfect landing, and go down behind it.</summary>
public static class PlatformMoves
{
    private const string Raft = "float/raft";
    private const float SpawnSeconds = 0.25f;
    private const float HitSeconds = 0.3f;
    private const float LitSeconds = 0.4f;
    private const float Dip = -0.15f;

    public static readonly AnimatorController Controller = new()
    {
        Name = "platform",
        Parameters = [.. ((string[])["Spawn", "Hit", "Perfect"]).Select(static name => new AnimatorParameter(name, ParameterKind.Trigger))],
        States =
        [
            new("ready", Make("ready", 0, [.. Fresh, Keys(Raft, Animated.Y, (0, 0)), .. Fade((0, 1))])),
            new("Spawn", Make("spawn", SpawnSeconds, [.. Fresh, Rising, .. Fade((0, 0), (SpawnSeconds / 2, 1))])),
            new("Hit", Make("hit", HitSeconds, [Dipping])),
            new("Perfect", Make("perfect", LitSeconds, [Dipping, Lit((0, 1), (LitSeconds * 0.6f, 1), (LitSeconds, 0))])),
            new("still", Make("still", 0, [])),
        ],
        Transitions = [new(null, "Hit", "Hit"), new(null, "Perfect", "Perfect"), new(null, "Spawn", "Spawn"), new("ready", "still", null), new("Spawn", "still", null)],
    };

    /// <summary>One that was left stays for a moment, so that its light is seen.</summary>
    public static readonly Clip Sink = Make("sink", 0.4f, [Keys("float", Animated.Y, (0, 0), (0.1f, 0), (0.4f, -0.7f)), .. Fade((0, 1), (0.15f, 1), (0.4f, 0))]);

    /// <summary>For the crab below, twice in a second.</summary>
    public static readonly Clip Paddle = new()
    {
        Name = "paddle",
        Seconds = 0.5f,
        Loop = true,
        Tracks = [new("", Animated.Angle, [new(0, -6, Ease.InOutSine), new(0.25f, 6, Ease.InOutSine), new(0.5f, -6)])],
    };

    // Whatever happened to it when it was used last.
    private static ClipTrack[] Fresh => [Keys("float", Animated.Y, (0, 0)), Lit((0, 0))];

    private static ClipTrack Rising => new(Raft, Animated.Y, [new(0, -0.5f, Ease.OutBack), new(SpawnSeconds, 0)]);

    private static ClipTrack Dipping => new(Raft, Animated.Y, [new(0, 0, Ease.OutQuad), new(0.07f, Dip, Ease.InOutSine), new(HitSeconds, 0)]);

    private static ClipTrack Lit(params (float Seconds, float Value)[] keys) => Keys(Raft + "/lit", Animated.Alpha, keys);

    private static Clip Make(string name, float seconds, IReadOnlyList<ClipTrack> tracks) => new() { Name = name, Seconds = seconds, Tracks = tracks };

    private static IEnumerable<ClipTrack> Fade(params (float Seconds, float Value)[] keys) =>
        ((string[])["top", "edge", "light"]).Select(part => Keys($"{Raft}/{part}", Animated.Alpha, keys));

    private static ClipTrack Keys(string path, Animated property, params (float Seconds, float Value)[] keys) =>
        new(path, property, [.. keys.Select(static key => new ClipKey(key.Seconds, key.Value))]);
}
