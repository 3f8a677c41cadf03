namespace Bopster;

/// <summary>Shows what has just been collected. A later notice takes the place of the one before.</summary>
public sealed partial class AchievementNotificationController : Component
{
    public Transform collectedAchievementContainer = null!;
    public Template collectedAchievementTemplate = null!;

    /// <summary>Makes room for so many.</summary>
    public Action<int>? makeRoom;

    public void Show(IReadOnlyList<IAchievement> collected)
    {
        Log.Info("Show achievements: " + collected.Count);
        var achievements = GeneralAchievement.Gather(collected);
        if (achievements.Count == 0)
        {
            return;
        }

        GameUtils.DestroyChildren<AchievementNotificationItemController>(collectedAchievementContainer.Object, hidden: true);
        makeRoom?.Invoke(achievements.Count);
        foreach (var achievement in achievements)
        {
            BindToUI(achievement);
        }

        Object.SetActive(true);
    }

    /// <summary>Shows them, and keeps that the player knows.</summary>
    public void Tell(List<IAchievement> collected)
    {
        Show(collected);
        collected.ForEach(static achievement => StorageRegistry.Instance.GetAchievementStore().SetTold(achievement.Id));
    }

    public void BindToUI(IAchievement achievement) =>
        collectedAchievementTemplate.Create<AchievementNotificationItemController>(collectedAchievementContainer.Object).Show(achievement);

    /// <summary>What is being read stays over the next scene, until its time is over.</summary>
    public void GoAlong()
    {
        var root = Object.GetInParent<Canvas>(hidden: true)!.Object;
        root.KeepAcrossScenes();
        root.Destroy(AchievementNotificationItemController.Seconds);
    }
}

/// <summary>One badge of the notice: it can be read for a while, and then shrinks away.</summary>
public sealed class AchievementNotificationItemController : AchievementCard
{
    public const float Seconds = ReadingSeconds + ShrinkingSeconds;
    private const float ReadingSeconds = 6;
    private const float ShrinkingSeconds = 0.5f;

    public override void Show(IAchievement achievement)
    {
        base.Show(achievement);
        Transform.ScaleTo(0, ShrinkingSeconds).After(ReadingSeconds);
    }
}
