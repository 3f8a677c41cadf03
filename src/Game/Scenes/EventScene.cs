namespace Bopster;

/// <summary>The event: its landings one above the other on the night sea, and the ferry that goes from one to the next.</summary>
internal static class EventScene
{
    private const int PageOrder = MenuParts.CanvasOrder;

    /// <summary>Above the sprites on the page.</summary>
    private const int FrontOrder = PageOrder + 10;
    private const int RewardOrder = 300;

    /// <summary>A row of the list: papers at its left, and beside them the way of the ferry.</summary>
    private const float RowWidth = 640;
    private const float LandingHeight = 124;
    private const float RaftHeight = 77;
    private const float RouteX = 556;
    private const float DotStep = 16;
    private const int MostTracks = 3;

    /// <summary>In a wide window the list stands at the left, so much larger, and the ferry at the right.</summary>
    private const float WideZoom = 1.6f;

    /// <summary>The scene bears the event's own name, whatever the package says that is.</summary>
    public static void Register(World world)
    {
        if (LevelController.ins!.Event is { } held)
        {
            world.Scenes.Register(held.eventId, Build);
        }
    }

    private static void Build(Scene scene)
    {
        var canvas = Ui.Canvas("Event", PageOrder, CanvasSpace.Camera);
        MenuCamera.Add(scene, canvas);
        scene.Add("GameStatic").Add<GameStatic>();
        scene.Add("Music").Add<MenuMusic>(m => m.tune = "hub");
        ChallengeRoad.AddNight(canvas, 0.86f, 0.77f);

        var page = Ui.Holder(canvas, "Page");
        var list = Ui.Scroll(page, LayoutKind.Vertical, 0, "Landings");
        var ferry = AddFerry(list.Content!.Object, 0.5f);
        ferry.Add<LayoutElement>(static e => e.IsIgnored = true);
        var aside = AddFerry(page, 2.2f);
        var front = Ui.Holder(Ui.Canvas(scene, "Front", FrontOrder, CanvasSpace.Camera), "Front");
        var top = Ui.Holder(front, "Top");
        EventController controller = new()
        {
            delayLoadingTime = MenuParts.LoadingSeconds,
            txtName = MenuParts.Sign(top, "", 424).Object.GetInChildren<Text>(hidden: true)!,
            scrollbar = list,
            tListHolder = list.Content.Object,
            gWeekItem = new Template("Landing", BuildLanding),
            gRewardItem = new Template("Raft", BuildRaft),
            gRewardReceive = AddReward(scene),
            route = list.Object.Add<FerryRoute>(r => r.ferry = ferry.Transform),
        };
        MenuParts.Round(front, "menus/back", "Quit", controller.OnClickQuit).Place(Anchor.TopLeft, 10, -20);
        var buttons = Ui.Holder(front, "Buttons");
        var next = MenuParts.Click(Ui.Button(buttons, "menus/button-lantern-rest", "", controller.OnClickNext, "Next")).Lettered(44).Place(Anchor.Center, 0, 0, 290, 100);
        next.IsFirstForKeys = true;
        controller.txtNext = next.Object.GetInChildren<Text>(hidden: true)!;
        BoostSheet.AddButton(buttons).Place(Anchor.Center, -196, 2);
        MenuParts.KeepAboveStrip(canvas, page, front);
        scene.Add(canvas.Object);
        scene.Add("EventController").Add(controller);
        Notices.Add(scene);
        Arrangement.Of(page, wide => Arrange(list.Rect(), ferry, aside, top, buttons, wide));
    }

    private static void Arrange(RectTransform list, SceneObject ferry, SceneObject aside, SceneObject top, SceneObject buttons, bool wide)
    {
        float zoom = wide ? WideZoom : 1;
        list.Pivot = Vector2.Zero;
        (list.AnchorMin, list.AnchorMax) = (Vector2.Zero, new(wide ? 0 : 1, 1 / zoom));
        list.Offsets = wide ? new(10, 0, -10 - RowWidth, 140 / zoom) : new(0, 140, 0, 226);
        list.LocalScale = new(zoom, zoom, 1);
        ferry.SetActive(!wide);
        aside.SetActive(wide);
        aside.Place(new(0.79f, 0.34f));
        top.Rect().AnchorMax = new(wide ? 0.54f : 1, 1);
        buttons.Place(wide ? new(0.81f, 0) : Anchor.Bottom, 0, wide ? 130 : 74, 0, 0);
        buttons.Transform.LocalScale = new(wide ? 1.4f : 1);
    }

    // The boat rocks, and the oar goes with the beat.
    private static SceneObject AddFerry(SceneObject parent, float size)
    {
        const float Waterline = -0.35f;
        var place = Ui.World(parent, "Ferry").Place(Anchor.Center, 0, 0, 0, 0);
        var boat = MenuParts.Figure("nells-ferry", PageOrder + 1);
        boat.Transform.LocalScale = new(size);
        boat.Transform.LocalY = Waterline * size;
        boat.SetParent(place, keepWorld: false);
        MenuParts.Sway(boat.Transform, 1.5f, 1.2f);
        MenuParts.Sway(boat.Find("oar-part")!.Transform, 5, 60f / MenuBeat.TuneBpm);
        return place;
    }

