namespace Bopster;

/// <summary>Pieces that the menu screens share, so that they look and feel of one hand.</summary>
internal static class MenuParts
{
    /// <summary>Scenes of the menus draw their controls here; previews lie above.</summary>
    public const int CanvasOrder = 100;

    /// <summary>Above all of a menu, below toasts and questions.</summary>
    private const int NoteOrder = 200;

    /// <summary>Seconds under the loading overlay: just enough for it to appear and be seen.</summary>
    public const float LoadingSeconds = 0.3f;

    /// <summary>Enough for a picture of 21:9.</summary>
    private const int WallCopies = 5;
    private const int RopeCopies = 35;

    /// <summary>The wall of planks behind a menu, as wide as the window. What it covers can't be pressed.</summary>
    /// <param name="isLit">The lanterns above light it.</param>
    public static void Wall(SceneObject canvas, string sprite, bool isLit = true)
    {
        var wall = Ui.Holder(canvas, "Wall");
        float width = Resources.Sprite(sprite)?.Size.X ?? 640;
        for (int i = 0; i < WallCopies; i++)
        {
            var planks = Ui.Image(wall, sprite).Place(Anchor.Center, (i - (WallCopies / 2)) * width);
            planks.Rect.AnchorMin = new(0.5f, 0);
            planks.Rect.AnchorMax = new(0.5f, 1);
            planks.Rect.SizeDelta = new(width + 1, 0);
        }

        if (isLit)
        {
            Ui.Image(wall, "menus/glow", "Light").Place(Anchor.Top, 0, 290, 1100, 720).IsTouchable = false;
        }
    }

    /// <summary>A wooden sign that hangs from the top, with the name of the screen.</summary>
    public static Image Sign(SceneObject parent, string words, float width = 270)
    {
        var sign = Ui.Image(parent, "menus/sign", "Sign").Place(Anchor.Top, 0, 14, width, 122);
        sign.IsTouchable = false;
        Ui.Text(sign, words, 44, Palette.Paper, "Words").Outlined(5).Heavy().Stretch(12, 0, 12, 26).ShrinksToFit = true;
        return sign;
    }

    /// <summary>A rope from side to side of the widest window, or of so many pieces, as far below the upper edge.</summary>
    public static SceneObject Rope(SceneObject parent, float y, int copies = RopeCopies)
    {
        var rope = Ui.Holder(parent, "Rope").Place(Anchor.Top, 0, y, 0, 0);
        float width = Resources.Sprite("menus/rope")?.Size.X ?? 77;
        for (int i = 0; i < copies; i++)
        {
            Ui.Image(rope, "menus/rope").Place(Anchor.Center, (i - ((copies - 1) / 2f)) * width).IsTouchable = false;
        }

        return rope;
    }

    /// <summary>A rope upright beside a list; a lantern on it shows the place in the list.</summary>
    public static Slider ListRope(SceneObject page)
    {
        var rope = Ui.Slider(page, null, null, "menus/slider-knob", "Position");
        rope.IsVertical = true;
        rope.Get<Image>()!.Color = Color.Clear;
        var rect = rope.Rect();
        (rect.AnchorMin, rect.AnchorMax, rect.Offsets) = (new(1, 0), new(1, 1), new(-44, 40, 0, 46));
        var line = Ui.Image(rope, "menus/rope-upright", "Line").Stretch(4, -20, 4, -20);
        line.Object.SiblingIndex = 0;
        line.IsTouchable = false;
        return rope;
    }

    /// <summary>Two lanterns on a rope across the top, behind the sign; on request the place of one stays free for a button.</summary>
    public static void Lanterns(SceneObject canvas, bool hasLeft = true, bool hasRight = true)
    {
        Rope(canvas, -34);
        if (hasLeft)
        {
            Lantern("menus/lantern-coral", -180);
        }

        if (hasRight)
        {
            Lantern("menus/lantern-yellow", 180);
        }

        void Lantern(string sprite, float x)
        {
            const float Scale = 0.72f;
            var nail = Ui.Holder(canvas, "Lantern").Place(Anchor.Top, x, -42, 0, 0);
            nail.Transform.LocalScale = new(Scale, Scale, 1);
            Ui.Image(nail, sprite).Place(Anchor.Center, 0, -52).IsTouchable = false;
            Sway(nail.Transform, 4, 1.7f);
        }
    }

