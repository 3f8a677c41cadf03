namespace Bopster;

/// <summary>The dressing room over the hub: who sings, who answers, who carries the loudspeaker, where, and with which notes.</summary>
internal static class DressingRoom
{
    private const float Width = 640;
    private const float WideZoom = 1.3f;
    private const float WideWidth = 1300;
    private const int RoomOrder = MenuParts.CanvasOrder + 1;

    /// <summary>Above everything that is previewed.</summary>
    private const int FrameOrder = 1200;

    /// <summary>So many cards are seen whole in an upright window.</summary>
    private const int WholeCards = 5;

    private const string ForOneSong = "For the next song that you sing";

    private static readonly Item[] Others =
    [
        new("juno", "Juno", "Keeps perfect time and says little"),
        new("brine", "Brine", "Will be with you in a moment. His moment"),
        new("saffron", "Saffron", "Noodles, a drum machine, no brakes"),
        new("orrin", "Orrin", "On first-name terms with the stars"),
        new("nell", "Nell", "Rows the ferry and has heard everybody sing", IsOfEvent: true),
    ];

    private static readonly Kind[] Kinds =
    [
        new("PIP", LookKeys.Singer, "chars", 1.35f, -200, [new(LoadoutStore.DEFAULT_CHARACTER, "Pip", "One yellow coat, two sizes too big, and one wish", "singers/pip/icon"), .. Others]),
        new("RIVAL", LookKeys.Opponent, "chars", 1.35f, -200,
        [
            new(SingerIds.DefaultOpponent, "As the song goes", "Everybody sings their own songs", "menus/icon-story"),
            .. Others.Select(static singer => singer with { Words = ForOneSong }),
        ]),
        new("FRIEND", LookKeys.Companion, "chars", 1.35f, -200, [new(SingerIds.DefaultCompanion, "As the song goes", "Juno, unless she is singing herself", "menus/icon-story"), .. Others]),

        // A stage is 19 units wide; so it fits into its frame.
        new("STAGE", LookKeys.Stage, "maps", 0.34f, 0, []),
        new("NOTES", LookKeys.Notes, "notes", 1, -110,
        [
            new(SingerIds.DefaultNotes, "Lanterns", "Little glass lanterns from the night market", "notes/lanterns/note-0"),
            new("paper", "Paper", "Folded by Juno, between two bars", "notes/paper/note-0"),
            new("boats", "Paper Boats", "Launched on the night of the regatta", "notes/boats/note-0", IsOfEvent: true),
        ]),
    ];

