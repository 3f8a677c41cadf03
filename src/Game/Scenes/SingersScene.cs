namespace Bopster;

/// <summary>The singers stand on a toy piano, each with a key; a sheet of paper lists the tunes of the one who was chosen.</summary>
internal static class SingersScene
{
    private const int SingerOrder = MenuParts.CanvasOrder + 2;
    private const int TonesOrder = MenuParts.CanvasOrder + 3;
    private const int SheetOrder = MenuParts.CanvasOrder + 5;

    private const float WideZoom = 1.85f;

    /// <summary>What five keys need side by side.</summary>
    private const float WideWidth = 1080;

    /// <summary>In an upright window so many stand in front, the others on a second lid above them.</summary>
    private const int InFront = 3;
    private const float SecondLid = 470;

    /// <summary>The lid of the piano and the singers' feet on it, from the lower edge of the keys.</summary>
    private const float LidY = 112;
    private const float FeetY = 147;
    private const float SingerScale = 0.957f;

    /// <summary>In world units; a broad one is a little smaller, so that the others are seen as well.</summary>
    private const float SingerWidth = 2.2f;

    private const float RowHeight = 159;
    private const float SheetWidth = 612;
    private const float SheetHead = 108;
    private const float SheetFoot = 26;

    public static void Build(Scene scene)
    {
        var roster = Resources.Load<CharacterConfig>(nameof(CharacterConfig))!;
        var canvas = Ui.Canvas("Singers", MenuParts.CanvasOrder, CanvasSpace.Camera);
        MenuCamera.Add(scene, canvas);
        scene.Add("GameStatic").Add<GameStatic>();
        scene.Add("Music").Add<MenuMusic>(m => m.tune = "hub");
        var beat = scene.Add("Beat").Add<MenuBeat>();
        MenuParts.Wall(canvas, "walls/hub");

        var piano = Ui.Holder(canvas, "Piano");
        AddLanterns(piano);
        var second = AddLid(piano, SecondLid, caseHeight: 140);
        AddLid(piano, 0, caseHeight: 246);
        var items = Ui.Holder(piano, "Items");
        var tones = Ui.World(piano, "Tones").Add<FlyingTones>(t => (t.sortingOrder, t.aside, t.size) = (TonesOrder, 1.1f, 0.6f));
        SelectCharacterController controller = new() { delayLoadingTime = MenuParts.LoadingSeconds };
        var (sheets, detail) = AddSheet(scene, roster);
        var stage = AddStage(canvas, detail, beat);
        var sign = MenuParts.Sign(canvas, "ANY VOICE", 338);
        var back = MenuParts.Round(canvas, "menus/back", "Back", controller.OnBackButtonClick).Place(Anchor.TopLeft, 10, -20);
        MenuParts.KeepAboveStrip(canvas, piano, sheets, stage.Place);
        canvas.Object.Add<SingerSpotlight>(spot => (spot.everybody, spot.stage, spot.singer, spot.detail) = (piano.Group(), stage.Place, stage.Singer, detail));
        controller.pages = [canvas.Object, sheets];
        items.Add<ListCharacterController>(list =>
        {
            list.characterConfig = roster;
            list.container = items;
            list.itemTemplate = new Template("Singer", () => BuildItem(roster.characterData.Count, beat, tones));
        });

        scene.Add(canvas.Object);
        scene.Add("Controller").Add(controller);
        Notices.Add(scene);
        Arrangement.Of(piano, wide =>
        {
            MenuParts.Enlarge(piano, MenuParts.Zoom(piano, wide, WideZoom, WideWidth));
            second.SetActive(!wide);
            sign.Transform.LocalScale = back.Transform.LocalScale = new(wide ? 1.5f : 1);
        });
    }

    private static void AddLanterns(SceneObject piano)
    {
        const float RopeY = -112, Distance = 160, Scale = 0.66f;
        string[] colors = ["yellow", "coral", "teal", "violet"];
        MenuParts.Rope(piano, RopeY);
        for (int i = 0; i < 6; i++)
        {
            var nail = Ui.Holder(piano, "Lantern").Place(Anchor.Top, (i - 2.5f) * Distance, RopeY - 6, 0, 0);
            nail.Transform.LocalScale = new(Scale, Scale, 1);
            Ui.Image(nail, "menus/lantern-" + colors[i % 4]).Place(Anchor.Center, 0, -52).IsTouchable = false;
            MenuParts.Sway(nail.Transform, 4, 1.5f + (i % 3 * 0.2f));
        }
    }

