namespace Bopster;

/// <summary>How far something has come that is counted. A total of 0 means that there is nothing to count.</summary>
public sealed class AchievementProgress(int current, int total)
{
    public int Total { get; } = total;

    public int Current { get; } = current;

    public static AchievementProgress CreateEmpty() => new(0, 0);
}
