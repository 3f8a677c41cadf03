using Engine.Drawing;

namespace Bopster;

/// <summary>
/// Builds the notes, lane buttons and splashes of a look from its folder of drawings: note, note-other, ribbon, cap, button
/// and splash, each with the lane's number.
/// </summary>
public static class NoteSkin
{
    public const int Lanes = 4;
    private const float LaneWidth = 2 * PlayLayout.HalfLanesWidth / Lanes;

    /// <summary>What is left of a held note runs into the lane's button.</summary>
    private const int HeldRibbonOrder = 92;
    private const int ButtonOrder = 95;
    private const int RibbonOrder = 100;
    private const int HeadOrder = 102;
    private const int SplashOrder = 94;
    private const int FlashOrder = 96;
    private const float PressFrameSeconds = 0.05f;

    /// <summary>A skin as the play loads it.</summary>
    /// <param name="heads">The folder of the notes themselves, if it is another one.</param>
    public static Template Make(string id, string art, string? heads = null) => new(id, () =>
    {
        heads ??= art;
        SceneObject root = new(id);
        var splash = MakeSplash(art);
        root.Add<NoteThemeData>(theme =>
        {
            theme.tapArea = new Template("tap area", () => BuildTapArea(art));
            theme.shortNote = new Template("short note", () => BuildNote(art, heads, splash, isLong: false));
            theme.longNote = new Template("long note", () => BuildNote(art, heads, splash, isLong: true));
        });
        AddSample(root, art, heads);
        return root;
    });

    /// <summary>The splash of each lane.</summary>
    public static Template MakeSplash(string art) => new(art + "/splash", () =>
    {
        SceneObject root = new("splash");
        root.Add<TouchEffect>(effect =>
        {
            DoTrigger[] splashes = [.. Enumerable.Range(0, Lanes).Select(lane => BuildSplash(root, art, lane))];

            // Notes may name the second four poses of a singer; their lanes are the same.
            effect.listTrigger = [.. splashes, .. splashes];
            effect.time = SplashTrigger.LongestSeconds;
        });
        return root;
    });

    /// <summary>Where a lane's middle lies.</summary>
    public static float LaneX(int lane) => (lane - ((Lanes - 1) / 2f)) * LaneWidth;

    // What a picker shows of the skin: in each lane a note over its button. A play takes only the templates.
    private static void AddSample(SceneObject root, string art, string heads)
    {
        const float Above = 2;
        for (int lane = 0; lane < Lanes; lane++)
        {
            var place = root.AddChild($"lane {lane}").Transform;
            place.LocalX = LaneX(lane);
            place.Object.AddChild("button").AddSprite($"{art}/button-{lane}-rest", ButtonOrder);
            var note = place.Object.AddChild("note");
            note.Transform.LocalY = Above;
            note.AddSprite($"{heads}/note-{lane}", HeadOrder);
        }
    }

    private static SceneObject BuildTapArea(string art)
    {
        SceneObject root = new("tap area");
        var signs = new SpriteRenderer[Lanes];
        for (int lane = 0; lane < Lanes; lane++)
        {
            var place = root.AddChild($"lane {lane}");
            place.Transform.LocalX = LaneX(lane);
            var rest = Resources.Sprite($"{art}/button-{lane}-rest")!;
            var down = Resources.Sprite($"{art}/button-{lane}-down")!;
            var lit = Resources.Sprite($"{art}/button-{lane}-lit")!;
            signs[lane] = place.AddSprite(rest, ButtonOrder);
            place.Add<ImageAnimate>(button =>
            {
                button.autoPlay = false;
                button.timeChange = PressFrameSeconds;
                button.spriteList = [down, down, rest];
            });
            place.Add<LaneButton>(button => (button.pressed, button.held) = ([down, down, rest], [lit, down]));
        }

        root.Add<TapAreaController>(area => area.sNotesLayer1 = signs);
        return root;
    }

    private static SceneObject BuildNote(string art, string heads, Template splash, bool isLong)
    {
        SceneObject root = new(isLong ? "long note" : "short note");
        root.Add<BoxBase>(box =>
        {
            box.touchEffTemplate = splash;
            box.iconSpriteList = Each(heads, "note-{0}");
            box.iconSpriteListOpponent = Each(heads, "note-{0}-other");
            if (isLong)
            {
                box.lineSpriteList = box.lineSpriteListOpponent = Each(art, "ribbon-{0}");
                box.lineEndSpriteList = box.lineEndSpriteListOpponent = Each(art, "cap-{0}");
                (box.lineObj, box.line, box.lineEnd) = BuildLine(root, "line", RibbonOrder);
                (box.cloneLineObj, box.lineClone, box.lineCloneEnd) = BuildLine(root, "held line", HeldRibbonOrder);
            }

            var head = root.AddChild("head");

            // The play scales short notes to the common note size.
            head.Transform.LocalScale = isLong ? Vector3.One : new(1 / GameSettings.NOTE_SIZE, 1 / GameSettings.NOTE_SIZE, 1);
            box.icon = head.Add<SpriteRenderer>(r => r.SortingOrder = HeadOrder);
        });
        return root;
    }

