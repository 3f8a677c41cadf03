namespace Bopster;

/// <summary>The places on the rope at the top, where the rising lanterns will hang.</summary>
public static class UpperLine
{
    /// <summary>From the middle of a place up to the rope.</summary>
    public const float RopeAbove = 0.65f;

    private const int Order = 95;

    /// <summary>Half the time for which a hit lights its place.</summary>
    private const float FrameSeconds = 0.06f;

    public static Template Places => new("places", static () =>
    {
        SceneObject root = new("places");
        for (int lane = 0; lane < NoteSkin.Lanes; lane++)
        {
            var hook = root.AddChild($"lane {lane}");
            hook.Transform.LocalPosition = new(NoteSkin.LaneX(lane), RopeAbove, 0);
            var (rest, lit) = (Resources.Sprite($"noteup/place-{lane}")!, Resources.Sprite($"noteup/place-{lane}-lit")!);
            var place = hook.AddChild("place");
            place.Transform.LocalY = -RopeAbove;
            place.AddSprite(rest, Order);
            place.Add<ImageAnimate>(a => (a.autoPlay, a.timeChange, a.spriteList) = (false, FrameSeconds, [rest]));
            place.Add<HangingPlace>(p => (p.pressed, p.held) = ([lit, rest], [lit]));
        }

        return root;
    });
}

/// <summary>A place swings on its hook where a button would sink.</summary>
public sealed class HangingPlace : LaneButton
{
    private const float DegreesPerUnit = 33;

    protected override float Offset
    {
        get => Transform.Parent!.Angle / DegreesPerUnit;
        set => Transform.Parent!.Angle = value * DegreesPerUnit;
    }
}

/// <summary>The light that a rising lantern draws behind it: it tells which way the note goes.</summary>
public sealed class Wake : Component
{
    private const int Order = 99;

    private readonly Sprite?[] sprites = [.. Enumerable.Range(0, NoteSkin.Lanes).Select(static lane => Resources.Sprite($"noteup/wake-{lane}"))];

    private BoxBase note = null!;
    private SpriteRenderer light = null!;

    /// <summary>The same notes with a wake.</summary>
    public static Template Under(Template notes) => new(notes.Name, () =>
    {
        var made = notes.Build();
        var note = made.Get<BoxBase>()!;
        note.icon!.Object.AddChild("wake").Add<Wake>(w => (w.note, w.light) = (note, w.Object.Add<SpriteRenderer>(r => r.SortingOrder = Order)));
        return made;
    });

    protected override void LateUpdate()
    {
        light.Sprite = sprites[note.lane];
        light.Color = note.icon!.Color;
    }
}

/// <summary>The night above a stage that stands lower than usual.</summary>
public sealed class NightSky : Component
{
    private const float FadeSeconds = 0.5f;

    protected override void OnEnable()
    {
        Screen.Shared.Resized += Fit;
        Fit();
    }

    protected override void OnDisable() => Screen.Shared.Resized -= Fit;

    protected override void Update()
    {
        var sky = Get<SpriteRenderer>()!;
        float goal = GameController.THIS is { AreLanesCovered: true } ? 0 : 1;
        if (sky.Color.A != goal)
        {
            float step = Time.FrameSeconds / FadeSeconds;
            sky.Color = sky.Color with { A = sky.Color.A + Math.Clamp(goal - sky.Color.A, -step, step) };
        }
    }

    private void Fit()
    {
        var sky = Get<SpriteRenderer>()!;
        float half = PlayLayout.CameraSize;
        float width = 2 * half * Screen.Shared.Aspect;
        sky.Enabled = !PlayLayout.IsWide;
        sky.Size = new(width, half);
        Transform.Position = new(-width / 2, half, 0);
    }
}
