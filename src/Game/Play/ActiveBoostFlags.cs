namespace Bopster;

/// <summary>The boosts that act in this play. They are set before the song, outlive the change of scene, and end with the play.</summary>
public static class ActiveBoostFlags
{
    private static readonly PerRun<Flags> State = new(static () => new());

    public static bool healthActive
    {
        get => State.Value.Health;
        set => State.Value.Health = value;
    }

    public static bool speedDownActive
    {
        get => State.Value.SpeedDown;
        set => State.Value.SpeedDown = value;
    }

    public static bool speedUpActive
    {
        get => State.Value.SpeedUp;
        set => State.Value.SpeedUp = value;
    }

    public static bool ghostTapActive
    {
        get => State.Value.GhostTap;
        set => State.Value.GhostTap = value;
    }

    public static bool luckyStarActive
    {
        get => State.Value.LuckyStar;
        set => State.Value.LuckyStar = value;
    }

    /// <summary>Factor of the notes' speed and of the points for a short note.</summary>
    public static float GetSpeedFactor() =>
        (speedDownActive ? GameSettings.BOOST_SPEED_DOWN_FACTOR : 1) * (speedUpActive ? GameSettings.BOOST_SPEED_UP_FACTOR : 1);

    public static float GetHealthFactor() => healthActive ? GameSettings.BOOST_HEALTH_FACTOR : 1;

    /// <summary>One of the boosts that could help in this mode and don't act yet, by chance.</summary>
    public static BoostType? PickIdle()
    {
        var level = LevelController.ins!;
        (BoostType Boost, bool IsIdle)[] boosts =
        [
            (BoostType.Health, !healthActive),
            (BoostType.GhostTap, !ghostTapActive && level.HasGhostTappingItem()),
            (BoostType.LuckyStar, !luckyStarActive && level.HasLuckyStarBoostItem()),
        ];
        BoostType[] idle = [.. boosts.Where(b => b.IsIdle).Select(b => b.Boost)];
        return idle.Length > 0 ? idle[Chance.Shared.Range(0, idle.Length)] : null;
    }

    public static void ClearAll() => State.Value = new();

    private sealed class Flags
    {
        public bool Health;
        public bool SpeedDown;
        public bool SpeedUp;
        public bool GhostTap;
        public bool LuckyStar;
    }
}

/// <summary>What can be bought for one song.</summary>
public enum BoostType
{
    Health = 0,
    SpeedDown = 1,
    SpeedUp = 2,

    /// <summary>Presses on empty lanes cost nothing.</summary>
    GhostTap = 3,
    LuckyStar = 4,
}