    private static (SceneObject Body, SpriteRenderer Line, SpriteRenderer End) BuildLine(SceneObject note, string name, int order)
    {
        var body = note.AddChild(name);
        var line = body.Add<RibbonRenderer>(r => r.SortingOrder = order);
        var end = body.AddChild("end");
        end.Transform.LocalY = 1;
        return (body, line, end.Add<SpriteRenderer>(r => r.SortingOrder = order + 1));
    }

    private static DoTrigger BuildSplash(SceneObject root, string art, int lane)
    {
        var place = root.AddChild($"lane {lane}");
        place.Add<SpriteRenderer>(r => r.SortingOrder = SplashOrder);
        List<Sprite> frames = [];
        while (Resources.Load<Sprite>($"{art}/splash-{lane}-{frames.Count}") is { } frame)
        {
            frames.Add(frame);
        }

        var flash = place.AddChild("flash").AddSprite($"{art}/button-{lane}-lit", FlashOrder);
        flash.Color = Color.Clear;
        return place.Add<SplashTrigger>(s => (s.frames, s.flash) = ([.. frames], flash));
    }

    private static Sprite?[] Each(string art, string name) =>
        [.. Enumerable.Range(0, Lanes).Select(lane => Resources.Sprite($"{art}/{string.Format(null, name, lane)}"))];
}

/// <summary>Shows the frames of a splash once.</summary>
public sealed class SplashTrigger : DoTrigger
{
    /// <summary>No splash is longer, in seconds.</summary>
    public const float LongestSeconds = 0.4f;

    private const float FrameSeconds = 0.045f;

    private const float FlashSeconds = 0.16f;

    public Sprite[] frames = [];

    /// <summary>Lies over the lane's button and goes out quickly.</summary>
    public SpriteRenderer? flash;

    private float elapsed = float.MaxValue;

    public override void Trigger() => elapsed = 0;

    protected override void Update()
    {
        if (elapsed > LongestSeconds)
        {
            return;
        }

        int frame = (int)(elapsed / FrameSeconds);
        Get<SpriteRenderer>()!.Sprite = frame < frames.Length ? frames[frame] : null;
        if (flash is not null && SettingController.isFlashLightEnable)
        {
            float left = Math.Max(0, 1 - (elapsed / FlashSeconds));
            flash.Color = new(1, 1, 1, left);
            flash.Transform.LocalScale = new(1 + (0.15f * left), 1 + (0.15f * left), 1);
        }

        elapsed += Time.FrameSeconds;
    }
}

/// <summary>
/// Draws a sprite again and again along the object, so that a long line keeps its pattern: the object's vertical scale is the
/// line's length, and its sprite stands at its lower end. Where the play dims notes, the line is dim as well.
/// </summary>
public sealed class RibbonRenderer : SpriteRenderer
{
    public override void Draw(DrawList list)
    {
        float length = MathF.Abs(Transform.LocalScale.Y);
        if (Sprite is null || Color.A <= 0 || length <= 0)
        {
            return;
        }

        var page = Sprite.Page.Value;
        var box = Sprite.Box;
        var (left, top) = (Sprite.Source.X / page.Width, Sprite.Source.Y / page.Height);
        var (right, bottom) = (left + (Sprite.Source.Z / page.Width), top + (Sprite.Source.W / page.Height));
        float tile = box.W - box.Y;
        var matrix = Transform.WorldMatrix;
        for (float from = 0; from < length; from += tile)
        {
            float to = Math.Min(from + tile, length);
            float cut = top + ((bottom - top) * (1 - ((to - from) / tile)));
            list.Quad(
                page,
                At(box.X, to, left, cut),
                At(box.Z, to, right, cut),
                At(box.Z, from, right, bottom),
                At(box.X, from, left, bottom),
                Blend);
        }

        Corner At(float x, float y, float u, float v)
        {
            var place = Vector3.Transform(new(x, y / length, 0), matrix);
            float light = GameController.THIS?.LightAt(place.Y) ?? 1;

            // A line covers more of a singer than its lantern does, so it is dimmer still.
            return new(place, new(u, v), Color with { A = Color.A * light * MathF.Sqrt(light) });
        }
    }
}
