namespace Bopster;

/// <summary>The hub: the story, free play, the other modes and the dressing room, pinned to a wall of planks.</summary>
internal static class HubScene
{
    private const float Width = 580;
    private const float StoryHeight = 440;
    private const float Gap = 14;
    private const float CardHeight = 144;
    private const float CardWidth = 590;
    private const float NarrowWidth = (CardWidth - Gap) / 2;

    public static void Build(Scene scene)
    {
        var canvas = Ui.Canvas("Hub", MenuParts.CanvasOrder);
        MenuCamera.Add(scene, canvas);
        scene.Add("GameStatic").Add<GameStatic>();

        // Shows nothing itself, but the weeks that are announced have to be known here.
        scene.Add("Promotions").Add<BannerAds>(b => (b.id, b.isLoadFromServer) = ("hub", true));
        GossipLine.News = static () => LevelController.ins?.SongAfterStory is { } song ? $"They say {song.singer} has a new song. Listen in free play." : null;
        MenuParts.Wall(canvas, "walls/hub");
        MenuParts.Lanterns(canvas, hasLeft: false, hasRight: LevelController.ins!.Event is null);

        ModeSelectController hub = new()
        {
            music = scene.Add("Music").Add<MenuMusic>(m => m.tune = "hub"),
            delayLoadingTime = MenuParts.LoadingSeconds,
        };
        var cards = Ui.Holder(canvas, "Cards");
        var card = AddStory(cards, hub);
        var looks = DressingRoom.Add(scene, () => ClearTheWay(hub));
        hub.ownSong = OwnSongPanel.Add(scene, looks.Singers, looks.Room);
        var others = AddOthers(cards, hub, looks.Singers, hub.ownSong, AddModeWarning(scene));
        MenuParts.Sign(canvas, "TONIGHT");
        MenuParts.Round(canvas, "menus/back", "Back", hub.OnClickHome).Place(Anchor.TopLeft, 10, -20);
        MenuParts.Round(canvas, "menus/settings", "Settings", SettingsScreen.Open).Place(Anchor.TopRight, -10, -20);
        AddPennant(canvas, hub);
        var story = StoryPanel.Add(scene, hub);
        var badges = BadgeWall.Add(scene, canvas.Object, hub, cards);
        MenuParts.KeepAboveStrip(canvas, [cards, story, badges, .. looks.Pickers]);
        MenuParts.ArriveAfter(hub.weekSelect!.Object, cards);
        MenuParts.ArriveAfter(looks.Room, cards);

        scene.Add(canvas.Object);
        var controller = new SceneObject("ModeSelectController");
        controller.Add(hub);
        scene.Add(controller);
        Notices.Add(scene);
        BadgeNotice.AddBelated(scene);
        SupportScreen.AddNotice(scene);
        Arrangement.Of(canvas, wide =>
        {
            MenuParts.Enlarge(cards, MenuParts.Zoom(cards, wide, most: 1.5f, width: 1340));
            card.Place(wide ? Anchor.Center : Anchor.Top, wide ? -330 : 0, wide ? -30 : -128, Width, StoryHeight);
            others.Place(wide ? Anchor.Center : Anchor.Top, wide ? 330 : 0, wide ? -30 : -590, Width, wide ? StoryHeight : 540);
            others.Vertical = wide ? Align.Middle : Align.End;
        });
    }

    // A song can be dropped on the window whatever is open, and leads to the dressing room.
    private static void ClearTheWay(ModeSelectController hub)
    {
        World.Current.Scenes.Find<SettingController>()?.Object.Destroy();
        World.Current.Scenes.Find<CustomerSupportController>()?.Object.Destroy();
        hub.achievement!.SetActive(false);
        if (hub.weekSelect is { Object.ActiveSelf: true })
        {
            hub.OnClickCloseStory();
        }
    }

    // Hangs out as long as there is an event, and leads to it.
    private static void AddPennant(SceneObject canvas, ModeSelectController hub)
    {
        if (LevelController.ins!.Event is { } held)
        {
            // "The Night Regatta" is the Regatta for short.
            var pennant = HangBesideSign(canvas, 1, "Event", held.eventName.Split(' ')[^1], "menus/icon-event", () => hub.OnClickEvent(held.eventId));
            MenuParts.Sway(pennant.Transform, 4, 1.7f);
        }
    }