    /// <summary>Lets a panel come from a little aside each time it is shown, turned by some degrees as if the wind brought it.</summary>
    public static Arrival Arrive(SceneObject panel, float x, float y, float delay = 0, float scale = 1, float turn = 0) => panel.Add<Arrival>(a =>
    {
        (a.From, a.Delay, a.Scale, a.Turn) = (new(x, y), delay, scale, turn);
    });

    /// <summary>Lets everything on a page arrive once more each time a panel that covered it is closed.</summary>
    public static void ArriveAfter(SceneObject covering, SceneObject page) => covering.Add<Cover>(c => c.Page = page);

    /// <summary>A sheet of paper over the dimmed menu, closed at first. Its cross closes it again, and so does a tap beside it.</summary>
    public static (SceneObject Panel, SceneObject Sheet) Note(Scene scene, string name, float height) =>
        Note(Ui.Canvas(scene, name, NoteOrder), name, height);

    /// <summary>The same on a canvas that is there already.</summary>
    /// <param name="closed">Runs when the player has closed it.</param>
    public static (SceneObject Panel, SceneObject Sheet) Note(SceneObject canvas, string name, float height, Action? closed = null)
    {
        var panel = Ui.Holder(canvas, name);
        var arrival = Arrive(panel, 0, 0);
        var around = Ui.Button(panel, null, clicked: Close, name: "Around").Stretch();
        around.Get<Image>()!.Color = Palette.Ink with { A = 0.8f };
        around.Depth = 0;
        var sheet = Ui.Image(panel, "menus/popup", "Sheet").Place(Anchor.Center, 0, 0, 560, height);
        Arrive(sheet, 0, 40, scale: 0.8f, turn: -5);
        Round(sheet, "menus/close", "Close" + name, Close).Place(Anchor.TopRight, 24, 24);
        Arrangement.Of(panel, wide => sheet.Transform.LocalScale = new(wide ? 1.4f : 1));
        panel.SetActive(false);
        return (panel, sheet.Object);

        void Close() => arrival.Leave(() =>
        {
            panel.SetActive(false);
            closed?.Invoke();
        });
    }

    /// <summary>A screen of its own over a menu, closed at first: its name on a sign, a way back, and a page for all else.</summary>
    public static (SceneObject Screen, SceneObject Page) Screen(Scene scene, string name, string words, float signWidth, Action close)
    {
        // What waits beside the menu stands one higher than that.
        var canvas = Ui.Canvas(scene, name, CanvasOrder + 2, CanvasSpace.Camera);
        var screen = Ui.Holder(canvas, name);
        screen.SetActive(false);
        Wall(screen, "walls/weeks");
        var page = Ui.Holder(screen, "Page");
        Sign(screen, words, signWidth);
        Round(screen, "menus/back", "Close" + name, close).Sounding(ButtonSoundType.se_bt_cancel).Place(Anchor.TopLeft, 10, -20);
        KeepAboveStrip(canvas.Object, screen);
        return (screen, page);
    }

    /// <summary>How much larger things are in a wide window: up to a factor, as long as the parts have room side by side.</summary>
    /// <param name="width">What the parts need side by side, in canvas units.</param>
    public static float Zoom(SceneObject page, bool wide, float most, float width) =>
        wide ? Math.Min(most, page.GetInParent<Canvas>(hidden: true)!.Size.X / width) : 1;

    /// <summary>Lets a page fill its parent with everything on it larger.</summary>
    public static void Enlarge(SceneObject page, float factor)
    {
        var rect = page.Rect();
        float bottom = rect.Offsets.Y;
        (rect.Pivot, rect.AnchorMin, rect.AnchorMax) = (Vector2.Zero, Vector2.Zero, Vector2.One / factor);
        rect.Offsets = new(0, bottom, 0, 0);
        rect.LocalScale = new(factor, factor, 1);
    }

    /// <summary>Lets panels end above the strip with the town's gossip, as long as that is there.</summary>
    public static void KeepAboveStrip(SceneObject canvas, params SceneObject[] panels)
    {
        var strip = Ui.Holder(canvas, "Strip");
        var rect = strip.Rect();
        (rect.AnchorMax, rect.Pivot, rect.SizeDelta) = (new(1, 0), new(0.5f, 0), Vector2.Zero);
        strip.Add<BannerArea>(area => area.listReposition = [.. panels.Select(p => p.Rect())]);
    }

