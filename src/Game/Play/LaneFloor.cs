using Engine.Drawing;

namespace Bopster;

/// <summary>
/// The ground on which the notes arrive: a shade that keeps the stage quiet, the lanes' light and the rope across them. It
/// begins where the stage floor does, or covers the whole height when the lanes have a side of their own. A lane shines when
/// a note is hit in it and while one is held, and the rope sags when a long streak ends. Rope and light belong to the line that
/// counts, at whichever end of the lanes that is.
/// </summary>
public sealed class LaneFloor : Component
{
    /// <summary>A streak has to be this long before its end is felt.</summary>
    private const int LongStreak = 8;
    private const float SagSeconds = 0.5f;
    private const float SagDepth = 0.22f;

    /// <summary>Seconds in which the lanes appear, and go while people talk.</summary>
    private const float AppearSeconds = 0.4f;

    /// <summary>The other singer's notes light the lanes as well, so that the player sees what to answer.</summary>
    private const float OpponentShine = 0.45f;

    /// <summary>It belongs to the second of two players: everything on it is that of the first, upside down.</summary>
    public bool isUpper;

    public SpriteRenderer shade = null!;

    /// <summary>Behind the lanes when they stand beside the singers. One floor has it for both players.</summary>
    public SideShade? side;
    public SpriteRenderer rope = null!;
    public SpriteRenderer[] lanes = [];

    public LaneShine shine = null!;

    /// <summary>So far above the line the rope is stretched, for what hangs on it.</summary>
    public float ropeAbove;

    /// <summary>Of the ground, from 0 to 1; the lanes go while people talk.</summary>
    public float Light { get; private set; } = 1;

    private (float Aspect, float Line) shown;
    private int streak;
    private float sagged = SagSeconds;
    private float lineLight = 1;

    protected override void Start() => GameController.THIS!.onTouchBox += Shine;

    protected override void LateUpdate()
    {
        if (GameController.THIS is not { tTapArea: not null } play)
        {
            return;
        }

        // The tap area bounces in from outside; the rope waits for it at its place.
        float line = (isUpper ? play.UpperLineY : play.LineY) + ropeAbove;
        bool isFirst = shown == default;
        if (shown != (Screen.Shared.Aspect, line))
        {
            shown = (Screen.Shared.Aspect, line);
            Arrange(play, line);
        }

        foreach (var touched in play.touchedBoxes)
        {
            if (touched.Get<BoxBase>() is { canTouchLong: true } held && play.IsOnSide(held, isUpper))
            {
                shine.Keep(held.lane);
            }
        }

        Sag(play.hitStreak, line);

        // In a song that is lost the notes hang where they were.
        float goal = play.isGameReady || play.gameState == GameState.GAME_OVER ? 1 : 0;
        LightUp(goal, play.IsLineCovered ? 0 : goal, isFirst ? 1 : Time.FrameSeconds / AppearSeconds);
    }

    private void Shine(BoxBase? box)
    {
        if (box is not null && GameController.THIS is { } play && play.IsOnSide(box, isUpper) && !play.IsLineCovered)
        {
            shine.Light(box.lane, play.IsForTouch(box) ? 1 : OpponentShine);
        }
    }

    private void Sag(int newStreak, float line)
    {
        if (newStreak == 0 && streak >= LongStreak)
        {
            sagged = 0;
        }

        streak = newStreak;
        if (sagged < SagSeconds)
        {
            sagged = Math.Min(SagSeconds, sagged + Time.FrameSeconds);
            float left = 1 - (sagged / SagSeconds);
            rope.Transform.LocalY = line - (SagDepth * left * left * MathF.Abs(MathF.Cos(sagged / SagSeconds * MathF.Tau)));
        }
    }

    private void LightUp(float ground, float line, float step)
    {
        if ((Light, lineLight) == (ground, line))
        {
            return;
        }

        Light += Math.Clamp(ground - Light, -step, step);
        lineLight += Math.Clamp(line - lineLight, -step, step);
        side?.Light = Light;
        rope.Color = rope.Color with { A = lineLight };
        foreach (var lane in lanes)
        {
            lane.Color = lane.Color with { A = lineLight };
        }
    }

