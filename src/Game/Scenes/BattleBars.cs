namespace Bopster;

/// <summary>
/// What tells how a battle stands: the upright balance beside the lanes, and between the halves the rope that shows how much of the song
/// is sung. The lanes keep their place in the world, so both follow the window.
/// </summary>
internal sealed class BattleBars : Component
{
    /// <summary>The post of an upright window was drawn so wide, in pixels; the bar is measured in them.</summary>
    private const float StripWidth = 94;

    /// <summary>Left free for the pause button above the bar, and below it.</summary>
    private const float PauseHeight = 94;
    private const float Air = 6;

    /// <summary>A pixel of the bar in world units, and how far its middle stands from the lanes.</summary>
    private const float UprightPixel = 0.0102f;
    private const float UprightGap = 0.48f;
    private const float WidePixel = 0.0128f;
    private const float WideGap = 0.62f;

    private const float RopeHeight = 0.27f;

    /// <summary>The tube's inner width, and how far its caps reach over each end, in units of its drawing.</summary>
    private const float TubeWidth = 24;
    private const float TubeEnd = 32;

    private static readonly Color UpperNumber = Color.Hex("#FFB3AC");
    private static readonly Color LowerNumber = Color.Hex("#FFE08A");

    private SceneObject strip = null!;
    private SceneObject bar = null!;
    private SceneObject tube = null!;
    private SceneObject rope = null!;
    private Image striped = null!;
    private Sprite stripes = null!;
    private (Vector2, float) arranged;

    /// <summary>What is shown with the bars whatever the player has hidden: without the rope one would see where notes are cut.</summary>
    public SceneObject[] Around => [strip, rope];

    public static PlayDisplay.Bars Build(SceneObject root)
    {
        var bars = root.Add<BattleBars>();
        bars.strip = Ui.Image(root, "battle/strip").Object;
        bars.rope = Ui.Holder(root, "middle");
        Ui.Image(bars.rope, "battle/time-rope").Stretch();
        var time = Ui.Make<MusicTimeBar>(bars.rope, "time").Stretch();
        var lit = Ui.Image(time, "battle/time-rope-lit").Stretch();
        lit.Fill = FillWay.LeftToRight;
        time.sliderTime = Ui.Make<Slider>(time, "song", s => s.IsInteractable = false).Stretch();
        time.sliderTime.FillImage = lit;
        time.sliderTime.Knob = Ui.Image(time.sliderTime, "hud/time-lantern").Rect();
        bars.rope.Group().IsTouchable = false;
        var health = bars.BuildBalance(root);
        bars.bar = health.Object;
        return new(health, time, UprightPause: new(Anchor.TopLeft, new(42, -46), 0.74f), WidePause: new(Anchor.TopLeft, new(84, -84), 1.4f))
        {
            UprightFrameRate = new(Anchor.BottomRight, new(-36, 14)),
        };
    }

    protected override void LateUpdate()
    {
        var size = this.Rect().Size;
        if (GameController.THIS is { baseCameraSize: > 0 } play && arranged != (size, play.baseCameraSize))
        {
            arranged = (size, play.baseCameraSize);
            Arrange(size, size.Y / (2 * play.baseCameraSize));
        }
    }

