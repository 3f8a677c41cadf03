/*
 * Copies the texts and sprites of one achievement into its controls; the cards derived from it
 * call this Show first and then add their own part.
 */
namespace Bopster;

/// <summary>Shows one achievement: its badge, whom it is about, and what it asks for.</summary>
public abstract class AchievementCard : Component
{
    public Text txtTitle = null!;
    public Image icon = null!;
    public Image secondaryIcon = null!;
    public Text txtContent = null!;

    public IAchievement achievement = null!;

    public virtual void Show(IAchievement achievement)
    {
        this.achievement = achievement;
        txtTitle.Content = achievement.Title;
        txtContent.Content = achievement.Content;
        icon.Sprite = achievement.Icon;
        // The getter in BaseAchievement throws while the flag is false, so the flag is tested
        // first.
        secondaryIcon.Sprite = achievement.UseAvatarAchievementFilter ? achievement.SecondaryIcon : null;
        secondaryIcon.Object.SetActive(secondaryIcon.Sprite is not null);
    }
}
