namespace Bopster;

/// <summary>The singers stand on a toy piano, each with a key; <see cref="TunesSheet"/> lists the tunes of the one who was chosen.</summary>
internal static class SingersScene
{
    public const int SingerOrder = MenuParts.CanvasOrder + 2;

    private const int TonesOrder = MenuParts.CanvasOrder + 3;

    /// <summary>What all keys need side by side, and how much larger a wide window shows them.</summary>
    private const float KeysWidth = 1080;
    private const float WideZoom = 1.85f;

    /// <summary>An upright window has room for so many in front; the others stand on a second lid, so far above.</summary>
    private const int InFront = 3;
    private const float RowWidth = 624;
    private const float SecondLid = 470;

    /// <summary>From the lower edge of the keys.</summary>
    private const float KeyHeight = 122;
    private const float LidY = 112;
    private const float FeetY = 147;

    private const float SingerScale = 0.957f;

    /// <summary>The singer on a key is pressed with it; so high are most of them, in units of the piano.</summary>
    private const float FigureHeight = 240;

    /// <summary>In world units; a broad singer is a little smaller, so that the others are seen as well.</summary>
    private const float SingerWidth = 2.2f;

    public static void Build(Scene scene)
    {
        var roster = Resources.Load<CharacterConfig>(nameof(CharacterConfig))!;
        var canvas = Ui.Canvas("Singers", MenuParts.CanvasOrder, CanvasSpace.Camera);
        MenuCamera.Add(scene, canvas);
        scene.Add("GameStatic").Add<GameStatic>();
        scene.Add("Music").Add<MenuMusic>(m => m.tune = "hub");
        var beat = scene.Add("Beat").Add<MenuBeat>();
        var tones = scene.Add("Tones").Add<FlyingTones>(static t => (t.sortingOrder, t.aside) = (TonesOrder, 1.1f));
        MenuParts.Wall(canvas, "walls/hub");

        var piano = Ui.Holder(canvas, "Piano");
        AddLanterns(piano);
        var second = AddLid(piano, SecondLid, caseHeight: 140);
        AddLid(piano, 0, caseHeight: 246);
        var items = Ui.Holder(piano, "Items");
        items.Add<ListCharacterController>(list =>
        {
            (list.characterConfig, list.container) = (roster, items);
            list.itemTemplate = new Template("Singer", () => BuildItem(roster.characterData.Count, beat, tones));
        });

        var (sheet, stage) = TunesSheet.Add(scene, canvas, piano.Group(), beat);
        SelectCharacterController controller = new() { delayLoadingTime = MenuParts.LoadingSeconds, pages = [canvas.Object, sheet] };
        var sign = MenuParts.Sign(canvas, "ANY VOICE", 338);
        var back = MenuParts.Round(canvas, "menus/back", "Back", controller.OnBackButtonClick).Place(Anchor.TopLeft, 10, -20);
        MenuParts.KeepAboveStrip(canvas, piano, sheet, stage);
        scene.Add(canvas.Object);
        scene.Add("Controller").Add(controller);
        Notices.Add(scene);
        Arrangement.Of(piano, wide =>
        {
            MenuParts.Enlarge(piano, MenuParts.Zoom(piano, wide, WideZoom, KeysWidth));
            second.SetActive(!wide);
            sign.Transform.LocalScale = back.Transform.LocalScale = new(wide ? 1.5f : 1);
        });
    }

    /// <summary>Lets a part of the piano go from side to side of the window.</summary>
    public static void Span(Image part, float bottom, float height)
    {
        const float Overhang = 20;
        (part.Rect.AnchorMin, part.Rect.AnchorMax) = (Vector2.Zero, new(1, 0));
        part.Rect.Offsets = new(-Overhang, bottom, -Overhang, -bottom - height);
    }

    private static void AddLanterns(SceneObject piano)
    {
        const float RopeY = -112, Distance = 160, Scale = 0.66f;
        string[] colors = ["yellow", "coral", "teal", "violet", "yellow", "coral"];
        MenuParts.Rope(piano, RopeY);
        for (int i = 0; i < colors.Length; i++)
        {
            var nail = Ui.Holder(piano, "Lantern").Place(Anchor.Top, (i - ((colors.Length - 1) / 2f)) * Distance, RopeY - 6, 0, 0);
            nail.Transform.LocalScale = new(Scale, Scale, 1);
            Ui.Image(nail, "menus/lantern-" + colors[i]).Place(Anchor.Center, 0, -52).IsTouchable = false;
            MenuParts.Sway(nail.Transform, 4, 1.5f + (i % 3 * 0.2f));
        }
    }

    private static SceneObject AddLid(SceneObject piano, float y, float caseHeight)
    {
        const float CaseTop = 126, LidHeight = 53;
        var row = Ui.Holder(piano, "Lid");
        Span(Ui.Image(row, "voice/case"), y + CaseTop - caseHeight, caseHeight);
        Span(Ui.Image(row, "voice/lid"), y + LidY, LidHeight);
        return row;
    }

    private static SceneObject BuildItem(int count, MenuBeat beat, FlyingTones tones)
    {
        CharacterItemUI item = new();
        var root = Ui.Holder(null, "Singer");
        var feet = Ui.World(root, "Feet").Place(Anchor.Bottom, 0, FeetY, 0, 0);
        feet.Transform.LocalScale *= SingerScale;
        item.singer = feet.Add<SoloSinger>(s => (s.beat, s.tones, s.sortingOrder, s.maxWidth) = (beat, tones, SingerOrder, SingerWidth));

        var key = MenuParts.Click(Ui.Button(root, "voice/key-rest", clicked: item.ShowCharacterDetail, name: "Open")).Stretch().Reaching(0, 0, 0, FigureHeight);
        item.voiceText = Ui.Text(key, "", 18, Palette.SoftInk, "Voice").Place(Anchor.Center, 0, -14);
        item.btnDetail = key.Object;
        var locked = Ui.Image(root, "voice/key-locked", "Locked").Stretch();
        var unlock = MenuParts.Click(Ui.Button(locked, "menus/button-teal-rest", "UNLOCK", item.UnlockCharacter, "Unlock")).Stretch(16, 14, 16, 52);
        Ui.Image(unlock, "menus/watch").Place(Anchor.Left, 4, 4, 40, 40).IsTouchable = false;
        unlock.Object.Find("Label")!.Rect().Offsets = new(42, 6, 12, 4);
        Ui.Image(locked, "menus/lock").Place(Anchor.TopRight, -4, 40, 46, 54).IsTouchable = false;
        item.iconLock = locked.Object;
        item.nameTexts = [Name(key, 16), Name(locked, 34)];
        root.Add(item);
        Arrangement.Of(root, wide => PutOnPiano(root, count, wide));
        return root;

        static Text Name(Component parent, float y) => Ui.Text(parent.Object, "", 32, Palette.Ink, "Name").Heavy().Place(Anchor.Center, 0, y);
    }

    private static void PutOnPiano(SceneObject item, int count, bool wide)
    {
        const float Gap = 8;
        int front = wide ? count : Math.Min(count, InFront);
        bool isInFront = item.SiblingIndex < front;
        var (place, inRow) = isInFront ? (item.SiblingIndex, front) : (item.SiblingIndex - front, count - front);
        float width = (wide ? KeysWidth : RowWidth) / inRow;
        item.Place(Anchor.Bottom, (place - ((inRow - 1) / 2f)) * width, isInFront ? 0 : SecondLid, width - Gap, KeyHeight);
    }
}