    private void Arrange(GameController play, float line)
    {
        bool isWide = PlayLayout.IsWide;
        float half = play.baseCameraSize;
        float up = isUpper || play.isNoteDownToUp ? -1 : 1;

        // Of two sets of lanes each has half of the picture.
        bool isHalf = play.upperLanes is not null;
        float end = isHalf ? 0 : isWide ? up * half : play.LightY;
        float floor = isHalf ? 0 : play.FloorY;
        float length = MathF.Abs(end - line);
        (shine.Bottom, shine.Top) = (line, line + (up * Math.Min(length, LaneShine.Height)));
        rope.Transform.Position = new(PlayLayout.FloorX, line, 0);
        rope.Size = new(2 * PlayLayout.HalfFloorWidth, rope.Sprite?.UnitSize.Y ?? 0);
        Get<TapAreaGroupButton>()?.PutOn(isUpper ? play.UpperLineY : play.ButtonsY);
        for (int lane = 0; lane < lanes.Length; lane++)
        {
            lanes[lane].Transform.Position = new(NoteSkin.LaneX(lane), end, 0);
            lanes[lane].Size = new(lanes[lane].Sprite?.UnitSize.X ?? 1, up * length);
        }

        shade.Object.SetActive(!isWide);
        side?.Object.SetActive(isWide);
        side?.HalfHeight = half;
        float width = 2 * half * Screen.Shared.Aspect;
        shade.Transform.Position = new(PlayLayout.FloorX - (width / 2), floor, 0);
        shade.Size = new(width, isUpper ? -half : floor + half);
    }
}

/// <summary>Light that rises from a lane's button after a hit, and is gone with the next beat.</summary>
public sealed class LaneShine : Renderer
{
    /// <summary>How far it rises, in world units.</summary>
    public const float Height = 4;

    private const float Seconds = 0.35f;
    private const float Brightness = 0.5f;

    /// <summary>For players who can't stand flashes: a hint of it, however fast the notes come.</summary>
    private const float SoftBrightness = 0.1f;

    /// <summary>The share of its time that is left as long as a note is held.</summary>
    private const float KeptShare = 0.65f;

    private static readonly Color[] Colors = [Palette.Lantern, Palette.Teal, Palette.Coral, Palette.Violet];

    private readonly double[] litAt = [double.MinValue, double.MinValue, double.MinValue, double.MinValue];
    private readonly float[] strengths = new float[4];

    public float Bottom { get; set; }

    public float Top { get; set; }

    public void Light(int lane, float strength = 1) => (litAt[lane], strengths[lane]) = (Time.Now, strength);

    public void LightAll()
    {
        for (int lane = 0; lane < litAt.Length; lane++)
        {
            Light(lane);
        }
    }

    public void Keep(int lane) => litAt[lane] = Math.Max(litAt[lane], Time.Now - (Seconds * (1 - KeptShare)));

    public override void Draw(DrawList list)
    {
        const float HalfWidth = PlayLayout.HalfLanesWidth / 4;
        float brightness = SettingController.isFlashLightEnable ? Brightness : SoftBrightness;
        for (int lane = 0; lane < litAt.Length; lane++)
        {
            float left = 1 - ((float)(Time.Now - litAt[lane]) / Seconds);
            if (left <= 0)
            {
                continue;
            }

            float x = NoteSkin.LaneX(lane);
            var (low, high) = (Colors[lane] with { A = brightness * strengths[lane] * left * left }, Colors[lane] with { A = 0 });
            list.Quad(
                Texture.White,
                new(new(x - HalfWidth, Top, 0), default, high),
                new(new(x + HalfWidth, Top, 0), default, high),
                new(new(x + HalfWidth, Bottom, 0), default, low),
                new(new(x - HalfWidth, Bottom, 0), default, low));
        }
    }
}

/// <summary>The night behind the lanes; it fades towards the singers.</summary>
public sealed class SideShade : Renderer
{
    private const float FadeWidth = 2.2f;
    private const int Strips = 8;

    public float HalfHeight { get; set; }

    /// <summary>From 0 to 1; below 1 the stage shines through. In a very wide window no stage reaches so far.</summary>
    public float Light { get => PlayLayout.SceneryScale > 1 ? 1 : field; set; } = 1;

    public override Vector4? Cover => Light < 1 ? null : new(-PlayLayout.HalfLanesWidth, -HalfHeight, PlayLayout.HalfFloorWidth, HalfHeight);

    public override void Draw(DrawList list)
    {
        float left = -PlayLayout.HalfLanesWidth - FadeWidth;
        for (int strip = 0; strip < Strips; strip++)
        {
            float from = (float)strip / Strips, to = (strip + 1f) / Strips;
            Quad(left + (from * FadeWidth), left + (to * FadeWidth), Fade(from), Fade(to));
        }

        Quad(-PlayLayout.HalfLanesWidth, PlayLayout.HalfFloorWidth, 1, 1);

        void Quad(float x, float right, float a, float b) => list.Quad(
            Texture.White,
            new(new(x, HalfHeight, 0), default, Palette.Night with { A = a * Light }),
            new(new(right, HalfHeight, 0), default, Palette.Night with { A = b * Light }),
            new(new(right, -HalfHeight, 0), default, Palette.Night with { A = b * Light }),
            new(new(x, -HalfHeight, 0), default, Palette.Night with { A = a * Light }));
    }

    // Starts and ends gently, so that no edge is seen.
    private static float Fade(float share) => share * share * (3 - (2 * share));
}