    // Built with the first player's end at the top. Colours belong to the halves, whoever has them.
    private TwoBopsterHealthBar BuildBalance(SceneObject root)
    {
        bool isFirstBelow = LevelController.ins!.isSelectPlayer1;
        var health = Ui.Make<TwoBopsterHealthBar>(root, "balance");
        health.Object.Group().IsTouchable = false;
        tube = Ui.Holder(health.Object, "tube");
        var back = Ui.Image(tube, "battle/balance-back");
        (back.Rect.AnchorMin, back.Rect.AnchorMax, back.Rect.SizeDelta) = (Anchor.Bottom, Anchor.Top, new(back.Sprite!.Size.X, 0));
        var first = Fill("battle/balance-first");
        var second = Fill("battle/balance-second");
        (striped, stripes) = (second, second.Sprite!);
        if (!isFirstBelow)
        {
            (first.Sprite, second.Sprite, striped) = (second.Sprite, first.Sprite, first);
        }

        (health.fillImage, second.Fill) = (second, FillWay.BottomToTop);
        Fill("battle/balance-marks");

        // The slider tells the first player's share, which grows from the top.
        health.iconSlider = Ui.Make<Slider>(tube, "border", s => (s.IsVertical, s.IsInteractable) = (true, false)).Stretch(0, TubeEnd, 0, TubeEnd);
        health.iconSlider.Transform.LocalScale = new(1, -1, 1);
        health.iconSlider.Knob = Ui.Image(health.iconSlider, "battle/balance-light").Rect();
        health.iconSlider.Knob.LocalScale = new(1, -1, 1);
        health.flame = health.iconSlider.Knob.Object.Add<BeatBounce>(b => (b.beats, b.reach, b.seconds) = (0, 0.12f, 0.15f));

        var (firstColor, secondColor) = isFirstBelow ? (LowerNumber, UpperNumber) : (UpperNumber, LowerNumber);
        (health.myIcon, health.txtPlayerHealth) = End(Anchor.Top, -1, firstColor);
        (health.opIcon, health.txtOpponentHealth) = End(Anchor.Bottom, 1, secondColor);
        health.upright =
        [
            health.iconSlider.Knob, health.myIcon.Transform, health.opIcon.Transform, health.txtPlayerHealth.Transform, health.txtOpponentHealth.Transform,
        ];
        return health;

        Image Fill(string sprite)
        {
            var fill = Ui.Image(tube, sprite);
            (fill.Rect.AnchorMin, fill.Rect.AnchorMax, fill.Rect.SizeDelta) = (Anchor.Bottom, Anchor.Top, new(TubeWidth, -2 * TubeEnd));
            return fill;
        }

        (Image Face, Text Number) End(Vector2 anchor, float inwards, Color color)
        {
            const float FaceAt = 40, FaceSize = 76, NumberAt = 96;
            var face = Ui.Image(health.Object, (Sprite?)null, "face");
            face.Rect.Place(anchor, new(0, inwards * FaceAt), new(FaceSize, FaceSize));
            face.Object.Add<BeatBounce>();
            var number = Ui.Text(health.Object, "", 27, color, "share").Outlined(5).Heavy();
            number.Rect.Place(anchor, new(0, inwards * NumberAt), new(StripWidth, 34));
            return (face, number);
        }
    }

    private void Arrange(Vector2 size, float unit)
    {
        bool isWide = PlayLayout.IsWide;
        float lanes = (-PlayLayout.HalfLanesWidth - PlayLayout.CameraX) * unit;
        float pixel = unit * (isWide ? WidePixel : UprightPixel);
        float top = isWide ? Air : PauseHeight;
        float height = (size.Y / pixel) - top - Air;
        var whole = bar.Rect();
        whole.Place(Anchor.Center, new(lanes - (unit * (isWide ? WideGap : UprightGap)), (Air - top) / 2 * pixel), new(StripWidth, height));
        whole.LocalScale = new(pixel, pixel, 1);

        const float TubeAt = 108, TubePixel = 1.6f;
        float length = (height - (2 * TubeAt)) / TubePixel;
        tube.Rect().Place(Anchor.Center, Vector2.Zero, new(TubeWidth, length));
        tube.Transform.LocalScale = new(TubePixel, TubePixel, 1);
        striped.Sprite = stripes.TopPart(Math.Min(1, (length - (2 * TubeEnd)) / stripes.Size.Y));

        strip.Get<Image>()!.Enabled = !isWide;
        const float StripShadow = 5, StripFrom = -11;
        strip.Rect().Place(
            Anchor.Center, new(lanes - ((StripWidth + StripFrom - StripShadow) / 2 * pixel), 0), new((StripWidth - StripFrom + StripShadow) * pixel, size.Y));

        float width = (size.X / 2) - lanes;
        rope.Rect().Place(Anchor.Center, new(lanes + (width / 2), 0), new(width, RopeHeight * unit));
    }
}
