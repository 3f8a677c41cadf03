namespace Engine.Motion;

/// <summary>What a track of a clip moves. Sprites and switches jump, everything else runs from key to key.</summary>
public enum Animated
{
    X,
    Y,
    Z,
    Angle,
    ScaleX,
    ScaleY,
    Alpha,
    Sprite,
    Active,
}

/// <summary>A value at a time; the ease leads to the next key.</summary>
public readonly record struct ClipKey(float Seconds, float Value, Ease Ease = Ease.Linear, string? Sprite = null);

/// <summary>The keys of one property of one object; the path leads from the animated object ("" is itself).</summary>
public sealed record ClipTrack(string Path, Animated Property, IReadOnlyList<ClipKey> Keys);

/// <summary>Calls a hook by name, with at most one argument: a whole number, a float or a text.</summary>
public sealed record ClipEvent(float Seconds, string Hook, object? Argument = null);

/// <summary>A movement that can be played on many objects. It writes only what its tracks name.</summary>
public sealed class Clip
{
    public required string Name { get; init; }

    public required float Seconds { get; init; }

    public bool Loop { get; init; }

    public IReadOnlyList<ClipTrack> Tracks { get; init; } = [];

    public IReadOnlyList<ClipEvent> Events { get; init; } = [];
}

/// <summary>A component that answers the hooks of clips which play on its object.</summary>
public interface IClipHooks
{
    /// <summary>False when the hook is unknown to this component.</summary>
    bool Call(string hook, object? argument);
}
