namespace Bopster;

/// <summary>Holds the best score that was ever kept.</summary>
public sealed class SavingHandler : Singleton<SavingHandler>
{
    private const string Key = "bestScore";

    public int bestScore;

    public void LoadData() => bestScore = Prefs.GetInt(Key);

    public void SaveData() => Prefs.SetInt(Key, bestScore);

    protected override void OnWake()
    {
        base.OnWake();
        LoadData();
    }
}

/// <summary>Closes a menu and shows the game behind it.</summary>
public sealed class UIManager : Singleton<UIManager>
{
    public SceneObject? HUDPanel;
    public Animator menuAnim = null!;
    public SceneObject gameUI = null!;
    public Text? bestScoreText;

    public void CloseMenu()
    {
        menuAnim.SetTrigger("Close");
        gameUI.SetActive(true);
    }

    public void ShowHUD(bool show)
    {
    }
}

public sealed class InGameDebugAddToScreen : Component;

public sealed class ScreenShotStore2 : Component;
