using Bopster.Skyrail;

namespace Bopster;

/// <summary>Builds the water with its platforms, the ball, and the eye that sees them.</summary>
internal static class HopRoad
{
    private const int SeaOrder = 79;
    private const int MarksOrder = 80;
    private const int LightOrder = 82;
    private const int CrabOrder = 83;
    private const int PlatformOrder = 84;
    private const int EdgeOrder = 86;
    private const int SkyOrder = 85;
    private const int ShadowOrder = 88;
    private const int RibbonOrder = 89;
    private const int BallOrder = 90;
    private const int DropOrder = 91;
    private const int ShadeOrder = 95;

    private const float WaterY = -0.38f;
    private const int Signs = 4;

    private static readonly Vector3 Lying = new(90, 0, 0);

    public static void Build(Scene scene, SkyrailGameManager manager, SkyrailGameController play)
    {
        SceneObject road = new("road");
        var eye = road.AddChild("eye").Add<Camera>();
        var sight = road.Add<SeenBy>(s => s.Camera = eye);
        Material water = new("water"), lights = new("platform lights");
        var ball = AddBall(road, play, eye);
        manager.gameController = play;
        manager.player = ball;
        manager.levelGenerator = road.AddChild("platforms").Add<LevelGenerator>(g =>
        {
            g.player = ball;
            g.gameController = play;
            g.iconSpriteList = Sprites("hop/tile-{0}");
            g.platformPool = AddPool(g.Object, "platform", g.platformsDrawn, () => MakePlatform("platform", lights));
            g.movingPlatformPool = AddPool(g.Object, "moving platform", g.platformsDrawn, () => MakeMovingPlatform(lights));
            g.platformBackPool = AddPool(g.Object, "plate", g.platformsDrawn, MakePlate);
        });
        manager.roundRingPool = AddPool(road, "ring", 12, MakeRing);
        manager.roundRingPool.Transform.LocalScale = new(0.76f);
        AddNextRing(road, ball);
        var (view, floats, glints) = AddView(eye, sight, ball, water);
        manager.gameTheme = road.AddChild("theme").Add<GameTheme>(t =>
        {
            t.bgList = [floats, glints, view.sky];
            t.roadShaderList = [water];
            t.platformShaderList = [lights];
            t.roadAlpha = 1;
        });
        scene.Add(road);
    }

    private static Sprite[] Sprites(string names) => [.. Enumerable.Range(0, Signs).Select(i => Resources.Sprite(string.Format(names, i))!)];

    private static Pool AddPool(SceneObject parent, string name, int count, Func<SceneObject> make) =>
        parent.AddChild(name + "s").Add<Pool>(p => (p.itemPrefab, p.startAmount) = (new Template(name, make), count));

    private static Player AddBall(SceneObject road, SkyrailGameController play, Camera eye)
    {
        const float Scale = 1.9f;
        const float MiddleY = 0.95f;
        const int Thrown = 6;
        var place = road.AddChild("ball");
        place.Transform.LocalY = 0.3f;
        var jumping = place.AddChild("jumping part");
        var body = jumping.AddChild("body");
        body.Transform.LocalY = MiddleY;
        var turning = body.AddChild("look");
        var size = turning.AddChild("size");
        size.Transform.LocalScale = new(Scale, Scale, 1);
        size.AddSprite("hop/ball-glow", RibbonOrder);
        var shine = Lie(road.AddChild("shine"), "hop/ball-glow", LightOrder);
        shine.Transform.LocalScale = new(2.6f, 2.6f, 1);
        var sparks = AddThrown(road, "sparks", "hop/spark", Thrown);
        var drops = AddThrown(jumping, "drops", "hop/drop", Thrown);
        var ball = place.Add<Player>(p =>
        {
            p.gameController = play;
            p.mainCamera = eye;
            p.jumpHeigh = 1.8f;
            p.jumpingPart = jumping.Transform;
            p.hitEffect = sparks;
            p.look = turning.Add<BallLook>(l =>
            {
                l.player = p;
                l.eye = eye;
                l.face = size.Add<BallSprite>(f => f.SortingOrder = BallOrder);
                l.shadow = Lie(road.AddChild("shadow"), "hop/shadow", ShadowOrder);
                l.shine = shine;
                l.drops = drops;
                l.waterY = WaterY;
                l.waiting = Resources.Sprite("hop/ball-look");
                l.leaping = Resources.Sprite("hop/ball-leap");
                l.landing = Resources.Sprite("hop/ball-land");
                l.delighted = Resources.Sprite("hop/ball-perfect");
                l.frightened = Resources.Sprite("hop/ball-fright");
                l.extinguished = Resources.Sprite("hop/ball-out");
            });
            p.ballBody = jumping.Add<FallingBody>(b => b.look = p.look);
        });
        road.AddChild("ribbon").Add<Ribbon>(r =>
        {
            (r.player, r.eye, r.middle) = (ball, eye.Transform, new(0, MiddleY, 0));
            r.SortingOrder = RibbonOrder;
        });
        return ball;
    }

