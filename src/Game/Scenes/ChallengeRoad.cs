namespace Bopster;

/// <summary>The road of challenges: buoys on a rope that leads out into the bay, by night, with the lighthouse at its end.</summary>
internal static class ChallengeRoad
{
    private const float WideZoom = 1.96f;

    /// <summary>In a wide window the road lies at the left, and the sheet of a level has room beside it.</summary>
    private const float WideMiddle = 0.32f;

    /// <summary>What three buoys and the sheet need side by side, in canvas units.</summary>
    private const float WideRoom = 1030;

    /// <summary>How far below the upper edge the sea begins, as a share of the picture.</summary>
    private const float Horizon = 0.224f;

    /// <summary>What titles are written on where the rope would run through them.</summary>
    private static readonly Color DeepSea = Color.Hex("#17132F") with { A = 0.82f };

    /// <summary>The drawings of buoys on the road are so much larger than they are drawn.</summary>
    private const float BuoyScale = 1.22f;
    private const float PortraitSize = 83;

    /// <summary>Portraits lie a little below the middle of their buoy.</summary>
    private const float PortraitY = -11;

    /// <summary>A portrait that waits for somebody who wins.</summary>
    private static readonly Color Dusk = Color.Hex("#D2CBF0");

    /// <summary>Adds the road to a canvas, and its sheet above it.</summary>
    /// <param name="sheet">The canvas on which the sheet of a level opens.</param>
    public static ChallengeController Add(SceneObject canvas, SceneObject sheet)
    {
        var road = Ui.Holder(canvas, "Road");
        AddNight(road, 0.75f, 0.63f);
        var page = Ui.Holder(road, "Page");
        var column = Ui.Column(page, "Column");
        var view = Ui.Make<ScrollView>(column, "Scroll").Stretch();
        var content = Ui.Holder(view, "Content");
        view.Content = content.Rect();
        var buoys = Ui.Holder(content, "Buoys");
        var layout = content.Add<RoadLayout>(l => l.road = buoys);
        var sign = Ui.Holder(column, "Top");
        MenuParts.Sign(sign, "CHALLENGE");
        var controller = new ChallengeController
        {
            rootContainer = buoys,
            layout = layout,
            news = content.Add<RoadNews>(n => (n.road, n.boat, n.lightTemplate) = (buoys, AddBoat(content), new Template("Light", BuildLight))),
            scrollContainer = view,
            singleChallengeTemplate = new Template("Buoy", BuildBuoy),
            forkChallengeTemplate = new Template("Fork", BuildFork),
            challengeRoadMap = Resources.Load<ChallengeRoadMap>(ChallengeRoadMap.Name),
            delayLoadingTime = MenuParts.LoadingSeconds,
        };
        var back = MenuParts.Round(page, "menus/back", "Back", controller.Hide).Place(Anchor.TopLeft, 10, -20);
        road.Add<MenuMusic>(m => m.tune = "hub");
        controller.challengeAchievementDetail = ChallengeSheet.Add(sheet);
        road.Add(controller);
        Arrangement.Of(road, wide =>
        {
            MenuParts.Enlarge(page, MenuParts.Zoom(page, wide, WideZoom, WideRoom));
            var rect = column.Rect();
            float middle = wide ? WideMiddle : 0.5f;
            (rect.AnchorMin, rect.AnchorMax) = (new(middle, 0), new(middle, 1));
            layout.Head = wide ? 212 : 268;
            back.Transform.LocalScale = new(wide ? 0.8f : 1);
        });
        return controller;
    }

    /// <summary>The bay by night. The lighthouse stands on its horizon, at a share of the width of an upright window or a wide one.</summary>
    public static void AddNight(SceneObject parent, float upright, float wideX)
    {
        const float LampY = 89, TurnSeconds = 3;
        MenuParts.Wall(parent, "walls/road", isLit: false);
        var horizon = Ui.Holder(parent, "Horizon");
        var beams = Pinned(horizon, "challenge/beams", 0, LampY).Transform;
        Tween.Sequence()
            .Append(beams.ScaleTo(new Vector3(-1, 1, 1), TurnSeconds).With(Ease.InOutSine))
            .Append(beams.ScaleTo(1, TurnSeconds).With(Ease.InOutSine))
            .Repeat()
            .On(beams.Object);
        Pinned(horizon, "challenge/lighthouse", 0, 0);
        Arrangement.Of(horizon, wide =>
        {
            float scale = wide ? 1.7f : 1;
            horizon.Place(new(wide ? wideX : upright, 1 - Horizon), 0, 0, 0, 0);
            horizon.Transform.LocalScale = new(scale, scale, 1);
        });
    }

    private static Transform AddBoat(SceneObject content)
    {
        var boat = Ui.Holder(content, "Boat").Place(Anchor.Top, 0, 0, 0, 0);
        MenuParts.Sway(Pinned(boat, "challenge/pip-aboard", 0, 0).Transform, 1.5f, 1.7f);
        return boat.Transform;
    }

