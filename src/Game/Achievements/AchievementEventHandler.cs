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
            case EndedPlayActivity ended:
                achievementCollection.Untold.AddRange(achievementCollection.Match(ended.Outcome));
                break;
            case ActionEventActivity:
                achievementNotificationController.Show(achievementCollection.Match(activity));
                break;
            default:
                achievementNotificationController.Show(achievementCollection.Untold);
                achievementCollection.Untold.Clear();
                break;
        }
    }
}