    private static SceneObject AddLid(SceneObject piano, float y, float caseHeight)
    {
        const float Overhang = 20;
        var shelf = Ui.Holder(piano, "Lid");
        Part("voice/case", y + 126 - caseHeight, caseHeight);
        Part("voice/lid", y + LidY, 53);
        return shelf;

        void Part(string sprite, float bottom, float height)
        {
            var rect = Ui.Image(shelf, sprite).Rect;
            (rect.AnchorMin, rect.AnchorMax, rect.Offsets) = (Vector2.Zero, new(1, 0), new(-Overhang, bottom, -Overhang, -bottom - height));
        }
    }

    // The tunes of one singer. There is room for all of them, so that nothing has to be scrolled.
    private static (SceneObject Page, CharacterDetailUI Detail) AddSheet(Scene scene, CharacterConfig roster)
    {
        const float Margin = 16;
        var canvas = Ui.Canvas(scene, "Tunes", SheetOrder);
        var page = Ui.Holder(canvas, "Page");
        var sheet = Ui.Image(page, "menus/panel", "Sheet");
        var arrival = MenuParts.Arrive(sheet, 0, -60, SingerSpotlight.ListenSeconds);
        var songs = Ui.Layout(sheet, LayoutKind.Vertical, 0, "Songs");
        (songs.Stretches, songs.FitsContent) = (true, false);
        var detail = canvas.Object.Add<CharacterDetailUI>(d =>
        {
            (d.container, d.listSongContainer) = (sheet.Object, songs.Object);
            d.songUITemplate = new Template("Tune", static () => SongRow.Build<CharacterTestSongUI>(hasDirections: false, isSolo: true));
            d.titleText = MenuParts.Label(sheet.Object, "", 40, Palette.Ink, name: "Title").Heavy().Place(Anchor.TopLeft, 28, -22, 420, 50);
            d.invitationText = MenuParts.Label(sheet.Object, "", 20, Palette.SoftInk, name: "Invitation").Place(Anchor.TopLeft, 29, -68, 420, 28);
        });
        MenuParts.Round(sheet.Object, "menus/close", "CloseTunes", () => arrival.Leave(detail.Hide)).Place(Anchor.TopRight, -12, -10, 72, 72);
        sheet.Object.SetActive(false);
        Arrangement.Of(sheet.Object, wide =>
        {
            float height = HeightFor(roster.characterData[Math.Max(0, detail.charId)]);
            sheet.Place(wide ? Anchor.Right : Anchor.Bottom, wide ? -40 : 0, wide ? 0 : Margin, SheetWidth, height);
            float zoom = wide ? Math.Min(1.62f, (canvas.Size.Y - 300) / height) : 1;
            sheet.Transform.LocalScale = new(zoom, zoom, 1);
            SongRow.FitList(songs.Rect(), right: 0, SheetHead);
        });
        return (page, detail);
    }

    private static float HeightFor(CharacterData singer) => SheetHead + (singer.songIds.Count * RowHeight) + SheetFoot;

