namespace Bopster;

/// <summary>The song browser: tabs and a search above one long list of paper rows.</summary>
internal static class SongsScene
{
    /// <summary>In an upright window the search hangs below the sign, in a wide one beside it.</summary>
    private const float TopBar = 314;
    private const float WideTopBar = 236;
    private const float WideZoom = 1.1f;

    /// <summary>In a wide window the player's singer waits beside the list, in so much room.</summary>
    private const float SingerWidth = 400;

    private const float ToolWidth = 82;

    /// <summary>In an upright window the line that tells what a mode is like needs so much room.</summary>
    private const float TellingHeight = 26;

    public static void Build(Scene scene) => Build<SongUI>(scene, GameMode.FreePlay);

    /// <summary>The same browser for the songs of another mode, with rows of its own.</summary>
    /// <param name="tools">Buttons beside the tabs, for what else the mode lets the player choose.</param>
    public static void Build<TRow>(Scene scene, GameMode mode, params Tool[] tools)
        where TRow : SongUI, new()
    {
        var canvas = Ui.Canvas("Songs", MenuParts.CanvasOrder);
        MenuCamera.Add(scene, canvas);
        MenuParts.Wall(canvas, "walls/songs");

        var page = Ui.Holder(canvas, "Page");
        var list = canvas.Object.Add<ListSongController>();
        scene.Add("GameStatic").Add<GameStatic>(s => s.listSongController = list);
        scene.Add("Music").Add<MenuMusic>(m => m.tune = "hub");
        list.songTemplate = new Template("Song", () => SongRow.Build<TRow>(mode));
        list.textNoticeTemplate = new Template(
            "Notice", () => BuildNotice(Notices.WatchCard + " to sing one of these" + (mode == GameMode.FreePlay ? ", or open it in the story" : "")));
        var body = Ui.Holder(page, "Body");
        list.scroller = Ui.Make<RecyclingList>(body, "List", l => l.Padding = 14);
        MenuParts.Arrive(list.scroller, 60, 0);
        SongRow.FitList(list.scroller.Rect(), right: 46, top: 0);
        list.informText = Ui.Text(body, "No song or singer by that name.", 30, Palette.Paper, "Nothing").Place(Anchor.Center, 0, 60, 560, 80);
        list.informText.Object.SetActive(false);
        list.verticalSlider = MenuParts.ListRope(body);

        var controller = new SceneObject("FreePlayController").Add<FreePlayController>(c =>
        {
            c.gameMode = mode;
            c.listSongController = list;
            c.delayLoadingTime = MenuParts.LoadingSeconds;
        });
        var bar = AddTopBar(page, controller, list, PlayMode.Of(mode), tools);
        MenuParts.KeepAboveStrip(canvas, page);
        scene.Add(canvas.Object);
        scene.Add(controller.Object);
        Notices.Add(scene);
        var singer = AddSinger(scene);
        Arrangement.Of(canvas, wide =>
        {
            MenuParts.Enlarge(page, MenuParts.Zoom(page, wide, WideZoom, width: 1040));
            float top = wide ? WideTopBar : TopBar + (PlayMode.Of(mode).Card is null ? 0 : TellingHeight);
            bar.Rect().SizeDelta = new(0, top);
            body.Stretch(0, 0, wide ? SingerWidth : 0, top);
            singer.SetActive(wide);
        });
    }

    // Taps a foot to the tune while the player looks for a song.
    private static SceneObject AddSinger(Scene scene)
    {
        const float Scale = 1.6f;
        const float FloorY = 90;
        var canvas = Ui.Canvas(scene, "Waiting", MenuParts.CanvasOrder, CanvasSpace.Camera);
        var floor = Ui.World(canvas, "Floor").Place(Anchor.BottomRight, -(SingerWidth * WideZoom / 2) - 10, FloorY, 0, 0);
        string chosen = StorageRegistry.Instance.GetLoadoutStore().GetInUseCharacter();
        var template = Resources.Load<Template>("chars/" + chosen) ?? Resources.Load<Template>("chars/" + SingerIds.DefaultPlayer);
        var singer = template!.Create<Character>(floor);
        float facing = singer.isBoyfriendPrefab ? Scale : -Scale;
        singer.Transform.LocalScale = new(facing, Scale, 1);

        // Tails and loudspeakers count too: the whole drawing stands in the middle.
        var pose = singer.spriteRenderer!.Sprite?.Box ?? Vector4.Zero;
        singer.Transform.LocalPosition = new(-(pose.X + pose.Z) / 2 * facing, 0, 0);
        singer.spriteRenderer!.SortingOrder = MenuParts.CanvasOrder + 1;
        floor.Add<MenuBeat>(beat => beat.listTick = [singer.Object]);
        return canvas;
    }

