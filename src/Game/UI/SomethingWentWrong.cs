namespace Bopster;

/// <summary>A panel with a warning, such as why a mode is still locked.</summary>
public sealed partial class SomethingWentWrong : Component
{
    public Text txtTitle = null!;
    public Text txtContent = null!;

    public void ShowWarning(string title, string message)
    {
        txtTitle.Content = title;
        txtContent.Content = message;
        Object.SetActive(true);
    }
}