    private static SceneObject BuildLight()
    {
        var light = Ui.Holder(null, "Light").Place(Anchor.Top, 0, 0, 0, 0);
        Pinned(light, "menus/glow", 0, 0, 0.6f);
        return light;
    }

    private static SceneObject BuildFork()
    {
        var fork = Ui.Holder(null, "Fork").Place(Anchor.Center, 0, 0, 0, 0);
        Pinned(fork, "challenge/float", 0, 0, 1.1f);
        fork.Add<RoadFork>();
        return fork;
    }

    // From back to front: ropes, light, the buoy with its portraits, and what covers them.
    private static SceneObject BuildBuoy()
    {
        var node = Ui.Holder(null, "Buoy").Place(Anchor.Center, 0, 0, 0, 0);
        var item = new ChallengeItemController
        {
            bottom = Rope("challenge/rope-down", new(0.5f, 0)),
            left = Across("left", new(1, 0.5f), FillWay.RightToLeft),
            right = Across("right", new(0, 0.5f), FillWay.LeftToRight),
            bow = Pinned(node, "challenge/rope-corner", 0, 0),
            top = Rope("challenge/rope-down", new(0.5f, 1)),
        };
        var swimming = Ui.Holder(node, "Swimming").Place(Anchor.Center, 0, 0, 0, 0);
        var halo = Ui.Image(swimming, "challenge/halo", "Halo").Place(Anchor.Center, 0, -6);
        halo.IsTouchable = false;
        item.challengeAchievementContainer = Ui.Holder(swimming, "Levels").Place(Anchor.Center, 0, 0, 0, 0);
        var buoy = Pinned(item.challengeAchievementContainer, "challenge/buoy", 0, 0, BuoyScale);
        item.challengeAchievementTemplate = new Template("Level", BuildLevel);
        item.lockObject = MenuParts.Click(Ui.Button(swimming, "challenge/cover", clicked: item.TellWay, name: "Closed")).Place(Anchor.Center, 0, PortraitY, 0, 95).Object;
        Ui.Image(item.lockObject, "menus/lock").Place(Anchor.Center, 0, 0, 70, 70);
        item.light = swimming.Add<BuoyLight>(l => (l.buoy, l.halo, l.cover) = (buoy.Get<Image>()!, halo, item.lockObject));
        node.Add(item);
        return node;

        SceneObject Rope(string sprite, Vector2 end)
        {
            var rope = Ui.Image(node, sprite);
            rope.IsTouchable = false;
            rope.Rect.Pivot = end;
            return rope.Object;
        }

        Image Across(string name, Vector2 end, FillWay way)
        {
            var rope = Rope("challenge/rope-across", end).Get<Image>()!;
            rope.Object.Name = name;
            rope.Fill = way;
            return rope;
        }
    }

    private static SceneObject BuildLevel()
    {
        var level = new ChallengeAchievementItemController();
        var button = MenuParts.Area(null!, "Level", level.OnClick).Place(Anchor.Center, 0, PortraitY, PortraitSize, PortraitSize);
        level.dusk = Portrait("Dusk");
        level.dusk.Color = Dusk;
        level.icon = Portrait("Icon");
        level.plate = Ui.Image(button, "menus/plate", "Plate");
        (level.plate.Color, level.plate.IsTouchable) = (DeepSea, false);
        level.plate.Rect.Place(Anchor.Center, new(0, -52), new(100, 26), Anchor.Top);
        level.plate.Object.Add<LayoutGroup>(g => (g.FitsContent, g.FitsBreadth, g.Padding) = (true, true, new(11, 4, 11, 3)));
        level.txtTitle = Ui.Text(level.plate, "", 18.5f, Palette.Paper, "Title").Outlined(3).Heavy();
        level.collectedIcon = Mark("challenge/done");
        level.byPassIcon = Mark("challenge/passed");
        level.button = button;
        button.IsRound = true;
        button.Object.Add(level);
        return button.Object;

        Image Portrait(string name)
        {
            var face = Ui.Image(button, "singers/juno/icon", name).Place(Anchor.Center, 0, 0, PortraitSize, PortraitSize);
            face.IsTouchable = false;
            return face;
        }

        SceneObject Mark(string sprite) => Pinned(button, sprite, 28, -26, 0.52f);
    }

    // A drawing whose own middle stands at a place.
    private static SceneObject Pinned(SceneObject parent, string sprite, float x, float y, float scale = 1)
    {
        var image = Ui.Image(parent, sprite);
        image.IsTouchable = false;
        image.Rect.Place(Anchor.Center, new(x, y), image.Rect.SizeDelta, image.Sprite?.Pivot);
        image.Transform.LocalScale = new(scale, scale, 1);
        return image.Object;
    }
}
