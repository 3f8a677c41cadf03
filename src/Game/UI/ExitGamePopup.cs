/*
 * Polls Escape each frame to open the panel, whose buttons, wired on waking, quit the game or hide
 * the panel again.
 */
namespace Bopster;

/// <summary>Asks before the back key ends the game.</summary>
public sealed class ExitGamePopup : Component
{
    public Button btnYes = null!;
    public Button btnNo = null!;

    /// <summary>The panel; active means shown.</summary>
    public SceneObject gShow = null!;

    public Text message = null!;

    public void Show()
    {
        // Chosen at each showing, so the warning matches the state of saving at that moment.
        message.Content = Prefs.Trouble == SaveTrouble.None
            ? "The lanterns stay lit for you."
            : "Some of what you earned isn't saved yet and would be lost.";
        gShow.SetActive(true);
    }

    public void Hide() => gShow.SetActive(false);

    protected override void OnWake()
    {
        btnYes.Added.Add(Application.Quit);
        btnNo.Added.Add(Hide);
    }

    protected override void Update()
    {
        if (InputState.Shared.WasPressed(Key.Escape) && !SceneLoading.IsWaiting)
        {
            // With the panel already up, this only renews the message.
            Show();
        }
    }
}
