namespace Bopster;

/// <summary>What a hand that points does there.</summary>
public enum HandMove
{
    Tap,
    Press,

    /// <summary>It comes down and stays there for a while, again and again.</summary>
    Hold,

    /// <summary>It only lies there, or drags something.</summary>
    Rest,
}

/// <summary>
/// The hand that shows how something is played, the same everywhere. It stands where its finger tip is, and comes and goes softly.
/// </summary>
public sealed class HintHand : Component
{
    /// <summary>The template, for whoever makes it by name.</summary>
    public const string Name = "tutorial-hand";

    /// <summary>Above everything that it points at.</summary>
    private const int Order = 205;
    private const int OrderBelowKeys = 117;
    private const float Scale = 0.85f;
    private const float FadeSeconds = 0.2f;
    private const float TapSeconds = 0.3f;
    private const float HoldSeconds = 2;

    private readonly Sprite? resting = Resources.Sprite("lesson/hand");
    private readonly Sprite? pressing = Resources.Sprite("lesson/hand-press");
    private SpriteRenderer picture = null!;
    private float seconds;

    public HandMove Move { get; set; }

    public bool IsShown { get; set; } = true;

    /// <summary>How much of it has come, from 0 to 1.</summary>
    public float Light { get; private set; }

    /// <summary>Points at a place in a lane. In the right lanes it is mirrored, so that it stays in the picture.</summary>
    public void PointAt(Vector3 place, int lane)
    {
        Transform.Position = place;
        picture.Transform.LocalScale = new(lane < NoteSkin.Lanes / 2 ? Scale : -Scale, Scale, 1);
    }

    /// <summary>The cap of the lane's key is seen on its back.</summary>
    public void ShowKey() => picture.SortingOrder = OrderBelowKeys;

    protected override void OnWake()
    {
        picture = Object.AddChild("picture").AddSprite(resting, Order);
        picture.Transform.LocalScale = new(Scale, Scale, 1);
        picture.Color = Color.White with { A = 0 };
    }

    protected override void Update()
    {
        float step = Time.FrameSeconds / FadeSeconds;
        Light = Math.Clamp(Light + (IsShown ? step : -step), 0, 1);
        seconds = Light > 0 ? seconds + Time.FrameSeconds : 0;
        bool isDown = Move switch
        {
            HandMove.Press => true,
            HandMove.Tap => (int)(seconds / TapSeconds) % 2 == 1,
            HandMove.Hold => seconds % (TapSeconds + HoldSeconds) >= TapSeconds,
            _ => false,
        };
        picture.Sprite = isDown ? pressing : resting;
        picture.Color = Color.White with { A = Light };
    }
}
