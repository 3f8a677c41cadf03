namespace Bopster;

/// <summary>Puts the lucky stars into the scene of a play: those that fall by chance, and the one that was packed.</summary>
internal static class LuckyStars
{
    private const int LightOrder = 83;

    /// <summary>Behind the notes and in front of their buttons.</summary>
    private const int RingOrder = 98;

    /// <summary>In front of the notes.</summary>
    private const int TrailOrder = 110;

    /// <summary>In front of all that happens on the lanes, below the display and its panels.</summary>
    private const int ClockOrder = 190;
    private const int StarOrder = 192;

    private const string Sound = "star";

    /// <summary>Opens the sound of a catch beforehand: it would cost a frame some milliseconds.</summary>
    public static void Read() => Resources.Load<AudioClip>(AudioPrefKeys.SfxFolder + Sound)?.Load();

    /// <summary>Adds the stars that a mode has; null when it has none.</summary>
    public static LuckyItemManager? Add(Scene scene, PlayMode mode, SceneObject pauseButton)
    {
        if (!mode.HasFallingStars && !mode.HasLuckyStars)
        {
            return null;
        }

        var shelf = Ui.Make<StarShelf>(pauseButton, "stars");
        shelf.Place(Anchor.Center, 0, 0, 0, 0);
        var root = scene.Add("lucky stars");
        var manager = root.Add<LuckyItemManager>();
        root.Add<StarLight>(l => (l.stars, l.Sprite, l.SortingOrder) = (manager, Resources.Sprite("boosts/spark"), LightOrder));
        root.Add<StarDust>(d => (d.stars, d.lanes) = (manager, [.. Enumerable.Range(0, 4).Select(_ => AddDust(root))]));
        if (mode.HasFallingStars)
        {
            manager.luckyItemsController.Add(root.AddChild("falling").Add<LuckyStarItemController>(c =>
            {
                (c.percentHp1, c.percentHp2) = (70, 30);
                (c.probability_hp1, c.probability_hp2, c.probability_hp3) = (10, 20, 40);
                c.itemInfo = new() { type = LuckyItemType.LuckyStar, timeActivating = 7, itemPrefab = new("falling star", () => BuildFalling(shelf)) };
            }));
        }

        if (mode.HasLuckyStars)
        {
            manager.luckyItemsController.Add(root.AddChild("packed").Add<LuckyItemController>(c =>
                c.itemInfo = new() { type = LuckyItemType.LuckyStarItemBoost, numberItemMax = 1, timeActivating = 10, itemPrefab = new("packed star", () => BuildPacked(shelf)) }));
        }

        return manager;
    }

    private static ParticleSystem AddDust(SceneObject root) => root.AddChild("dust").Add<ParticleSystem>(p =>
    {
        p.PlaysOnEnable = false;
        p.Sprites = [Resources.Sprite("boosts/lucky-star")!];
        p.SortingOrder = TrailOrder;
        p.Burst = 4;
        p.Area = new(0.9f, 0.2f);
        p.Life = (0.4f, 0.7f);
        p.Speed = (2, 4.5f);
        p.Direction = (60, 120);
        p.Size = (0.2f, 0.32f);
        p.Spin = (-200, 200);
    });

    private static SceneObject BuildFalling(StarShelf shelf)
    {
        SceneObject root = new("star");
        var trail = root.AddChild("trail").AddSprite("boosts/trail", TrailOrder);
        var ring = root.AddChild("ring").AddSprite("boosts/ring", RingOrder);
        AddStar<LuckyStarItem>(root, shelf, star =>
        {
            (star.offsetTouchX, star.offsetTouchY) = (1.2f, 2);
            (star.speedRate, star.numBpmChangeLane) = (1.2f, 2);
            (star.trail, star.ring) = (trail.Transform, ring.Transform);
            star.star.Object.AddSprite("boosts/lucky-star", StarOrder);
        });
        return root;
    }

    private static SceneObject BuildPacked(StarShelf shelf)
    {
        SceneObject root = new("star");
        AddStar<LuckyStarBoostItem>(root, shelf, star =>
        {
            star.offsetTouchX = star.offsetTouchY = 0.6f;
            star.iconOn = star.star.Object.AddChild("lit").AddSprite("boosts/lucky-star", StarOrder);
            star.iconOff = star.star.Object.AddChild("unlit").AddSprite("boosts/lucky-star-unlit", StarOrder);
            var arm = star.star.Object.AddChild("arm");
            star.iconHand = arm.AddChild("hand").AddSprite("boosts/hand", StarOrder + 1);
            star.key = arm.AddChild("key");
            star.key.AddSprite("lesson/key-wide", StarOrder + 2);
            Ui.Text(star.key.AddCanvas("word", new(0, 0.04f), StarOrder + 3), "ENTER", 28, Palette.Ink).Heavy();
            star.iconOff.Object.Add<TouchArea>(a => a.Size = new(2.4f));
            star.iconOff.Object.Add<OnTapSprite>();
        });
        return root;
    }

    private static void AddStar<T>(SceneObject root, StarShelf shelf, Action<T> setUp)
        where T : CatchableStar, new()
    {
        var stand = root.Add<FollowsControl>(s => s.Enabled = false);
        var canvas = root.AddCanvas("clock", Vector2.Zero, ClockOrder);
        canvas.Group().IsTouchable = false;
        Ui.Image(canvas, "boosts/clock").Place(Anchor.Center, 0, 0, 84, 84);
        var left = Ui.Image(canvas, "boosts/ring", "left").Place(Anchor.Center, 0, 0, 84, 84);
        left.Fill = FillWay.Clockwise;
        Ui.Text(canvas, "POINTS ×2", 18, Palette.Lantern).Outlined(4).Heavy().Place(Anchor.Center, 0, -48);
        root.Add<T>(star =>
        {
            (star.shelf, star.stand, star.clock, star.timeLeft) = (shelf, stand, canvas, left);
            star.activateSoundEff = Sound;
            star.star = root.AddChild("star itself").Transform;
            setUp(star);
        });
    }
}