    /// <summary>
    /// Adds the room to the hub, closed. The answer is the picker of the player's own singer, which opens it, the room, and
    /// the pickers in it.
    /// </summary>
    /// <param name="opening">Runs whenever a picker opens, whoever has asked for it.</param>
    public static (CharacterSelect Singers, SceneObject Room, SceneObject[] Pickers) Add(Scene scene, Action opening)
    {
        var canvas = Ui.Canvas(scene, "DressingRoom", RoomOrder, CanvasSpace.Camera);
        var room = Ui.Holder(canvas, "Room");
        List<CharacterSelect> pickers = [];
        MenuParts.Wall(room, "walls/weeks");
        var rail = Ui.Fill(room, Palette.Violet, "Rail").Place(Anchor.Top, 0, 0, 0, 12);
        (rail.Rect.AnchorMin, rail.Rect.AnchorMax) = (new(0, 1), Vector2.One);
        var tabs = Ui.Layout(room, LayoutKind.Horizontal, 4, "Tabs").Place(Anchor.Top, 0, 0, Width, 92);
        tabs.Vertical = Align.Start;
        tabs.Object.Add<TabController>();
        MenuParts.Sign(room, "LOOKS");
        MenuParts.Round(room, "menus/back", "CloseLooks", Close).Sounding(ButtonSoundType.se_bt_cancel).Place(Anchor.TopLeft, 10, -20);
        Arrangement.Of(room, wide =>
        {
            float zoom = MenuParts.Zoom(room, wide, WideZoom, WideWidth);
            tabs.Transform.LocalScale = new(zoom, zoom, 1);
            tabs.Place(Anchor.Top, 0, -138);
            rail.Place(Anchor.Top, 0, -138 - (92 * zoom));
            (rail.Rect.AnchorMin, rail.Rect.AnchorMax) = (new(0, 1), Vector2.One);
        });
        room.SetActive(false);

        foreach (var kind in Kinds)
        {
            if (kind.Items.Length > 0)
            {
                AddPicker<CharacterSelect>(kind);
            }
            else
            {
                AddPicker<MapSelect>(kind);
            }
        }

        return (pickers[0], room, [.. pickers.Select(p => p.Object)]);

        void AddPicker<T>(Kind kind)
            where T : CharacterSelect, new()
        {
            var panel = Ui.Holder(canvas, kind.Name);
            panel.SetActive(false);
            var picker = new T { selectId = kind.Prefix, templateFolder = kind.Folder, customScale = kind.Scale };
            var tab = MenuParts.Click(Ui.Button(tabs, "menus/tab-off", clicked: () => Show(picker), name: kind.Name)).Place(Anchor.Bottom, 0, 0, 122, 80);
            var lit = Ui.Image(tab, "menus/tab-violet", "Lit").Stretch(0, 0, 0, -8);
            lit.IsTouchable = false;
            lit.Object.SetActive(false);
            Ui.Text(tab, kind.Name, 24, Palette.Ink).Heavy().Place(Anchor.Center, 0, 4);
            picker.tabCharacter = tab.Object.Add<TabHeader>(t => t.listObjActive = [lit.Object]);
            picker.listSpriteDefault = [kind.Items.Length > 0 ? kind.Items[0].Id : SingerIds.DefaultStage];
            var preview = AddPreview(panel, picker, kind.FloorY);
            Furnish(panel, picker, preview, kind.Items);
            panel.Add<Opening>(o => o.Opened = () => Open(picker));
            panel.Add(picker);
            pickers.Add(picker);
        }

        // One picker at a time, in the room that they share.
        void Open(CharacterSelect opened)
        {
            opening();
            room.SetActive(true);
            foreach (var picker in pickers.Where(p => p != opened))
            {
                picker.Object.SetActive(false);
            }
        }

        void Show(CharacterSelect shown)
        {
            if (shown != pickers[0] && pickers[0].nextButton is { Object.ActiveSelf: true } next)
            {
                // When the room was opened from a song, every tab has the button that starts it.
                shown.Open(next.Click);
            }
            else
            {
                shown.Open();
            }
        }

        void Close()
        {
            pickers.Find(p => p.Object.ActiveSelf)?.Close();
            room.SetActive(false);
        }
    }

    /// <summary>Adds what can be chosen, with words and buttons for what is looked at, and finds a place for all of it.</summary>
    public static void Furnish(SceneObject panel, CharacterSelect picker, SceneObject preview, Item[] items)
    {
        var words = AddWords(panel, picker);
        AddCells(panel, picker, items);
        Arrangement.Of(panel, wide =>
        {
            MenuParts.Enlarge(panel, MenuParts.Zoom(panel, wide, WideZoom, WideWidth));
            preview.Place(Anchor.Center, wide ? -330 : 0, wide ? 0 : 96, Width, Width);
            words.Place(wide ? Anchor.Center : Anchor.Bottom, wide ? 330 : 0, wide ? 0 : 204, Width, 210);
        });
    }

    private static SceneObject AddPreview(SceneObject panel, CharacterSelect picker, float floorY)
    {
        var place = Ui.Holder(panel, "Stage");
        Ui.Image(place, "menus/glow", "Spotlight").Place(Anchor.Center, 0, 0, 620, 620).IsTouchable = false;
        picker.tCharacterShow = Ui.World(place, "Preview").Place(Anchor.Center, 0, floorY);
        if (picker is MapSelect map)
        {
            AddFrame(place);
            map.previewContainer = Ui.Fill(place, Color.Hex("#2B2A5E"), "Thumbnail").Place(Anchor.Center, 0, 0, 560, 310).Object;
            map.iconChar = Ui.Image(map.previewContainer, "singers/juno/icon", "Icon").Place(Anchor.Center, 0, 46, 180, 180);
            map.buttonPreview = MenuParts.Click(Ui.Button(place, "menus/button-lantern-rest", "SHOW ME", map.PreviewMap, "ShowStage"))
                .Place(Anchor.Center, 0, -96, 220, 84).Object;
            map.previewContainer.SetActive(false);
            map.buttonPreview.SetActive(false);
        }

        return place;
    }

