namespace Bopster;

/// <summary>
/// Tells the player once when what is earned can't be saved: between songs, and when nothing else is being said.
/// </summary>
public sealed class SaveNotice : Component
{
    private bool isTold;

    protected override void Update()
    {
        if (!isTold && Prefs.Trouble != SaveTrouble.None && GameController.THIS is null && !SceneLoading.IsCovering
            && CommonPopup.ins is { container.ActiveSelf: false } popup)
        {
            isTold = true;
            popup.Show("NOT SAVED YET", Words(Prefs.Trouble), "ALL RIGHT", popup.Hide, true);
        }
    }

    private static string Words(SaveTrouble trouble) => trouble == SaveTrouble.DiskIsFull
        ? "Your disk is full: make some room before you leave, and nothing you earn is lost."
        : "The game can't write into its folder, so what you earn lasts only until you leave.";
}
