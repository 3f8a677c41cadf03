namespace Bopster;

/// <summary>Tells the player once when what is earned can't be saved: in the menus, when nothing else is going on.</summary>
public sealed class SaveNotice : Component
{
    private bool isTold;

    private static bool IsBusy =>
        GameController.THIS is not null || SceneLoading.IsCovering || GameIntroController.ins is { isPlaying: true };

    protected override void Update()
    {
        if (!isTold && Prefs.Trouble != SaveTrouble.None && !IsBusy && CommonPopup.ins is { container.ActiveSelf: false } popup)
        {
            isTold = true;
            popup.Show("NOT SAVED YET", Words(Prefs.Trouble), "ALL RIGHT", popup.Hide, true);
        }
    }

    private static string Words(SaveTrouble trouble) => trouble == SaveTrouble.DiskIsFull
        ? "Your disk is full. Make room before you leave, or what you earn is lost."
        : "The game can't write into its folder, so what you earn lasts only until you leave.";
}
