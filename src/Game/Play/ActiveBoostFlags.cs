namespace Bopster;

/// <summary>
/// The boosts that are packed. They wait for a song in which they help, also while the game is closed; that song uses them up,
/// however it ends.
/// </summary>
public static partial class ActiveBoostFlags
{
    /// <summary>Lists those that no song has used yet.</summary>
    private const string WaitingKey = "packed-boosts";

    private static readonly PerRun<HashSet<BoostType>> Active = new(static () =>
        [.. Enum.GetValues<BoostType>().Where(static boost => Prefs.GetText(WaitingKey)!.Split(',').Contains($"{boost}"))]);

    private static readonly PerRun<HashSet<BoostType>> InUse = new(static () => []);

    public static bool healthActive
    {
        get => IsActive(BoostType.Health);
        set => Set(BoostType.Health, value);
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

        KeepWaiting();
    }

    /// <summary>The boost helps in the current mode.</summary>
    public static bool HelpsHere(BoostType boost) => LevelController.ins is not { } level || (level.PlayMode.HasBoosts && boost switch
    {
        BoostType.GhostTap => level.HasGhostTappingItem(),
        BoostType.LuckyStar => level.HasLuckyStarBoostItem(),
        _ => true,
    });

    /// <summary>The boost is packed, and helps in the current mode.</summary>
    public static bool IsHelping(BoostType boost) => IsActive(boost) && HelpsHere(boost);

    /// <summary>The music begins: what helps now won't be there for another song.</summary>
    public static void Use()
    {
        InUse.Value.UnionWith(Active.Value.Where(HelpsHere));
        KeepWaiting();
    }

    /// <summary>Factor of the notes' speed and of the points for a short note.</summary>
    public static float GetSpeedFactor() =>
        FactorOf(BoostType.SpeedDown, GameSettings.BOOST_SPEED_DOWN_FACTOR) * FactorOf(BoostType.SpeedUp, GameSettings.BOOST_SPEED_UP_FACTOR);

    public static float GetHealthFactor() => FactorOf(BoostType.Health, GameSettings.BOOST_HEALTH_FACTOR);

    /// <summary>One of the boosts that could help in this mode and don't act yet, by chance.</summary>
    public static BoostType? PickIdle()
    {
        BoostType[] idle = [.. new[] { BoostType.Health, BoostType.GhostTap, BoostType.LuckyStar }.Where(static b => !IsActive(b) && HelpsHere(b))];
        return idle.Length > 0 ? idle[Chance.Shared.Range(0, idle.Length)] : null;
    }

    /// <summary>The song is over that has used them.</summary>
    public static void ClearAll()
    {
        Active.Value.ExceptWith(InUse.Value);
        InUse.Value.Clear();
    }

    private static float FactorOf(BoostType boost, float factor) => IsHelping(boost) ? factor : 1;

    private static void KeepWaiting()
    {
        string waiting = string.Join(',', Active.Value.Except(InUse.Value));
        if (waiting != Prefs.GetText(WaitingKey))
        {
            Prefs.SetText(WaitingKey, waiting);
        }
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
