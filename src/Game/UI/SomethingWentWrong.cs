namespace Bopster;

/// <summary>A panel with a warning, such as why a mode is still locked.</summary>
public sealed class SomethingWentWrong : Component
{
    public Text txtContent = null!;

    public void ShowWarning(string message)
    {
        txtContent.Content = message;
        Object.SetActive(true);
    }

    public void Hide() => Object.SetActive(false);
}