    private static ParticleSystem AddThrown(SceneObject parent, string name, string sprite, int count) => parent.AddChild(name).Add<ParticleSystem>(p =>
    {
        p.PlaysOnEnable = false;
        p.Burst = count;
        p.Sprites = [Resources.Sprite(sprite)!];
        p.SortingOrder = DropOrder;
        p.Life = (0.4f, 0.7f);
        p.Speed = (4, 8);
        p.Direction = (20, 160);
        p.Gravity = new(0, -16);
        p.Size = (0.45f, 0.7f);
    });

    private static SceneObject MakePlatform(string name, Material lights)
    {
        SceneObject root = new(name);
        var raft = root.AddChild("float").AddChild("raft");
        var light = Lie<RunLight>(raft.AddChild("light"), "hop/tile-light", LightOrder);
        light.run = lights;
        light.Transform.LocalY = WaterY;
        light.Transform.LocalScale = new(1.9f, 1.9f, 1);
        var top = Lie(raft.AddChild("top"), "hop/tile-start", PlatformOrder);
        var lit = Lie(raft.AddChild("lit"), "hop/tile-0-lit", PlatformOrder);
        lit.Transform.LocalPosition = new(0, 0, -0.01f);
        var edge = raft.AddChild("edge").AddSprite("hop/edge-start", PlatformOrder);
        edge.Transform.LocalPosition = new(0, 0, -1.6f);
        var anim = root.Add<Animator>(a => a.Controller = PlatformMoves.Controller);
        var look = root.Add<PlatformLook>(l =>
        {
            (l.anim, l.raft, l.sign, l.lit, l.edge) = (anim, raft, top, lit, edge);
            l.sinking = root.Add<ClipPlayer>(c => (c.Clip, c.PlaysOnEnable) = (PlatformMoves.Sink, false));
            l.litSprites = Sprites("hop/tile-{0}-lit");
            l.edgeSprites = Sprites("hop/edge-{0}");
            (l.plainSprite, l.plainEdge) = (top.Sprite, edge.Sprite);
        });
        root.Add<Platform>(p => (p.anim, p.sprite, p.look, p.noteSprites) = (anim, top, look, Sprites("hop/tile-{0}")));

        // Most are first shown in the middle of a song.
        anim.Prepare();
        return root;
    }

    // It rides on a crab that paddles, with a wake at both sides.
    private static SceneObject MakeMovingPlatform(Material lights)
    {
        var root = MakePlatform("moving platform", lights);
        root.Tag = "Moving";
        root.Add<MovingLoop>();
        var raft = root.Find("float/raft")!;
        var crab = raft.AddChild("crab").AddSprite("hop/crab", CrabOrder);
        crab.Transform.LocalPosition = new(0, -0.75f, -1.6f);
        crab.Transform.LocalScale = new(1.5f, 1.5f, 1);
        crab.Object.Add<ClipPlayer>(c => c.Clip = PlatformMoves.Paddle);
        List<SpriteRenderer> bearers = [crab];
        for (int side = -1; side <= 1; side += 2)
        {
            for (int line = 0; line < 2; line++)
            {
                var wake = raft.AddChild("wake").AddSprite("hop/glint", LightOrder);
                wake.Transform.LocalPosition = new(side * (2.3f - (line * 0.25f)), WaterY, -0.6f - (line * 0.9f));
                bearers.Add(wake);
            }
        }

        root.Get<PlatformLook>()!.bearers = [.. bearers];
        return root;
    }

    private static SceneObject MakePlate()
    {
        SceneObject root = new("plate");
        var light = Lie(root.AddChild("light"), "hop/missed", LightOrder);
        light.Transform.LocalScale = new(0.42f, 1.7f, 1);
        light.Color = light.Color with { A = 0 };
        root.Add<Platform>(p => p.meshRenderer = light);
        return root;
    }

    private static SceneObject MakeRing()
    {
        SceneObject root = new("ring");
        Lie<RunLight>(root, "hop/ring", LightOrder).lightness = 0.88f;
        root.Add<RoundRingEffect>(r => r.time = 0.6f);
        return root;
    }

