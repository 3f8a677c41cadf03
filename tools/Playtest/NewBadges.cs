using Bopster;

namespace Playtest;

/// <summary>The achievements that a run collects; made at its start.</summary>
internal sealed class NewBadges
{
    private readonly IReadOnlyList<string> before = Collected();

    public IReadOnlyList<string> Titles => [.. Collected().Except(before)];

    private static List<string> Collected() =>
        [.. AchievementCollection.Load().AllAchievements.Where(static achievement => achievement.Collected).Select(static achievement => achievement.Title)];
}
