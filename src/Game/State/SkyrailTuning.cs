namespace Bopster;

/// <summary>The tuning values of the hop mode. Distances are world units, times seconds.</summary>
public static class SkyrailTuning
{
    /// <summary>From which the ball takes its speed forward, in units a second.</summary>
    public const float BASE_SPEED = 15;

    /// <summary>The farthest landing from a tile's middle for each judgement; beyond the last it is bad.</summary>
    public const float PERFECT_DISTANCE = 0.6f;
    public const float GOOD_DISTANCE = 0.8f;
    public const float COOL_DISTANCE = 1.2f;

    public const int POINTS_BAD = 1;
    public const int POINTS_COOL = 2;
    public const int POINTS_GOOD = 3;
    public const int POINTS_PERFECT = 4;

    /// <summary>A note that follows faster than this gets no platform.</summary>
    public const float MIN_NOTE_GAP = 0.15f;

    /// <summary>Only a platform with this much time around it may move.</summary>
    public const float MOVING_MIN_GAP_AFTER = 0.5f;
    public const float MOVING_MIN_GAP_BEFORE = 0.5f;

    /// <summary>Percent by which a moving platform becomes likelier with each one that could move and doesn't.</summary>
    public const int MOVING_CHANCE_STEP = 30;

    /// <summary>A platform stands where the ball will be this long after the note.</summary>
    public const float PLATFORM_TIME_OFFSET = 0.2f;

    /// <summary>Long notes are cut into tiles of this length.</summary>
    public const float LONG_NOTE_STEP = 0.2f;

    public const float DEFAULT_PLAYER_SENSITIVITY = 2.7f;

    /// <summary>How far the road may jump from lane to lane, by the player's experience.</summary>
    public static readonly IReadOnlyList<DNBChangeLaneConfig> laneChangeConfigs = [new(0, 9999999, 0.8f, 0.6f, 0.15f, 0.1f)];

    public static readonly IReadOnlyList<GameColor> themeColors =
        [FromBytes(33, 111, 106), FromBytes(93, 35, 222), FromBytes(4, 64, 255), FromBytes(179, 39, 57)];

    private static GameColor FromBytes(byte r, byte g, byte b) => new(r / 255f, g / 255f, b / 255f, 1);
}

/// <summary>
/// For players from one experience up to but not including another: the seconds between two notes from which the next
/// platform may lie so many lanes away.
/// </summary>
public sealed record DNBChangeLaneConfig(
    int exp_from, int exp_to, float time_change_4_lane, float time_change_3_lane, float time_change_2_lane, float time_change_1_lane);

/// <summary>A theme colour of the hop mode's world; channels may exceed 1.</summary>
public sealed record GameColor(float r, float g, float b, float a)
{
    /// <summary>The colour in another brightness.</summary>
    public GameColor ScaleRgb(float factor) => new(r * factor, g * factor, b * factor, a);
}