    private static void AddNextRing(SceneObject road, Player ball)
    {
        var ring = road.AddChild("next ring");
        ring.AddSprite("hop/ring-next", LightOrder);
        var outer = ring.AddChild("outer").AddSprite("hop/ring-next", LightOrder);
        outer.Transform.LocalScale = new(1.28f, 1.28f, 1);
        outer.Color = outer.Color with { A = 0.45f };
        ring.Add<NextRing>(r => (r.player, r.waterY) = (ball, WaterY));
    }

    private static (RoadView View, Floats Floats, Glints Glints) AddView(Camera eye, SeenBy sight, Player ball, Material water)
    {
        var road = sight.Object;
        var floats = AddMarks<Floats>("hop/float", 0.5f);
        var glints = AddMarks<Glints>("hop/glint", 0.5f);
        var frame = eye.Object.AddChild("frame");
        var quay = frame.AddChild("quay");
        var horizon = frame.AddChild("horizon");
        var view = eye.Object.Add<RoadView>(v =>
        {
            (v.eye, v.sight, v.player, v.frame, v.quay, v.horizon) = (eye, sight, ball, frame, quay, horizon);
            v.marks = [floats, glints];
            v.sea = frame.AddChild("sea").Add<Sea>(s => (s.SortingOrder, s.lightness, s.run) = (SeaOrder, 0.45f, water));
            v.sky = horizon.AddChild("sky").Add<Sea>(s => (s.SortingOrder, s.lightness) = (SkyOrder, 0.4f));
            v.shade = frame.AddChild("shade").AddSprite("hud/shade-below", ShadeOrder);
            v.fenders = [AddFender(), AddFender()];
            v.post = AddPost(horizon);
        });
        AddQuay(quay);
        AddHorizon(horizon);
        return (view, floats, glints);

        T AddMarks<T>(string sprite, float strength)
            where T : WaterMarks, new()
        {
            var marks = road.AddChild(typeof(T).Name).Add<T>(m =>
                (m.Sprite, m.SortingOrder, m.strength, m.ball) = (Resources.Sprite(sprite), MarksOrder, strength, ball.Transform));
            marks.Transform.LocalY = WaterY;
            return marks;
        }

        SceneObject AddFender()
        {
            var fender = quay.AddChild("fender").AddSprite("hop/fender", EdgeOrder);
            fender.Transform.LocalPosition = new(0, 0.02f, -0.01f);
            return fender;
        }
    }

    private static void AddQuay(SceneObject quay)
    {
        const float Scale = 0.64f, Length = 5.28f * Scale;
        const int Pieces = 5;
        for (int i = 0; i < Pieces; i++)
        {
            var piece = quay.AddChild("piece").AddSprite("hop/quay", EdgeOrder);
            piece.Transform.LocalPosition = new((i - (Pieces / 2f)) * Length, 0.54f * Scale, 0);
            piece.Transform.LocalScale = new(Scale, Scale, 1);
        }

        quay.AddChild("reflections").Add<Reflections>(r =>
            (r.Sprite, r.SortingOrder, r.Color) = (Resources.Sprite("hop/glint"), MarksOrder, Color.Hex("#FFB35E")));
    }

    private static void AddHorizon(SceneObject horizon)
    {
        var island = horizon.AddChild("island").AddSprite("hop/island", EdgeOrder);
        island.Transform.LocalScale = new(0.8f, 0.8f, 1);
        var lighthouse = horizon.AddChild("lighthouse").AddSprite("menus/lighthouse-lit", EdgeOrder);
        lighthouse.Transform.LocalPosition = new(0, 0.1f, 0.01f);
        lighthouse.Transform.LocalScale = new(0.55f, 0.55f, 1);
    }

    private static SceneObject AddPost(SceneObject horizon)
    {
        const float Scale = 1.33f, Length = 2.6f * Scale;
        var post = horizon.AddChild("post");
        for (int i = 0; i < 3; i++)
        {
            var piece = post.AddChild("piece").AddSprite("hop/post", EdgeOrder);
            piece.Transform.LocalPosition = new(0, RoadView.HalfHeight - (i * Length), 0);
            piece.Transform.LocalScale = new(Scale, Scale, 1);
        }

        return post;
    }

    private static SpriteRenderer Lie(SceneObject host, string sprite, int order) => Lie<SpriteRenderer>(host, sprite, order);

    private static T Lie<T>(SceneObject host, string sprite, int order)
        where T : SpriteRenderer, new()
    {
        host.Transform.LocalAngles = Lying;
        return host.Add<T>(r => (r.Sprite, r.SortingOrder) = (Resources.Sprite(sprite), order));
    }
}
