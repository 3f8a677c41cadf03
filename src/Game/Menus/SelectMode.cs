namespace Bopster;

/// <summary>
/// Lets the player choose the difficulty of the next play. It begins with the last choice, or the next lower one where that is
/// locked; its owner tells it whether hard is unlocked, and what to offer when it is not.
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
    private DifficultyMode? current;
    private bool isUnlockHardMode;

    private DifficultyMode LastChoice => LevelController.ins?.ChosenDifficulty switch
    {
        null => DifficultyMode.normal,
        DifficultyMode.hard when !isUnlockHardMode => DifficultyMode.normal,
        { } chosen => chosen,
    };

    /// <summary>The difficulty shown; setting it refreshes the pictures.</summary>
    public DifficultyMode currentDifficultMode
    {
        get => current ?? LastChoice;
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
        if (currentDifficultMode != DifficultyMode.hard || isUnlockHardMode)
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
        currentDifficultMode = LastChoice;
    }

    protected override void Start() => UpdateView();

    private void Step(int by)
    {
        currentDifficultMode = (DifficultyMode)(((int)currentDifficultMode + by + ModeCount) % ModeCount);
        LevelController.ins?.ChosenDifficulty = currentDifficultMode;

        // What is chosen in one row of a list holds for all of them.
        foreach (var other in World.Current.Scenes.FindAll<SelectMode>().Where(other => other != this))
        {
            other.currentDifficultMode = other.LastChoice;
        }

        AdsManager.ins?.ShowAdsAndLoading(false, null, null);
    }

    private void UpdateView()
    {
        for (int i = 0; i < listDifficultMode.Count; i++)
        {
            listDifficultMode[i].SetActive(i == (int)currentDifficultMode);
        }

        iconLock.Live()?.SetActive(currentDifficultMode == DifficultyMode.hard && !isUnlockHardMode);
    }
}