    // A stage hangs on the wall like a photograph; only what lies in the frame is seen.
    private static void AddFrame(SceneObject place)
    {
        const float Width = 600;
        const float Height = 350;
        Ui.World(place, "Window").Place(Anchor.Center).Add<SpriteMask>(m => m.Size = new Vector2(Width - 30, Height - 30) / Sprite.PixelsPerUnit);
        var frame = Ui.Holder(place, "Frame").Place(Anchor.Center, 0, 0, Width, Height);
        frame.Add<Canvas>(c => c.SortingOrder = FrameOrder);
        Bars(Palette.Ink, 0, 30);
        Bars(Palette.Paper, 5, 20);

        void Bars(Color color, float inset, float breadth)
        {
            Bar(new(0, 0), new(1, 0), new(inset, inset, inset, -inset - breadth));
            Bar(new(0, 1), new(1, 1), new(inset, -inset - breadth, inset, inset));
            Bar(new(0, 0), new(0, 1), new(inset, inset, -inset - breadth, inset));
            Bar(new(1, 0), new(1, 1), new(-inset - breadth, inset, inset, inset));

            void Bar(Vector2 low, Vector2 high, Vector4 offsets)
            {
                var bar = Ui.Fill(frame, color, "Bar");
                bar.IsTouchable = false;
                (bar.Rect.AnchorMin, bar.Rect.AnchorMax, bar.Rect.Offsets) = (low, high, offsets);
            }
        }
    }

    private static SceneObject AddWords(SceneObject panel, CharacterSelect picker)
    {
        var words = Ui.Holder(panel, "Words");
        MenuParts.Arrive(words, 0, -30);
        picker.tDescription = Ui.Text(words, "", 23, Palette.Lilac, "Description").Place(Anchor.Top, 0, -50, 600, 34);
        if (picker is MapSelect map)
        {
            // It names the singer, too.
            map.textInfo = Ui.Text(words, "", 28, Palette.Paper, "Song").Outlined(3).Place(Anchor.Top, 0, 34, 600, 100);
        }
        else
        {
            picker.tName = Ui.Text(words, "", 42, Palette.Paper, "Name").Outlined(4).Heavy().Place(Anchor.Top, 0, 4, 600, 54);
        }

        picker.nextButton = MenuParts.Click(Ui.Button(words, "menus/button-coral-rest", "SING", name: "Next")).Lettered(34).Place(Anchor.BottomRight, -12, 4, 168, 96);
        picker.nextButton.Object.GetInChildren<Text>(hidden: true)!.Stretch(54, 8, 10, 4);
        Ui.Image(picker.nextButton, "menus/watch").Place(Anchor.Left, 6, 6, 52, 52).IsTouchable = false;
        picker.nextButton.IsFirstForKeys = true;
        picker.nextButton.Object.SetActive(false);
        picker.gButtonUse = Action("menus/button-teal-rest", "CHOOSE", picker.OnPreviewUse, "Use");
        picker.gButtonUnlockAds = Action("menus/button-lantern-rest", Notices.ShowCard, picker.OnPreviewUnlockWithAds, "Unlock");
        picker.gButtonUnlockAds.Get<Button>()!.Lettered(25);
        Ui.Image(picker.gButtonUnlockAds, "menus/watch", "InUse").Place(Anchor.Left, 10, 6, 60, 60).IsTouchable = false;
        return words;

        // There is nothing to do until something is looked at.
        SceneObject Action(string sprite, string label, Action clicked, string name)
        {
            var button = MenuParts.Click(Ui.Button(words, sprite, label, clicked, name)).Place(Anchor.Bottom, 0, 4, 260, 96);
            button.IsFirstForKeys = true;
            button.Object.SetActive(false);
            return button.Object;
        }
    }

