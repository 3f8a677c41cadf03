namespace Bopster;

/// <summary>The place of a buoy in its row.</summary>
public sealed class ChallengeNodePosition
{
    private ChallengeNodePosition(string value) => Value = value;

    public string Value { get; private set; }

    public static ChallengeNodePosition Alone() => new("alone");

    public static ChallengeNodePosition Left() => new("left");

    public static ChallengeNodePosition Right() => new("right");

    public static ChallengeNodePosition Center() => new("center");

    public override bool Equals(object? obj) => obj is ChallengeNodePosition other && other.Value == Value;

    public override int GetHashCode() => Value.GetHashCode(StringComparison.Ordinal);
}
