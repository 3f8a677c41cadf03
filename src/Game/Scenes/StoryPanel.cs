using System.Globalization;

namespace Bopster;

/// <summary>The story in the hub: one week on a sheet of paper, and all weeks as lanterns on a line to the lighthouse.</summary>
internal static class StoryPanel
{
    /// <summary>The wall and the sheet, then the singer in front of the picture, then what is written over both.</summary>
    private const int SheetOrder = MenuParts.CanvasOrder + 1;
    private const int SingerOrder = SheetOrder + 50;
    private const int LetteringOrder = SingerOrder + 10;

    /// <summary>Adds the panel, closed, and answers what must stay above the strip at the bottom.</summary>
    public static SceneObject Add(Scene scene, ModeSelectController hub)
    {
        var canvas = Ui.Canvas("Story", SheetOrder, CanvasSpace.Camera);
        var panel = Ui.Holder(canvas, "StoryPanel");
        MenuParts.Wall(panel, "walls/weeks");
        WeekSelect weeks = new();
        hub.weekSelect = weeks;

        var front = Ui.Holder(panel, "Front");
        var neighbours = AddNeighbours(front);
        var sheet = AddSheet(front, hub, weeks);
        var previous = MenuParts.Click(Ui.Button(front, "menus/stepper-left", clicked: weeks.PrevWeek, name: "PreviousWeek"));
        var next = MenuParts.Click(Ui.Button(front, "menus/stepper-right", clicked: weeks.NextWeek, name: "NextWeek"));
        weeks.bPMTick = panel.Add<MenuBeat>();
        var strip = AddStrip(front);
        weeks.title = MenuParts.Sign(panel, "", 330).Object.GetInChildren<Text>(hidden: true);
        MenuParts.Round(panel, "menus/back", "CloseStory", hub.OnClickCloseStory).Sounding(ButtonSoundType.se_bt_cancel).Place(Anchor.TopLeft, 10, -20);
        panel.Add(weeks);
        panel.SetActive(false);
        scene.Add(canvas.Object);
        Arrangement.Of(panel, wide =>
        {
            MenuParts.Enlarge(front, MenuParts.Zoom(front, wide, most: 1.15f, width: 1700));
            sheet.Place(wide ? Anchor.Center : Anchor.Top, wide ? -400 : 0, wide ? 16 : -132, 486, 720);
            neighbours.SetActive(!wide);
            previous.Place(Anchor.Center, wide ? -690 : -280, wide ? 60 : 150);
            next.Place(Anchor.Center, wide ? -110 : 280, wide ? 60 : 150);
            strip.Transform.LocalScale = new(wide ? 1.35f : 1);
            strip.Place(wide ? Anchor.Center : Anchor.Bottom, wide ? 400 : 0, 0, 640, 190);
        });
        return front;
    }

    /// <summary>
    /// The sheet of each week, by the week's id: its singer, its name and its songs. Weeks without a poster, such as those of
    /// a downloaded pack, share the one called "Default".
    /// </summary>
    public static void Register(World world)
    {
        const string Folder = "weekselect/";
        world.Resources.Register(Folder + "Default", new Template("Default", static () => BuildWeek(null)));
        world.Resources.AddLoader(path =>
            path.StartsWith(Folder, StringComparison.Ordinal)
            && world.Resources.Load<SongData>("songs/catalogue")?.listWeekPoster.Find(p => p.weekId == path[Folder.Length..]) is { } poster
                ? new Template(poster.weekId, () => BuildWeek(poster)) : null);
    }

    /// <summary>All weeks on a line, with how far the player has come.</summary>
    public static SceneObject AddStrip(SceneObject panel)
    {
        var strip = Ui.Holder(panel, "Strip").Place(Anchor.Bottom, 0, 0, 640, 190);
        var lighthouse = Ui.Image(strip, "menus/lighthouse").Place(Anchor.BottomRight, 6, -50);
        lighthouse.IsTouchable = false;
        var lit = Ui.Image(lighthouse, "menus/lighthouse-lit", "Lit").Place(Anchor.Bottom);
        lit.IsTouchable = false;
        var progress = Ui.Slider(strip, "menus/slider-track", "menus/slider-fill", null, "Progress").Place(Anchor.Top, -30, -10, 540, 30);
        progress.IsInteractable = false;
        var line = Ui.Scroll(strip, LayoutKind.Horizontal, 6, "Line");
        line.IsVertical = false;
        line.Stretch(0, 0, 90, 20);
        strip.Add<WeekProgressionUI>(ui =>
        {
            ui.itemTemplate = new Template("Week", BuildItem);
            ui.weekContainer = line.Content!.Object;
            ui.scrollRect = line;
            ui.progressSlider = progress;
            ui.goalLit = lit;
            ui.onClickWeek = static week => WeekSelect.ins?.SelectWeek(week);
        });
        return strip;
    }