    private static void AddCells(SceneObject panel, CharacterSelect picker, Item[] items)
    {
        var line = Ui.Scroll(panel, LayoutKind.Horizontal, 8, "Items");
        (line.IsVertical, line.CentersShort) = (false, true);
        MenuParts.Arrive(line, 0, -50);
        var rect = line.Rect();
        (rect.AnchorMin, rect.AnchorMax, rect.Offsets) = (Vector2.Zero, new(1, 0), new(0, 16, 0, -200));
        line.Content!.Object.Get<LayoutGroup>()!.Padding = new(12, 0, 12, 0);
        picker.scrollRect = line;
        picker.tParentIcon = line.Content.Object;
        picker.tParentIcon.Add<KeyRow>();
        if (picker is MapSelect)
        {
            picker.tParentIcon.Add<MapSelectListLoad>(fill =>
            {
                fill.BGSelect = picker;
                fill.defaultIcon = Resources.Sprite("menus/icon-story");
                fill.cellTemplate = new Template("Stage", () => BuildCell<MapSelectCell>(null));
            });
            return;
        }

        // A look of an event can't be won while there is none.
        Item[] shown = [.. items.Where(static i => !i.IsOfEvent || LevelController.ins!.Event is not null)];
        foreach (var item in shown)
        {
            BuildCell<CharacterSelectCell>(item, shown.Length > WholeCards).SetParent(picker.tParentIcon, keepWorld: false);
        }
    }

    // A stage has its singer and its song on the label, and so more to read.
    private static SceneObject BuildCell<T>(Item? item, bool isInLongRow = false)
        where T : CharacterSelectCell, new()
    {
        T cell = new();
        bool isStage = item is null;

        // In a long row they are so narrow that an upright window cuts through one, and so one sees that the row goes on.
        var (width, size) = isStage ? (136, 58) : isInLongRow ? (104, 80) : (116, 88);
        var button = MenuParts.Click(Ui.Button(null, "menus/card", clicked: cell.OnClick, name: item?.Id ?? "Stage")).Place(Anchor.Left, 0, 0, width, 166);
        var glow = Ui.Image(button, "menus/glow", "Selected").Place(Anchor.Center, 0, 10, 180, 190);
        glow.IsTouchable = false;
        cell.gSelect = glow.Object;
        cell.image = Ui.Image(button, item?.Icon ?? "menus/icon-story", "Icon").Place(Anchor.Top, 0, isStage ? -12 : -18, size, size);
        cell.image.KeepsAspect = true;
        var label = Ui.Text(button, item?.Name ?? "", isStage ? 17 : 20, Palette.Ink, "Label").Place(Anchor.Bottom, 0, 20, width - (isStage ? 38 : 32), isStage ? 72 : 42);
        (label.Wraps, label.ShrinksToFit) = (true, true);
        cell.gLock = Ui.Image(button, "menus/lock", "Locked").Place(Anchor.TopRight, -2, -2, 46, 46).Object;
        cell.gInUse = Ui.Image(button, "menus/star-full", "InUse").Place(Anchor.TopLeft, 2, -2, 44, 44).Object;
        cell.gInUse.Add<PopIn>(p => p.from = 2.2f);
        if (item is not null)
        {
            (cell.characterModel, cell.characterName, cell.characterDescription) = (item.Id, item.Name, item.Words);
            cell.eventId = item.IsOfEvent ? LevelController.ins!.Event?.eventId ?? "" : "";
        }
        else
        {
            cell.characterDescription = ForOneSong;
        }

        button.Object.Add(cell);
        return button;
    }

    /// <summary>On a picker: tells that it opens, also when a song that was dropped on the window has opened it.</summary>
    private sealed class Opening : Component
    {
        public Action? Opened;

        protected override void OnEnable() => Opened!();
    }

    /// <summary>One tab of the room. Stages have no items here: they come from the songs.</summary>
    /// <param name="FloorY">Where a previewed item stands, from the middle of the preview.</param>
    private sealed record Kind(string Name, string Prefix, string Folder, float Scale, float FloorY, Item[] Items);

    /// <summary>Something to choose, with a word about it.</summary>
    /// <param name="IsOfEvent">The event alone hands it out.</param>
    internal sealed record Item(string Id, string Name, string Words, string? OwnIcon = null, bool IsOfEvent = false)
    {
        public string Icon => OwnIcon ?? $"singers/{Id}/icon";
    }
}
