namespace Bopster;

/// <summary>A movement as a file describes it.</summary>
internal sealed record ClipData
{
    public required float Seconds { get; init; }

    public bool Loop { get; init; }

    /// <summary>
    /// By the part that moves ("" is the animated object itself, "crane/boom" a part of a part), then by what changes:
    /// x, y, angle, scaleX, scaleY, alpha, active. Each key is [seconds, value] or [seconds, value, "outBack"].
    /// </summary>
    public IReadOnlyDictionary<string, IReadOnlyDictionary<Animated, ClipKey[]>> Tracks { get; init; } =
        new Dictionary<string, IReadOnlyDictionary<Animated, ClipKey[]>>();

    /// <summary>What happens on the way: [seconds, "hook"] or [seconds, "hook", value].</summary>
    public ClipEvent[] Events { get; init; } = [];

    public Clip ToClip(string name) => new()
    {
        Name = name,
        Seconds = Seconds,
        Loop = Loop,
        Tracks = [.. Tracks.SelectMany(part => part.Value.Select(track => new ClipTrack(part.Key, track.Key, track.Value)))],
        Events = Events,
    };
}