    /// <summary>A round button, as they stand in the corners. Escape presses those that lead back.</summary>
    public static Button Round(SceneObject parent, string sprite, string name, Action clicked)
    {
        var button = Click(Ui.Button(parent, sprite, clicked: clicked, name: name));
        button.AnswersEscape = sprite is "menus/back" or "menus/close" or "menus/home";
        button.IsRound = true;
        return sprite == "menus/close" ? button.Sounding(ButtonSoundType.se_bt_cancel) : button;
    }

    /// <summary>Gives a button its click: a tick, as long as it isn't told to sound like more.</summary>
    public static Button Click(Button button)
    {
        button.Object.GetOrAdd<ButtonController>();
        button.Object.GetOrAdd<ButtonSound>();
        return button;
    }

    /// <summary>Lets a button sound like a yes or a way back. Those that lead to another scene keep the tick: its chime comes with it.</summary>
    public static Button Sounding(this Button button, ButtonSoundType kind)
    {
        button.Object.GetOrAdd<ButtonSound>().buttonType = kind;
        return button;
    }

    /// <summary>A button without a picture of its own, for what is drawn on it.</summary>
    public static Button Area(SceneObject parent, string name, Action clicked)
    {
        var area = Click(Ui.Button(parent, null, clicked: clicked, name: name));
        area.Get<Image>()!.Color = Color.Clear;
        return area;
    }

    public static Text Label(SceneObject parent, string words, float size, Color color, Align align = Align.Start, string name = "Label") =>
        Ui.Text(parent, words, size, color, name).Aligned(align);

    /// <summary>One word at the foot of a small picture, so that nobody has to guess what it stands for.</summary>
    public static Text Caption(SceneObject picture, string word, float y)
    {
        const float Size = 18, Overhang = 6;
        var caption = Ui.Text(picture, word, Size, Palette.Paper, "Caption").Outlined(3).Place(Anchor.Bottom, 0, y, picture.Rect().SizeDelta.X + Overhang, 24);
        caption.ShrinksToFit = true;
        return caption;
    }

    /// <summary>Titles and names are in the thickest letters.</summary>
    public static Text Heavy(this Text text)
    {
        text.Font = "black";
        return text;
    }

    /// <summary>Gives the word on a button another size.</summary>
    public static Button Lettered(this Button button, float size)
    {
        button.Object.GetInChildren<Text>(hidden: true)!.Size = size;
        return button;
    }

    /// <summary>Lets a button be pressed around itself as well, on all of the card or the line that it stands on.</summary>
    public static Button Reaching(this Button button, float left, float bottom, float right, float top)
    {
        button.Reach = Ui.Fill(button.Object, Color.Clear, "Reach").Stretch(-left, -bottom, -right, -top).Rect;
        return button;
    }

    /// <summary>Lets something hang on a sheet without being one of its rows.</summary>
    public static T Loose<T>(T control)
        where T : Component
    {
        control.Object.Add<LayoutElement>(static e => e.IsIgnored = true);
        return control;
    }

    /// <summary>A drawing whose parts can move, all at one place in the common order.</summary>
    public static SceneObject Figure(string name, int order) =>
        (Resources.Load<Figure>(name) ?? throw new InvalidOperationException($"There is no figure \"{name}\".")).Build(_ => order);

    /// <summary>Lets something swing gently for as long as it is there, as if it hung from a nail.</summary>
    public static void Sway(Transform hung, float degrees, float seconds)
    {
        hung.Angle = -degrees;
        Tween.Sequence()
            .Append(hung.TurnTo(new Vector3(0, 0, degrees), seconds).With(Ease.InOutSine))
            .Append(hung.TurnTo(new Vector3(0, 0, -degrees), seconds).With(Ease.InOutSine))
            .Repeat()
            .On(hung.Object);
    }

    /// <summary>Lets something go back and forth along a way, in the units of its parent.</summary>
    public static void Drift(Transform moved, Vector3 way, float seconds)
    {
        var start = moved.LocalPosition;
        Tween.Sequence()
            .Append(moved.MoveLocalTo(start + way, seconds).With(Ease.InOutSine))
            .Append(moved.MoveLocalTo(start, seconds).With(Ease.InOutSine))
            .Repeat()
            .On(moved.Object);
    }

    private sealed class Cover : Component
    {
        public SceneObject? Page;

        protected override void OnDisable() => Page.Live()?.GetAllInChildren<Arrival>().ForEach(static a => a.Play());
    }
}