    private static SceneObject AddSheet(SceneObject front, ModeSelectController hub, WeekSelect weeks)
    {
        var place = Ui.Holder(front, "Sheet");
        MenuParts.Arrive(place, 0, 70);
        var sheet = HangingPaper.Hang(place);
        Ui.Image(sheet, "menus/panel-hung", "Paper").Stretch(-12, -14, -12, -30);
        weeks.tWeekItemHolder = Ui.Holder(sheet, "Weeks");
        weeks.selectMode = SongRow.AddDifficulty(sheet, Anchor.Bottom, 0, 80);
        weeks.selectMode.Transform.LocalScale = new(1.2f, 1.2f, 1);
        hub.selectMode = weeks.selectMode;
        weeks.gStartGame = MenuParts.Click(Ui.Button(sheet, "menus/button-violet-rest", "START", hub.OnClickStartStoryMode, "StartWeek"))
            .Lettered(46).Place(Anchor.Bottom, 0, -32, 326, 112).Object;
        weeks.gStartGame.Get<Button>()!.IsFirstForKeys = true;
        var locked = Ui.Holder(sheet, "Locked").Place(Anchor.Bottom, 0, -32, 440, 112);
        MenuParts.Click(Ui.Button(locked, "menus/button-paper-rest", "SING IT ONCE", hub.OnClickTryWeekWithAds, "TryWeek")).Lettered(38).Place(Anchor.Center, 0, 0, 340, 104).IsFirstForKeys = true;
        Ui.Image(locked, "menus/watch").Place(Anchor.Right, -14, 6, 80, 80).IsTouchable = false;
        weeks.gLockWeek = locked;
        BoostSheet.AddButton(sheet).Place(Anchor.BottomLeft, -22, -24);

        var lettering = Lettering(sheet);
        var singer = Ui.Image(lettering, "menus/tag-yellow", "Singer").Place(Anchor.TopRight, 8, -4, 150, 44);
        weeks.currentWeek = Ui.Text(singer, "", 22, Palette.Ink, "Name").Stretch(14, 2, 14, 0);
        weeks.currentWeek.ShrinksToFit = true;
        var score = Ui.Image(lettering, "menus/tag-coral", "Highscore").Place(Anchor.TopRight, 8, -50, 220, 40);
        var best = Ui.Text(score, "", 19, Palette.Ink, "Score").Stretch(14, 2, 14, 0);
        best.ShrinksToFit = true;
        weeks.highScore = score.Object.Add<HighScore>();
        weeks.bannerAds = AddPromotion(sheet);
        return place;
    }

    // Covers the week that was shown before; its singer too.
    private static BannerAds AddPromotion(SceneObject sheet)
    {
        var paper = MenuParts.Click(Ui.Button(Lettering(sheet), "menus/popup", name: "Promotion")).Place(Anchor.Top, 0, -48, 490, 610);
        BannerAds promotion = new() { id = "week" };
        Promotions.Serve(promotion, Poster.On(paper, new(54, 56, 54, 62), 34));
        paper.Object.Add(promotion);
        paper.Object.SetActive(false);
        return promotion;
    }

    // The weeks before and after look out from behind the edges.
    private static SceneObject AddNeighbours(SceneObject front)
    {
        var neighbours = Ui.Holder(front, "Neighbours");
        foreach (int side in (int[])[-1, 1])
        {
            var paper = Ui.Image(neighbours, "menus/panel", "Neighbour");
            paper.Rect().Place(side < 0 ? Anchor.TopLeft : Anchor.TopRight, new(side * 104, -180), new(300, 520), Anchor.Top);
            paper.Color = new(0.62f, 0.58f, 0.74f);
            paper.IsTouchable = false;
            paper.Transform.Angle = side * 2;
        }

        return neighbours;
    }

    /// <summary>What is drawn in front of the singer.</summary>
    private static SceneObject Lettering(SceneObject parent)
    {
        var lettering = Ui.Holder(parent, "Lettering");
        lettering.Add<Canvas>(c => c.SortingOrder = LetteringOrder);
        return lettering;
    }

