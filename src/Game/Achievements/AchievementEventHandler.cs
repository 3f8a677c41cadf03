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

    // The moments of the closing scene that are still to come. The achievements know of them already, and must not count them again.
    private readonly List<(string Moment, List<IAchievement> Brought)> awaited = [];

    public override void Handle(GameActivity activity)
    {
        Log.Info($"Handle activity: {activity.Id}, type: {activity.GetType().Name}");
        switch (activity)
        {
            case EndedPlayActivity { Outcome: ActionEventActivity moment }:
                awaited.Add((moment.ActionEvent.EventId, achievementCollection.Match(moment)));
                break;
            case EndedPlayActivity { Outcome: var outcome }:
                achievementCollection.Match(outcome);
                break;
            case ActionEventActivity { ActionEvent.EventId: var name } when awaited.FindIndex(one => one.Moment == name) is >= 0 and var at:
                achievementNotificationController.Tell(awaited[at].Brought);
                awaited.RemoveAt(at);
                break;
            case ActionEventActivity:
                achievementNotificationController.Tell(achievementCollection.Match(activity));
                break;
            default:
                achievementNotificationController.Tell(achievementCollection.Untold);
                break;
        }
    }
}

/// <summary>
/// In a menu: tells what the player has collected without hearing of it, because the window was closed before the result came.
/// </summary>
public sealed class BelatedAchievements : Component
{
    public required AchievementNotificationController Notification { get; init; }

    protected override void Update()
    {
        if (SceneLoading.IsCovering || CommonPopup.ins is { container.ActiveSelf: true })
        {
            return;
        }

        var untold = AchievementCollection.Load().Untold;
        if (untold.Count > 0)
        {
            Notification.Tell(untold);
            Notification.GoAlong();
        }

        Object.Destroy();
    }
}
