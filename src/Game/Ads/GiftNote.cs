namespace Bopster;

/// <summary>Says that a reward is the player's, over whatever the game goes on with. It lets every touch through.</summary>
internal static class GiftNote
{
    /// <summary>Above the loading overlays: many rewards lead straight into a song.</summary>
    private const int Order = 12000;

    private const float SecondsToRead = 1.3f;
    private const float SecondsToLeave = 0.25f;

    /// <summary>Only for a reward that is stored: whoever reads this may switch the machine off.</summary>
    public static void Show(string gift)
    {
        var canvas = Ui.Canvas(World.Current.Scenes.Kept, "GiftNote", Order).Object;
        var group = canvas.Group();
        var note = Ui.Holder(canvas, "Note").Place(Anchor.Center, 0, 250, 420, 116);
        Ui.Image(note, "menus/row", "Paper").Stretch().IsTouchable = false;
        Ui.Image(note, "menus/gift").Place(Anchor.Left, 10, 8, 104, 104).IsTouchable = false;
        Ui.Text(note, gift, 34, Palette.Ink).Heavy().Place(Anchor.Center, 48, 16, 280, 42).ShrinksToFit = true;
        Ui.Text(note, "It's yours!", 26, Palette.SoftInk).Place(Anchor.Center, 48, -22, 280, 34);
        note.Add<PopIn>(p => p.from = 0.5f);
        Tween.Sequence().Wait(SecondsToRead).Append(group.FadeTo(0, SecondsToLeave)).Then(canvas.Destroy).On(canvas);
    }
}
