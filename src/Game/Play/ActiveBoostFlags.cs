namespace Bopster;

/// <summary>The boosts that act in this play. They are set before the song, outlive the change of scene, and end with the play.</summary>
public static class ActiveBoostFlags
{
    private static readonly PerRun<HashSet<BoostType>> Active = new(static () => []);

    public static bool healthActive
    {
        get => IsActive(BoostType.Health);
        set => Set(BoostType.Health, value);
    }

    public static bool speedDownActive
    {
        get => IsActive(BoostType.SpeedDown);
        set => Set(BoostType.SpeedDown, value);
    }

    public static bool speedUpActive
    {
        get => IsActive(BoostType.SpeedUp);
        set => Set(BoostType.SpeedUp, value);
    }

    public static bool ghostTapActive
    {
        get => IsActive(BoostType.GhostTap);
        set => Set(BoostType.GhostTap, value);
    }

    public static bool luckyStarActive
    {
        get => IsActive(BoostType.LuckyStar);
        set => Set(BoostType.LuckyStar, value);
    }

    public static bool IsAnyActive => Active.Value.Count > 0;

    public static bool IsActive(BoostType boost) => Active.Value.Contains(boost);

    public static void Set(BoostType boost, bool isActive)
    {
        if (isActive)
        {
            Active.Value.Add(boost);
        }
        else
        {
            Active.Value.Remove(boost);
        }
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

    public static void ClearAll() => Active.Value.Clear();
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
