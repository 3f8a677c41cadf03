/*
 * Adds small members to four classes: a way to hide the achievement notice, read access to two
 * filter fields, and ready-made difficulty filters, each built anew on every read, so callers
 * never share one.
 */
namespace Bopster;

// What the game's design names in this room and nothing needs.

public sealed partial class AchievementNotificationController
{
    public void Hide() => Object.SetActive(false);
}

public sealed partial class SongFilter
{
    public bool TargetSpecificSong => targetSpecificSong;
}

public sealed partial class DifficultyModeFilter
{
    public static DifficultyModeFilter Easy => new() { difficultMode = DifficultyMode.easy };

    public static DifficultyModeFilter Normal => new() { difficultMode = DifficultyMode.normal };

    public static DifficultyModeFilter Hard => new() { difficultMode = DifficultyMode.hard };
}

public sealed partial class WeekFilter
{
    public bool UseWeekId => useWeekId;
}
