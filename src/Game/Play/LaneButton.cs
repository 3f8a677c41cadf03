namespace Bopster;

/// <summary>
/// Lets a lane's picture answer a press at once: it sinks, and comes back by itself or when the note is let go. After a miss
/// it is out for a moment.
/// </summary>
public class LaneButton : Component
{
    private const float Seconds = 0.1f;
    private const float OutSeconds = 0.4f;
    private const float Depth = 0.18f;
    private const float OutLight = 0.35f;

    /// <summary>The pictures for a press, and for as long as a note is held; without them the button keeps its own.</summary>
    public Sprite[] pressed = [];
    public Sprite[] held = [];

    /// <summary>Its colour while nobody presses it.</summary>
    public Color resting = Color.White;

    private float from;
    private float to;
    private float elapsed = float.MaxValue;
    private bool comesBack;
    private float sinceMiss = OutSeconds;

    /// <summary>How far the press has moved the picture, in world units.</summary>
    protected virtual float Offset
    {
        get => Transform.LocalY;
        set => Transform.LocalY = value;
    }

    /// <summary>It sinks away from the middle of the picture.</summary>
    public void Press(bool staysDown)
    {
        Show(staysDown ? held : pressed, staysDown);
        MoveTo(Transform.Position.Y < 0 ? -Depth : Depth);
        comesBack = !staysDown;
    }

    public void Release()
    {
        var picture = Get<ImageAnimate>()!;
        Show(pressed, isLoop: false);
        picture.Stop();
        MoveTo(0);
    }

    public void GoOut() => sinceMiss = 0;

    protected override void Update()
    {
        sinceMiss = Math.Min(sinceMiss + Time.FrameSeconds, OutSeconds);
        bool isPressed = elapsed < Seconds || to != 0;
        float light = OutLight + ((1 - OutLight) * sinceMiss / OutSeconds);
        Get<SpriteRenderer>()!.Color = (isPressed ? Color.White : resting) * new Color(light, light, light);

        if (elapsed >= Seconds)
        {
            return;
        }

        elapsed += Time.FrameSeconds;
        float way = Math.Min(1, elapsed / Seconds);
        Offset = from + ((to - from) * way * (2 - way));
        if (way == 1 && comesBack)
        {
            MoveTo(0);
        }
    }

    private void Show(Sprite[] frames, bool isLoop)
    {
        var picture = Get<ImageAnimate>()!;
        if (frames.Length > 0)
        {
            picture.spriteList = frames;
        }

        picture.isLoop = isLoop;
        picture.Play();
        picture.UpdateSprite(0);
    }

    private void MoveTo(float y)
    {
        (from, to, elapsed) = (Offset, y, 0);
        comesBack = false;
    }
}