    /// <summary>A picture with its word at the left (-1) or the right (1) of the sign; larger where there is room.</summary>
    public static Button HangBesideSign(SceneObject canvas, int side, string name, string word, string sprite, Action clicked)
    {
        var place = Ui.Holder(canvas, name + "Place");
        var button = MenuParts.Click(Ui.Button(place, sprite, clicked: clicked, name: name)).Place(Anchor.Top, 0, 0, 82, 82);
        MenuParts.Caption(button.Object, word, -4);
        Arrangement.Of(place, wide =>
        {
            place.Place(Anchor.Top, side * (wide ? 205 : 180), -30, 0, 0);
            place.Transform.LocalScale = new(wide ? 1.25f : 1);
        });
        return button;
    }

    // The card of the story shows the week that waits to be sung.
    private static SceneObject AddStory(SceneObject cards, ModeSelectController hub)
    {
        var catalogue = LevelController.ins!.songData;
        int reached = Math.Min(LoadoutStore.PlainStoryWeek, LevelController.ins.LastStoryWeek);
        var song = catalogue.listSong.Find(s => s.week == reached) ?? catalogue.listSong[^1];
        string name = catalogue.listWeekPoster.Find(p => p.weekId == song.weekId)?.title ?? song.singer;
        var place = Ui.Holder(cards, "StoryCard");
        var card = HangingPaper.Hang(place);
        Ui.Image(card, "menus/panel-hung", "Paper").Stretch(-6, -14, -6, -30);
        Ui.Image(card, "posters/story-" + song.weekId, "Picture").Place(Anchor.Top, 0, -20);
        Ui.Image(card, "posters/title-story", "Title").Place(Anchor.BottomLeft, 16, 72);
        AddDots(card, song.week, LevelController.ins.LastStoryWeek + 1);
        string next = LevelController.ins.IsWeekUnlockHardMode(GameMode.StoryMode, song.week) ? "hard" : "normal";
        string waits = LevelController.ins.IsStoryTold ? $"Now all of it on {next}?" : $"<color=#C4304F>Week {song.week + 1}</color>  {name}";
        MenuParts.Label(card, waits, 28, Palette.Ink, name: "Week").Heavy().Place(Anchor.BottomLeft, 26, 34, 330, 34);
        var button = MenuParts.Click(Ui.Button(card, "menus/button-coral-rest", "SING ON", SingOn, "Story")).Lettered(40);
        button.Place(Anchor.BottomRight, -16, 24, 208, 100).IsFirstForKeys = true;
        button.Reaching(Width - 208 - 16, 24, 16, StoryHeight - 100 - 24);
        MenuParts.Arrive(place, 0, 60);
        return place;

        // A song of another week may have been played since; the button promises the week on the card.
        void SingOn()
        {
            LevelController.ins!.currentWeek = song.week;
            hub.OnClickStoryMode();
        }
    }

    // One for each week, lit up to the one that waits.
    private static void AddDots(SceneObject card, int week, int count)
    {
        const int Most = 6;
        for (int i = 0; i < count && count <= Most; i++)
        {
            var dot = Ui.Image(card, i <= week ? "menus/dot-on" : "menus/dot-off").Place(Anchor.BottomLeft, 226 + (i * 27), 96);
            dot.Color = i == week && !LevelController.ins!.IsStoryTold ? Color.Hex("#FF8A8A") : Color.White;
        }
    }

    private static LayoutGroup AddOthers(SceneObject cards, ModeSelectController hub, CharacterSelect singers, RhythmDataConverter ownSong, SomethingWentWrong modeWarning)
    {
        var column = Ui.Layout(cards, LayoutKind.Vertical, Gap, "Others").Place(Anchor.Top, 0, -590, Width, 540);
        column.FitsContent = false;
        WideCard(column, new("FreePlay", "menus/icon-free-play", "FREE PLAY", "Pick a song, any singer, any night", "menus/play-coral", hub.OnClickFreePlay));

        // With the small cards of the modes there is room for two of the others side by side.
        bool hasModes = AddModes(column, hub, modeWarning);
        var rest = Ui.Layout(column, LayoutKind.Grid, Gap, "Rest").Place(Anchor.Top, 0, 0, CardWidth, CardHeight);
        rest.CellSize = new(hasModes ? NarrowWidth : CardWidth, CardHeight);
        Func<SceneObject, Way, SceneObject> add = hasModes ? NarrowCard : WideCard;
        hub.gCharacterButton = add(rest, new("Looks", "menus/icon-looks", "LOOKS", "Singers, stages, lanterns", "menus/play-violet", singers.Open));
        add(rest, new("OwnSong", "menus/gift", "YOUR SONG", "Any music you have, on any stage", "menus/play-teal", ownSong.StartLoadData));
        return column;
    }

