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

    /// <summary>What is chosen here is for one song and says nothing about any other.</summary>
    public bool isForOneSong;

    // The player's last choice counts also while the selector lies in a panel that was never opened.
    private DifficultyMode? current;
    private bool isUnlockHardMode;

    private DifficultyMode LastChoice => LevelController.ins?.ChosenDifficulty switch
    {
        null => DifficultyMode.normal,
        DifficultyMode.hard when !isUnlockHardMode => DifficultyMode.normal,
        { } chosen => chosen,
    };

    /// <summary>The difficulty shown. Whoever sets it chooses it: it holds for all selectors, and over a launch.</summary>
    public DifficultyMode currentDifficultMode
    {
        get => current ?? LastChoice;
        set
        {
            Show(value);
            if (isForOneSong)
            {
                return;
            }

            LevelController.ins?.ChosenDifficulty = value;
            foreach (var other in World.Current.Scenes.FindAll<SelectMode>().Where(other => other != this && !other.isForOneSong))
            {
                other.Show(other.LastChoice);
            }
        }
    }

    public void NextMode() => Step(1);

    public void PreviousMode() => Step(-1);

    public void Step(int by)
    {
        currentDifficultMode = (DifficultyMode)(((int)currentDifficultMode + by + ModeCount) % ModeCount);
        AdsManager.ins?.ShowAdsAndLoading(false, null, null);
    }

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
        Show(LastChoice);
    }

    protected override void Start() => UpdateView();

    private void Show(DifficultyMode mode)
    {
        current = mode;
        UpdateView();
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