    private static SceneObject AddTopBar(SceneObject page, FreePlayController controller, ListSongController list, PlayMode mode, Tool[] tools)
    {
        const float SignWidth = 290, IconSize = 74, TabsHeight = 101, SearchHeight = 71, BesideButton = 106, Edge = 18;
        var bar = Ui.Holder(page, "Top").Place(Anchor.Top, 0, 0, 640, TopBar);
        var rect = bar.Rect();
        (rect.AnchorMin, rect.AnchorMax) = (new(0, 1), new(1, 1));
        var search = Ui.Input(bar, "menus/search", "Song or singer", 28, 70, "Search");
        HangRope(Anchor.TopLeft, 88);
        HangRope(Anchor.TopRight, -88);
        var sign = MenuParts.Sign(bar, mode.Title.ToUpperInvariant(), SignWidth);
        Ui.Image(sign, mode.Card?.Icon ?? "menus/icon-free-play", "Icon").Place(Anchor.Left, -IconSize * 0.6f, 10, IconSize, IconSize).KeepsAspect = true;
        var telling = Ui.Text(bar, mode.Card?.Description ?? "", 23, Palette.Lilac, "Telling").Outlined(4, Palette.Ink);
        (telling.Wraps, telling.ShrinksToFit) = (true, true);
        var back = MenuParts.Round(bar, "menus/back", "Back", controller.OnBackButtonClick);
        var boosts = BoostSheet.AddButton(bar);
        var tabs = Ui.Scroll(bar, LayoutKind.Horizontal, 8, "Tabs");
        var tabsRect = tabs.Rect();
        (tabsRect.AnchorMin, tabsRect.AnchorMax) = (Vector2.Zero, new(1, 0));
        float toolsWidth = tools.Length * ToolWidth;
        var toolsPlace = Ui.Holder(bar, "Tools");
        for (int i = 0; i < tools.Length; i++)
        {
            var button = MenuParts.Click(Ui.Button(toolsPlace, "menus/card", clicked: tools[i].Open, name: tools[i].Name));
            button.Place(Anchor.Left, i * ToolWidth, 0, ToolWidth - 6, 86);
            var icon = Ui.Image(button, tools[i].Icon).Place(Anchor.Center, 0, 10, 52, 52);
            (icon.KeepsAspect, icon.IsTouchable) = (true, false);
            MenuParts.Caption(button.Object, tools[i].Word, 2);
        }

        Arrangement.Of(bar, wide =>
        {
            float right = wide && mode.HasBoosts ? BesideButton : Edge, y = wide ? 42 : mode.Card is null ? 119 : 119 + TellingHeight;
            back.Place(Anchor.TopLeft, 10, wide ? -34 : -20);
            boosts.Place(Anchor.TopRight, -10, wide ? -34 : -20);
            sign.Place(wide ? Anchor.TopRight : Anchor.Top, wide ? -right : 0, 14);
            var place = search.Rect();
            (place.AnchorMin, place.AnchorMax) = (new(0, 1), Vector2.One);
            place.Offsets = new(wide ? BesideButton : Edge, -y - SearchHeight, wide ? right + SignWidth + (IconSize / 2) : right + toolsWidth, y);
            telling.Place(wide ? Anchor.BottomRight : Anchor.Top, wide ? -20 : 0, wide ? -90 : -110, wide ? SingerWidth - 40 : 604, wide ? 70 : TellingHeight);
            tabsRect.Offsets = new(0, 5, wide ? toolsWidth : 0, -TabsHeight - 5);
            toolsPlace.Place(wide ? Anchor.BottomRight : Anchor.TopRight, wide ? 0 : -10, wide ? 16 : 8 - y, toolsWidth, 86);
        });
        search.Label!.Object.Parent!.Stretch(70, 0, 70, 0);
        search.IsWaiting = true;
        var cross = MenuParts.Click(Ui.Button(search, "menus/close", clicked: Clear, name: "ClearSearch")).Place(Anchor.Right, -8, 0, 54, 54);
        cross.IsRound = true;
        cross.Object.SetActive(false);
        search.Changed += written =>
        {
            cross.Object.SetActive(written.Length > 0);
            list.searchSongValueChange();
        };

        list.searchInputField = search;

        tabs.IsVertical = false;
        tabs.Content!.Object.Get<LayoutGroup>()!.Padding = new(14, 0, 14, 0);
        tabs.Content.Object.Add<FreePlayTabHeaderController>(t =>
        {
            t.listSongController = list;
            t.tabAllTemplate = t.tabNewTemplate = new Template("Tab", static () => BuildTab(null));
            t.tabFavoriteTemplate = new Template("Tab", static () => BuildTab("menus/heart-full"));
            t.tabWeekTemplate = new Template("Tab", static () => BuildTab("singers/juno/icon"));
        });
        Line(Palette.Ink, -4, 5);
        Line(Color.Hex("#0B8A8C"), 0, 6);
        Line(Palette.Teal, 6, 8);
        return bar;

        void Clear()
        {
            search.Content = "";
            search.Focus();
        }

        void HangRope(Vector2 anchor, float x)
        {
            var end = Ui.Holder(search.Object, "Rope").Place(anchor, x, 0, 0, 0);
            end.Transform.Angle = 90;
            for (int i = 0; i < 2; i++)
            {
                Ui.Image(end, "menus/rope").Place(Anchor.Left, i * 76).IsTouchable = false;
            }
        }

        void Line(Color color, float y, float height)
        {
            var rect = Ui.Fill(bar, color, "Edge").Rect;
            (rect.AnchorMin, rect.AnchorMax, rect.Offsets) = (Vector2.Zero, new(1, 0), new(0, y, 0, -y - height));
        }
    }

