namespace Bopster;

/// <summary>What a scene needs so that the game can speak to the player in it: the message box, toasts, and the question before leaving.</summary>
public static class Notices
{
    /// <summary>On every button that gives something for a card seen to its end.</summary>
    public const string ShowCard = "WATCH A CARD";

    /// <summary>Where a player may hear of cards for the first time.</summary>
    public const string WatchCard = "Watch a card for 5 seconds";

    /// <summary>Above everything else that a scene shows.</summary>
    private const int Order = 9000;

    private const float BoxWidth = 560;
    private const float ButtonWidth = 400;
    private const float ButtonHeight = 92;
    private const float Gap = 14;

    /// <summary>Left, bottom, right, top.</summary>
    private static readonly Vector4 BoxPadding = new(60, 64, 60, 60);

    private static readonly Color Dusk = Palette.Ink with { A = 0.72f };

    /// <summary>Adds the box and the toasts to a scene, and on request the question that the back key asks.</summary>
    public static void Add(Scene scene, bool asksBeforeExit = false)
    {
        var canvas = Ui.Canvas("Notices", Order);
        AddPopup(canvas);
        if (asksBeforeExit)
        {
            AddExitPopup(canvas);
        }

        Ui.Holder(canvas, "Toasts").Add<ToastHolder>();
        scene.Add(canvas.Object);
    }

    /// <summary>For everything that a reward card would have paid for.</summary>
    public static void TellNoAds()
    {
        Log.Info("No ads avaiable now");
        ToastManager.Instance.showToast("No card came! Please try again later!");
    }

    /// <summary>For a reward card that was closed too early.</summary>
    /// <param name="what">What it would have opened.</param>
    public static void TellSkipped(string what) =>
        ToastManager.Instance.showToast($"You left the card before its end. {what} stays closed!");

    /// <summary>Nothing can be done here; the action leads away. Without a box to say so it runs at once.</summary>
    public static void TellLoadFailure(Action leave)
    {
        if (CommonPopup.ins is { } popup)
        {
            popup.Show("ERROR", "Load assets fail, please back to home and try again!", "Home", leave, closeWhenTouchOut: false);
        }
        else
        {
            leave();
        }
    }

    private static void AddPopup(SceneObject canvas)
    {
        var (container, around, box) = AddBox(canvas, "Popup");
        var title = AddTitle(box, "");
        var message = AddMessage(box, "");
        Button[] buttons =
        [
            AddButton(box, "menus/button-teal-rest").Sounding(ButtonSoundType.se_bt_ok), AddButton(box, "menus/button-lantern-rest"),
            AddButton(box, "menus/button-violet-rest"), AddButton(box, "menus/button-paper-rest"),
        ];
        canvas.Add<CommonPopup>(popup =>
        {
            popup.container = container;
            popup.titleText = title;
            popup.messageText = message;
            popup.buttonClose = around;
            (popup.button1, popup.button2, popup.button3, popup.button4) = (buttons[0], buttons[1], buttons[2], buttons[3]);
            popup.button1Text = Label(buttons[0]);
            popup.button2Text = Label(buttons[1]);
            popup.button3Text = Label(buttons[2]);
            popup.button4Text = Label(buttons[3]);
        });
    }

    private static void AddExitPopup(SceneObject canvas)
    {
        var (container, around, box) = AddBox(canvas, "Exit");
        AddTitle(box, "Leaving already?");
        var message = AddMessage(box, "");
        var no = AddButton(box, "menus/button-teal-rest", "ONE MORE SONG").Sounding(ButtonSoundType.se_bt_ok);
        no.AnswersEscape = true;
        var yes = AddButton(box, "menus/button-paper-rest", "GOOD NIGHT").Sounding(ButtonSoundType.se_bt_cancel);
        around.Bound.Add(() => container.SetActive(false));
        canvas.Add<ExitGamePopup>(popup =>
        {
            popup.btnYes = yes;
            popup.btnNo = no;
            popup.gShow = container;
            popup.message = message;
        });
    }

    /// <summary>A sheet of paper over the dimmed scene, as high as what is put on it. It is hidden at first.</summary>
    private static (SceneObject Container, Button Around, SceneObject Box) AddBox(SceneObject canvas, string name)
    {
        var container = Ui.Holder(canvas, name);
        var around = Ui.Button(container, null, name: "Around").Stretch();
        around.Get<Image>()!.Color = Dusk;
        around.Depth = 0;
        var place = Ui.Holder(container, "Place");
        Arrangement.Of(place, wide => place.Transform.LocalScale = new(wide ? 1.4f : 1));
        var box = Ui.Image(place, "menus/popup", "Box").Place(Anchor.Center, 0, 0, BoxWidth, 300);
        box.Object.Add<LayoutGroup>(column =>
        {
            column.Kind = LayoutKind.Vertical;
            column.FitsContent = true;
            column.Spacing = new(Gap);
            column.Padding = BoxPadding;
        });
        box.Object.Add<ShowAnimation>(appears =>
        {
            appears.timeAnim = 0.18f;
            appears.minZoom = 0.75f;
        });
        container.Add<MenuKeys>();
        container.SetActive(false);
        return (container, around, box);
    }

    private static Text AddTitle(SceneObject box, string text) => AddText(box, text, 42, "Title");

    private static Text AddMessage(SceneObject box, string text) => AddText(box, text, 28, "Message");

    private static Text AddText(SceneObject box, string content, float size, string name)
    {
        var text = Ui.Text(box, content, size, Palette.Ink, name);
        text.WidestLine = BoxWidth - BoxPadding.X - BoxPadding.Z;
        return text;
    }

    private static Button AddButton(SceneObject box, string sprite, string label = "") =>
        MenuParts.Click(Ui.Button(box, sprite, label, name: "Button")).Place(Anchor.Center, 0, 0, ButtonWidth, ButtonHeight);

    private static Text Label(Button button) => button.Object.GetInChildren<Text>(hidden: true)!;
}
