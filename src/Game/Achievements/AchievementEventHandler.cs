namespace Bopster;

/// <summary>Tells the achievements what has happened in play, and the player which of them that has brought.</summary>
[HandlesActivity(typeof(FinishedSongActivity), typeof(GameOverActivity), typeof(ActionEventActivity))]
public sealed class AchievementEventHandler : ActivityHandler
{
    public AchievementNotificationController achievementNotificationController = null!;
    public AchievementCollection achievementCollection = null!;

    public override void Handle(GameActivity activity)
    {
        Log.Info($"Handle activity: {activity.Id}, type: {activity.GetType().Name}");
        achievementNotificationController.Show(achievementCollection.Match(activity));
    }
}
