namespace Bopster;

/// <summary>
/// Lets the player choose the difficulty of the next play. It only holds and shows the value; its owner tells it
/// whether hard is unlocked, and what to offer when it is not.
/// </summary>
public sealed class SelectMode : Component
{
    private const int ModeCount = 3;

    /// <summary>One picture for each difficulty, in their order.</summary>
    public List<SceneObject> listDifficultMode = [];

    public SceneObject? iconLock;

    /// <summary>Runs when the player clicks hard while it is locked.</summary>
    public Action? onClickCurrentMode;

    // The player's last choice counts also while the selector lies in a panel that was never opened.
    private DifficultyMode current = LastChoice;
    private bool isUnlockHardMode;

    private static DifficultyMode LastChoice => LevelController.ins?.gameDifficultMode ?? DifficultyMode.normal;

    /// <summary>The difficulty shown; setting it refreshes the pictures.</summary>
    public DifficultyMode currentDifficultMode
    {
        get => current;
        set
        {
            current = value;
            UpdateView();
        }
    }

    public void NextMode() => Step(1);

    public void PreviousMode() => Step(-1);

    public void OnClickCurrentMode()
    {
        if (current != DifficultyMode.hard || isUnlockHardMode)
        {
            NextMode();
        }
        else
        {
            onClickCurrentMode?.Invoke();
        }
    }

    public void SetStatus(bool unlocked)
    {
        isUnlockHardMode = unlocked;
        UpdateView();
    }

    protected override void Start() => currentDifficultMode = LastChoice;

    private void Step(int by)
    {
        currentDifficultMode = (DifficultyMode)(((int)current + by + ModeCount) % ModeCount);
        AdsManager.ins?.ShowAdsAndLoading(false, null, null);
    }

    private void UpdateView()
    {
        for (int i = 0; i < listDifficultMode.Count; i++)
        {
            listDifficultMode[i].SetActive(i == (int)current);
        }

        iconLock.Live()?.SetActive(current == DifficultyMode.hard && !isUnlockHardMode);
    }
}