    private static SceneObject BuildWeek(WeekPoster? poster)
    {
        const int TracksOnSheet = 4;
        const float TrackHeight = 32;
        const float WidestTitle = 440;
        string[] badges = ["menus/badge-yellow", "menus/badge-coral", "menus/badge-violet", "menus/badge-teal"];
        var first = poster is null ? null : LevelController.ins!.GetWeekSong(poster.weekId).FirstOrDefault();
        int week = first?.week ?? 0;
        var sheet = Ui.Holder(null, "Week");
        var picture = Ui.Image(sheet, poster is null ? "menus/window" : "posters/week-" + poster.weekId, "Picture").Place(Anchor.Top, 0, -20, 453, 341);
        var singer = first is null ? null : AddSinger(picture, first.singer);
        if (poster is not null)
        {
            var lettering = Lettering(sheet);
            var title = Ui.Image(lettering, "posters/title-" + poster.weekId, "Title");
            var size = title.Rect.Size * Math.Min(1, WidestTitle / title.Rect.Size.X);
            title.Place(Anchor.Top, 0, -326, size.X, size.Y);
            var badge = Ui.Image(lettering, badges[week % badges.Length], "Badge").Place(Anchor.TopLeft, -2, -8);
            Ui.Text(badge, "WEEK", 20, Palette.Ink).Place(Anchor.Center, 0, 22);
            Ui.Text(badge, (week + 1).ToString(CultureInfo.InvariantCulture), 46, Palette.Ink).Place(Anchor.Center, 0, -8);
            Ui.Text(sheet, poster.saying, 23, Palette.SoftInk, "Saying").Place(Anchor.Top, 0, -406);
        }

        var tracks = new Text[TracksOnSheet];
        var stars = new SceneObject[TracksOnSheet][];
        for (int i = 0; i < tracks.Length; i++)
        {
            tracks[i] = MenuParts.Label(sheet, "", 27, Palette.Ink, name: "Track").Heavy().Place(Anchor.TopLeft, 64, -434 - (i * TrackHeight), 276, TrackHeight);
            tracks[i].ShrinksToFit = true;
            Ui.Text(tracks[i], (i + 1).ToString(CultureInfo.InvariantCulture), 27, Palette.Violet).Heavy().Place(Anchor.Left, -34);
            stars[i] = SongRow.AddStars(tracks[i].Object, Anchor.Right, 44, 0);
            if (i > 0)
            {
                Ui.Image(tracks[i], "menus/dashes", "Line").Place(Anchor.TopLeft, -40, 4);
            }
        }

        sheet.Add<WeekSelectItem>(item => (item.listTrack, item.listStar, item.character) = (tracks, stars, singer));
        return sheet;
    }

    // The week's singer stands in the picture and bobs to the tune.
    private static Character? AddSinger(SceneObject picture, string name)
    {
        const float Scale = 1.12f;
        const float FloorY = 26;
        if (Resources.Load<Template>("chars/" + name.ToLowerInvariant()) is not { } template)
        {
            return null;
        }

        var floor = Ui.World(picture, "Floor").Place(Anchor.Bottom, -10, FloorY, 0, 0);
        var place = floor.AddChild("Singer");
        place.Transform.LocalScale = new(Scale);
        place.Add<ShowAnimationTranform>(a => (a.timeAnim, a.minZoom) = (0.25f, 0.8f));
        var singer = template.Create<Character>(place);
        singer.spriteRenderer!.SortingOrder = SingerOrder;
        return singer;
    }

    private static SceneObject BuildItem()
    {
        var item = Ui.Make<Button>(null, "Week").Place(Anchor.Left, 0, 0, 126, 170);
        var container = Ui.Holder(item, "Container");
        container.Rect().Pivot = Anchor.Top;
        Ui.Image(container, "menus/lantern-lit").Place(Anchor.Center, 0, 24).IsTouchable = false;
        var icon = Ui.Image(container, "singers/juno/icon", "Icon").Place(Anchor.Center, 0, 24, 58, 58);
        var name = Ui.Text(item, "", 23, Palette.Paper, "Name").Outlined(3).Place(Anchor.Bottom, 0, 18);
        var locked = Ui.Image(container, "menus/lantern-locked", "Locked").Place(Anchor.Center, 0, 24);
        var cleared = Ui.Image(container, "menus/star-full", "Cleared").Place(Anchor.Center, 36, 52, 38, 38);
        MenuParts.Click(item);
        item.Object.Add<WeekProgressionItem>(w =>
        {
            (w.container, w.weekIcon, w.weekName) = (container.Transform, icon, name);
            (w.lockIcon, w.clearIcon) = (locked, cleared);
        });
        return item.Object;
    }
}
