namespace Bopster;

/// <summary>A panel with a warning, such as why a mode is still locked.</summary>
public sealed partial class SomethingWentWrong : Component
{
    public Text txtContent = null!;

    public void ShowWarning(string message)
    {
        txtContent.Content = message;
        Object.SetActive(true);
    }
}