    private static SceneObject BuildLanding()
    {
        WeekEventItem item = new();
        var row = Row("Landing", LandingHeight, item, "event/landing", 16, 462);
        item.imgSinger = Ui.Image(row, "singers/juno/icon", "Singer").Place(Anchor.TopLeft, 28, -4, 88, 88);
        item.txtName = MenuParts.Label(row, "", 26, Palette.Ink, name: "Name").Heavy().Place(Anchor.TopLeft, 126, -9, 246, 34);
        item.txtName.ShrinksToFit = true;
        item.listTxtTrackName = [.. Enumerable.Range(0, MostTracks).Select(i =>
            MenuParts.Label(row, "", 18, Palette.Plum, name: "Track").Place(Anchor.TopLeft, 126, -39 - (i * 19), 300, 21))];
        item.imgHardMode = Ui.Image(row, "menus/pill", "Difficulty").Place(Anchor.TopLeft, 376, -10, 92, 34);
        item.txtHardMode = Ui.Text(item.imgHardMode, "", 17, Palette.Ink).Heavy().Place(Anchor.Center, 0, 1);
        AddCheck(row, item, 446, -66, 54);
        Ui.Image(row, "challenge/float", "Buoy").Place(Anchor.Left, RouteX - 20, 0, 34, 34);
        row.Add(item);
        return row;
    }

    private static SceneObject BuildRaft()
    {
        WeekEventItem item = new() { type = WeekEventItem.ItemType.reward, gPrefabRewardItem = new Template("Reward", BuildReward) };
        var row = Row("Raft", RaftHeight, item, "event/raft", 56, 390);
        var rewards = Ui.Layout(row, LayoutKind.Horizontal, 108, "Rewards").Place(Anchor.Left, 84, 4, 330, 60);
        (rewards.FitsContent, rewards.Horizontal) = (false, Align.Start);
        item.tRewardHolder = rewards;
        AddCheck(row, item, 420, -20, 44);
        row.Add(item);
        return row;
    }

    private static SceneObject BuildReward()
    {
        var icon = Ui.Image(null, "singers/nell/icon", "Reward").Place(Anchor.Left, 0, 0, 56, 56);
        icon.KeepsAspect = true;
        icon.Object.Add<LayoutElement>(e => e.PreferredWidth = 56);
        MenuParts.Label(icon, "", 17, Palette.Lantern, name: "Kind").Outlined(3).Heavy().Place(Anchor.Left, 62, -12);
        MenuParts.Label(icon, "", 18, Palette.Paper, name: "Name").Outlined(3).Heavy().Place(Anchor.Left, 62, 12);
        return icon;
    }

    // The paper of a row, the same as long as it is out of reach, its light, and its piece of the way.
    private static SceneObject Row(string name, float height, WeekEventItem item, string sprite, float left, float width)
    {
        var row = Ui.Holder(null, name).Place(Anchor.Top, 0, 0, RowWidth, height);
        item.gGlow = Ui.Image(row, "menus/glow", "Light").Place(Anchor.Left, left - 60, 0, width + 120, height + 110).Object;
        Ui.Image(row, sprite, "Paper").Place(Anchor.Left, left, -3, width, height + 6);
        item.gAhead = Ui.Image(row, sprite + "-ahead", "Ahead").Place(Anchor.Left, left, -3, width, height + 6).Object;
        item.gNext = Ui.Holder(row, "Way").Place(Anchor.BottomLeft, RouteX, 0, 0, 0);
        for (float y = DotStep / 2; y < height; y += DotStep)
        {
            Ui.Image(item.gNext, "menus/plate", "Dot").Place(Anchor.Center, 0, y, 8, 10).IsTouchable = false;
        }

        return row;
    }

    private static void AddCheck(SceneObject row, WeekEventItem item, float x, float y, float size)
    {
        item.gFinished = Ui.Image(row, "boosts/packed", "Finished").Place(Anchor.TopLeft, x, y, size, size).Object;
        item.gFinished.Add<PopIn>();
    }

    private static RewardPopup AddReward(Scene scene)
    {
        const int FrontOfLight = RewardOrder + 20;
        var canvas = Ui.Canvas(scene, "Reward", RewardOrder, CanvasSpace.Camera);
        var panel = Ui.Holder(canvas, "Panel");
        Ui.Fill(panel, Palette.Night with { A = 0.94f }, "Dusk");
        GameResultScene.Celebrate(Ui.World(panel, "Light").Place(Anchor.Center, 0, 0, 0, 0), RewardOrder);
        var front = Ui.Holder(panel, "Words");
        front.Add<Canvas>(c => c.SortingOrder = FrontOfLight);
        var page = Ui.Holder(front, "Page").Place(Anchor.Center, 0, 0, 0, 0);
        var raft = Ui.Image(page, "event/raft", "Raft").Place(Anchor.Center, 0, -160, 424, 110);
        MenuParts.Arrive(raft, 0, -500);
        var popup = panel.Add<RewardPopup>(p =>
        {
            p.txtWeek = Ui.Text(page, "", 40, Palette.Lantern).Outlined(5).Heavy().Place(Anchor.Center, 0, 468);
            Ui.Text(page, "brings home", 26, Palette.Paper).Outlined(4).Place(Anchor.Center, 0, 428);
            p.txtName = Ui.Text(page, "", 76, Palette.Lantern).Outlined(8).Heavy().Place(Anchor.Center, 0, -272);
            p.txtName.Object.Add<PopIn>(n => n.after = 0.6f);
            p.txtUse = Ui.Text(page, "", 26, Palette.Paper).Outlined(4).Place(Anchor.Center, 0, -330);
            p.raft = Ui.World(page, "Look").Place(Anchor.Center, 0, -128, 0, 0);
            p.sortingOrder = FrontOfLight + 1;
        });
        panel.SetActive(false);
        return popup;
    }
}