    // Above the sheet, or beside it, the singer has the whole lid.
    private static (SceneObject Place, SoloSinger Singer) AddStage(Canvas canvas, CharacterDetailUI detail, MenuBeat beat)
    {
        (float X, float Y, float Turn)[] places = [(-1.58f, 1.3f, -10), (1.62f, 1.2f, 10), (-1.4f, 2.3f, 6), (1.55f, 2.25f, -6)];
        var stage = Ui.Holder(canvas, "Alone");
        var glow = Ui.Image(stage, "menus/glow", "Light");
        var below = Ui.Image(stage, "voice/case").Rect;
        var lid = Ui.Image(stage, "voice/lid").Rect;
        var around = Ui.World(stage, "Around");
        for (int i = 0; i < places.Length; i++)
        {
            var tone = around.AddChild("tone").AddSprite($"voice/tone-{i}", SingerOrder).Transform;
            (tone.LocalPosition, tone.LocalScale, tone.Angle) = (new(places[i].X, places[i].Y, 0), new(0.74f), places[i].Turn);
            MenuParts.Drift(tone, new(0, 0.1f, 0), 1.1f + (i * 0.2f));
        }

        var feet = Ui.World(stage, "Feet");
        var singer = feet.Add<SoloSinger>(s => (s.beat, s.sortingOrder) = (beat, SingerOrder));
        Arrangement.Of(stage, wide =>
        {
            const float SignHeight = 140, SingerHeight = 3.2f, WideLid = 150, WideX = 470;
            float top = wide ? WideLid : 60 + HeightFor(Resources.Load<CharacterConfig>(nameof(CharacterConfig))!.characterData[Math.Max(0, detail.charId)]);
            float scale = Math.Min(wide ? 2.71f : 1.49f, (canvas.Size.Y - top - SignHeight) / 100 / SingerHeight);
            float height = wide ? 84 : 53;
            (lid.AnchorMin, lid.AnchorMax, lid.Offsets) = (Vector2.Zero, new(1, 0), new(-20, top - height, -20, -top));
            (below.AnchorMin, below.AnchorMax, below.Offsets) = (Vector2.Zero, new(1, 0), new(-20, -80, -20, 20 - top));
            below.Object.SetActive(wide);
            foreach (var part in (SceneObject[])[around, feet])
            {
                part.Place(wide ? Anchor.BottomLeft : Anchor.Bottom, wide ? WideX : 0, top - 16, 0, 0);
                part.Transform.LocalScale = new(100 * scale, 100 * scale, 1);
            }

            glow.Place(wide ? Anchor.BottomLeft : Anchor.Bottom, wide ? WideX - 500 : 0, top - 100, 1000, 900);
        });
        stage.SetActive(false);
        return (stage, singer);
    }

    private static SceneObject BuildItem(int count, MenuBeat beat, FlyingTones tones)
    {
        CharacterItemUI item = new();
        var root = Ui.Holder(null, "Singer");
        var feet = Ui.World(root, "Feet").Place(Anchor.Bottom, 0, FeetY, 0, 0);
        feet.Transform.LocalScale *= SingerScale;
        item.singer = feet.Add<SoloSinger>(s => (s.beat, s.tones, s.sortingOrder, s.maxWidth) = (beat, tones, SingerOrder, SingerWidth));

        var key = MenuParts.Click(Ui.Button(root, "voice/key-rest", clicked: item.ShowCharacterDetail, name: "Open")).Stretch();
        item.voiceText = Ui.Text(key, "", 18, Palette.SoftInk, "Voice").Place(Anchor.Center, 0, -14);
        item.btnDetail = key.Object;
        var locked = Ui.Image(root, "voice/key-locked", "Locked").Stretch();
        var unlock = MenuParts.Click(Ui.Button(locked, "menus/button-teal-rest", "UNLOCK", item.UnlockCharacter, "Unlock")).Stretch(16, 14, 16, 52);
        Ui.Image(unlock, "menus/key").Place(Anchor.Left, 4, 4, 40, 40).IsTouchable = false;
        unlock.Object.Find("Label")!.Rect().Offsets = new(42, 6, 12, 4);
        Ui.Image(locked, "menus/lock").Place(Anchor.TopRight, -4, 40, 46, 54).IsTouchable = false;
        item.iconLock = locked.Object;
        item.nameTexts = [Name(key, 16), Name(locked, 34)];
        root.Add(item);
        Arrangement.Of(root, wide =>
        {
            int at = root.SiblingIndex;
            bool isInFront = wide || at < InFront;
            int inRow = wide ? count : isInFront ? Math.Min(count, InFront) : count - InFront;
            float width = (wide ? WideWidth : 624) / inRow;
            float x = ((isInFront ? at : at - InFront) - ((inRow - 1) / 2f)) * width;
            root.Place(Anchor.Bottom, x, isInFront ? 0 : SecondLid, width - 8, 122);
        });
        return root;

        static Text Name(Component parent, float y) => Ui.Text(parent.Object, "", 32, Palette.Ink, "Name").Heavy().Place(Anchor.Center, 0, y);
    }
}
