namespace Bopster;

/// <summary>
/// Tells the player once when what is earned can't be saved, or what was earned is gone: in the menus, when nothing else is going
/// on. What is no longer true goes by itself.
/// </summary>
public sealed class SaveNotice : Component
{
    private const string Title = "NOT SAVED YET";

    private bool isTold;
    private bool isBeginningTold;

    private static bool IsBusy =>
        GameController.THIS is not null || SceneLoading.IsCovering || GameIntroController.ins is { isPlaying: true };

    protected override void Update()
    {
        if (CommonPopup.ins is not { } popup)
        {
            return;
        }

        bool isOpen = popup.container.ActiveSelf;
        if (Prefs.IsNewBeginning && !isBeginningTold && !isOpen && !IsBusy)
        {
            isBeginningTold = true;
            popup.Show("A NEW BEGINNING", "Your saved game was damaged, and so was its copy. Everything starts from the pier again.", "ALL RIGHT", popup.Hide, true);
        }
        else if (Prefs.Trouble == SaveTrouble.None)
        {
            if (isOpen && popup.titleText.Content == Title)
            {
                popup.Hide();
            }
        }
        else if (!isTold && !isOpen && !IsBusy)
        {
            isTold = true;
            popup.Show(Title, Words(Prefs.Trouble), "ALL RIGHT", popup.Hide, true);
        }
    }

    private static string Words(SaveTrouble trouble) => trouble == SaveTrouble.DiskIsFull
        ? "Your disk is full. Make room before you leave, or what you earn is lost."
        : "The game can't write into its folder, so what you earn lasts only until you leave.";
}