    /// <summary>A button with a picture and a word on it.</summary>
    internal sealed record Tool(string Name, string Word, string Icon, Action Open);

    private static SceneObject BuildTab(string? sprite)
    {
        const float Height = 90;

        // So a narrow window cuts through the picture of a tab, and one sees that there are more.
        float width = sprite is null ? 104 : 146;
        var tab = Ui.Make<Button>(null, "Tab").Place(Anchor.BottomLeft, 0, 0, width, Height);
        var paper = Ui.Image(tab, "menus/tab-off", "Off").Stretch(0, 0, 0, 14);
        var lit = Ui.Image(tab, "menus/tab-teal", "On").Stretch();
        var icon = sprite is null ? null : Ui.Image(tab, sprite, "Icon").Place(Anchor.Left, 12, -6, 46, 46);
        var label = Ui.Text(tab, "", 23, Palette.Ink, "Label").Outlined(3).Heavy().Stretch(sprite is null ? 10 : 60, 4, 10, 14);
        label.ShrinksToFit = true;
        tab.Object.Add<LayoutElement>(e => e.PreferredWidth = width);
        tab.Target = lit;
        MenuParts.Click(tab);
        tab.Object.Add<FreePlayTabHeader>(t =>
        {
            t.text = label;
            t.icon = icon;
            t.listObjActive = [lit.Object];
            t.objInActive = paper.Object;
        });
        return tab.Object;
    }

    private static SceneObject BuildNotice(string words)
    {
        var (row, sheet) = SongRow.Sheet("Notice", 120);
        Ui.Image(sheet, "menus/row-notice").Stretch(10, 2, 10, 2);
        Ui.Text(sheet, words, 21, Color.Hex("#5C2A4A")).Stretch(40, 0, 40, 0).ShrinksToFit = true;
        return row;
    }
}
