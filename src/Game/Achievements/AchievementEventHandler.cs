namespace Bopster;

/// <summary>
/// Tells the achievements what has happened in play, and the player which of them that has brought. What the end of a song brings is
/// kept at once, and told with its result.
/// </summary>
[HandlesActivity(typeof(EndedPlayActivity), typeof(FinishedSongActivity), typeof(GameOverActivity), typeof(ActionEventActivity))]
public sealed class AchievementEventHandler : ActivityHandler
{
    public AchievementNotificationController achievementNotificationController = null!;
    public AchievementCollection achievementCollection = null!;

    public override void Handle(GameActivity activity)
    {
        Log.Info($"Handle activity: {activity.Id}, type: {activity.GetType().Name}");
        switch (activity)
        {
            case EndedPlayActivity { Outcome: var outcome }:
                achievementCollection.Untold.AddRange(achievementCollection.Match(outcome).Select(badge => (badge, MomentOf(outcome))));
                break;
            case ActionEventActivity:
                achievementNotificationController.Show([.. achievementCollection.Match(activity), .. TakeUntold(MomentOf(activity))]);
                break;
            default:
                achievementNotificationController.Show(TakeUntold(null));
                break;
        }
    }

    private static string? MomentOf(GameActivity activity) => (activity as ActionEventActivity)?.ActionEvent.EventId;

    // Those of one moment on the stage, or all of them.
    private List<IAchievement> TakeUntold(string? moment)
    {
        var untold = achievementCollection.Untold;
        List<IAchievement> taken = [.. untold.Where(one => moment is null || one.Moment == moment).Select(static one => one.Badge)];
        untold.RemoveAll(one => taken.Contains(one.Badge));
        return taken;
    }
}
