namespace Bopster;

/// <summary>The wall of badges in the hub.</summary>
public sealed class AchievementCenterController : Component
{
    public AchievementListController achievementListController = null!;

    public void ShowAchievementList()
    {
        achievementListController.Show();
        Object.SetActive(true);
        achievementListController.ShineNews();
    }
}

/// <summary>Lists what has been collected, and then what there is still to earn, each time as it is now.</summary>
public sealed class AchievementListController : Component
{
    public Template achievementItemTemplate = null!;
    public Transform achievementContainer = null!;
    public AchievementCollection achievementCollection = null!;

    public void Show()
    {
        GameUtils.DestroyChildren<AchievementItemController>(achievementContainer.Object, hidden: true);
        int collected = 0;
        foreach (var achievement in achievementCollection.AllAchievements.Where(static achievement => achievement.Show))
        {
            var row = BindToUI(achievement);
            if (achievement.Collected)
            {
                row.Object.SiblingIndex = collected++;
            }
        }
    }

    /// <summary>What has come since the wall was last looked at shines once.</summary>
    public void ShineNews()
    {
        var news = achievementCollection.News;
        achievementContainer.Object.GetAllInChildren<AchievementItemController>().FindAll(row => news.Contains(row.achievement.Id)).ForEach(static row => row.Shine());
        news.Clear();
    }

    public AchievementItemController BindToUI(IAchievement achievement)
    {
        var row = achievementItemTemplate.Create<AchievementItemController>(achievementContainer.Object);
        row.Show(achievement);
        return row;
    }
}
