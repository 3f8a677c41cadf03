namespace Bopster;

/// <summary>
/// Locks the button of an extra play mode until a story week is cleared. A locked button is grey and says which week
/// that is. Worked out once, when the scene starts.
/// </summary>
public class ModeLocker(GameMode mode) : Component
{
    private static readonly Color LockedColor = new(0.5f, 0.5f, 0.5f);

    private readonly ModeCard card = PlayMode.Of(mode).Card!;

    public SceneObject? lockIcon;
    public SomethingWentWrong? modeWarning;
    public Button? button;

    private bool IsAnnounced => card.Notice is { } notice && StorageRegistry.Instance.GetAchievementStore().IsCollected(notice);

    /// <summary>The week that must be cleared; below 0 the mode is never locked.</summary>
    protected virtual int GetUnlockWeek() => LevelController.ins!.GetUnlockWeek(mode);

    /// <summary>The name of the week to clear: its singer, or its number when it has no songs.</summary>
    protected string GetUnlockWeekName()
    {
        int week = GetUnlockWeek();
        return LevelController.ins!.GetWeekSong(week) is [var first, ..] ? first.singer : "Week " + GameUtils.ToOrdinal(week);
    }

    /// <summary>Says which week to clear, and what the mode is like.</summary>
    protected virtual void OnClickLocked() => modeWarning?.ShowWarning(
        $"Clear {GetUnlockWeekName()} in STORY MODE to unlock.\n----------------\n<color=#1AA200>{card.Description}</color>");

    protected override void Start()
    {
        button ??= Get<Button>();
        bool isLocked = IsLocked();
        lockIcon?.SetActive(isLocked);
        if (!isLocked || button is null)
        {
            return;
        }

        button.Colors = button.Colors with { Normal = LockedColor };
        GameUtils.RemoveAllListeners(button);
        button.Added.Add(OnClickLocked);
        if (Get<ButtonController>() is { } feedback)
        {
            button.Added.Add(feedback.PlayClickFeedback);
        }
    }

    // What the player was told to be open stays so, whatever week opens it now.
    private bool IsLocked() => GetUnlockWeek() >= LoadoutStore.PlainStoryWeek && !IsAnnounced;
}