    // Tells which week opens a mode.
    private static SomethingWentWrong AddModeWarning(Scene scene)
    {
        var (panel, sheet) = MenuParts.Note(scene, "ModeWarning", 330);
        Ui.Image(sheet, "menus/lock").Place(Anchor.Top, 0, 30, 110, 110).IsTouchable = false;
        var words = Ui.Text(sheet, "", 27, Palette.Ink).Stretch(60, 40, 60, 92);
        words.Wraps = true;
        return panel.Add<SomethingWentWrong>(w => w.txtContent = words);
    }

    // Small cards on a line, one for each mode that is switched on.
    private static bool AddModes(SceneObject column, ModeSelectController hub, SomethingWentWrong warning)
    {
        var modes = PlayMode.All.Where(static m => m.Card is not null).ToArray();
        int count = modes.Count(static m => ObjectEnableController.IsOn(m.Card!.Switch));
        if (count == 0)
        {
            return false;
        }

        const float Height = 150;
        const float LineGap = 4;
        float width = Math.Min(112, ((Width + LineGap) / count) - LineGap);
        var place = Ui.Holder(column, "Modes").Place(Anchor.Top, 0, 0, Width, Height);
        MenuParts.Rope(place, -6, copies: 8);
        var line = Ui.Layout(place, LayoutKind.Horizontal, LineGap, "Line").Stretch();
        line.FitsContent = false;
        foreach (var mode in modes)
        {
            var card = MenuParts.Click(Ui.Button(line, "menus/card", clicked: () => hub.Open(mode.Mode), name: mode.Name)).Place(Anchor.Center, 0, 0, width, Height);
            Ui.Image(card, mode.Card!.Icon).Place(Anchor.Center, 0, 10, width - 20, width - 20).IsTouchable = false;
            Ui.Image(card, "menus/peg").Place(Anchor.Top, 0, 18, 34, 38).IsTouchable = false;
            var words = Ui.Text(card, mode.Title, 18, Palette.Paper).Outlined(3).Place(Anchor.Bottom, 0, 16, width - 10, 26);
            words.ShrinksToFit = true;
            card.Object.Add<ObjectEnableController>(o => o.name = mode.Card.Switch);
            card.Object.Add(new ModeLocker(mode.Mode)
            {
                lockIcon = Ui.Image(card, "menus/lock", "Locked").Place(Anchor.Center, 0, 10, 64, 64).Object,
                modeWarning = warning,
            });
        }

        MenuParts.Arrive(place, 60, 0, 0.1f);
        return true;
    }

    private static SceneObject WideCard(SceneObject parent, Way way)
    {
        var card = MakeCard(parent, way, CardWidth);
        Ui.Image(card, way.Icon).Place(Anchor.Left, 32, 6, 108, 108).IsTouchable = false;
        Line(card, way.Title, 52, Palette.Ink).Heavy().Stretch(160, 58, 120, 22);
        Line(card, way.Words, 23, Palette.SoftInk).Stretch(162, 30, 120, 80);
        Ui.Image(card, way.Arrow).Place(Anchor.Right, -26, 6).IsTouchable = false;
        return card;
    }

    private static SceneObject NarrowCard(SceneObject parent, Way way)
    {
        var card = MakeCard(parent, way, NarrowWidth);
        Ui.Image(card, way.Icon).Place(Anchor.Left, 18, 6, 84, 84).IsTouchable = false;
        Line(card, way.Title, 30, Palette.Ink).Heavy().Stretch(108, 64, 16, 20);
        Line(card, way.Words, 17, Palette.SoftInk).Stretch(110, 24, 16, 74).Wraps = true;
        return card;
    }

    // The whole card is the button; what is drawn on it shows where it leads.
    private static SceneObject MakeCard(SceneObject parent, Way way, float width)
    {
        var card = MenuParts.Click(Ui.Button(parent, "menus/row", clicked: way.Clicked, name: way.Name)).Place(Anchor.Top, 0, 0, width, CardHeight);
        MenuParts.Arrive(card, 60, 0, 0.04f * (1 + parent.Children.Count), turn: 3);
        return card;
    }

    private static Text Line(SceneObject card, string words, float size, Color color)
    {
        var line = MenuParts.Label(card, words, size, color);
        line.ShrinksToFit = true;
        return line;
    }

    /// <summary>Somewhere the hub leads to, and what its card says.</summary>
    private sealed record Way(string Name, string Icon, string Title, string Words, string Arrow, Action Clicked);
}
