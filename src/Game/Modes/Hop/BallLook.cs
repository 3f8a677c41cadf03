namespace Bopster.Skyrail;

/// <summary>
/// How the ball looks: a lantern with a face, which it always shows to the player. It stretches when it leaps, is squashed when it lands,
/// leans into its way, and throws light and a shadow on what lies below.
/// </summary>
public sealed class BallLook : Component
{
    private const float LandSeconds = 0.08f;
    private const float PerfectSeconds = 0.35f;
    private const float LeapShare = 1 / 3f;

    private const float Stretch = 0.15f;
    private const float Squash = 0.2f;
    private const float SpringSeconds = 0.16f;

    /// <summary>Degrees, and for how many units a second to the side.</summary>
    private const float MostLean = 12;
    private const float LeanSpeed = 12;
    private const float LeanFollow = 10;

    /// <summary>In the water it is seen from the cheeks up, and bobs.</summary>
    private const float SunkShare = 0.32f;
    private const float Draught = 1.25f;
    private const float BobHeight = 0.08f;
    private const float BobSpeed = 5;

    /// <summary>A shadow is smallest under a ball that is so high.</summary>
    private const float ShadowHeight = 7;

    public Player player = null!;
    public Camera eye = null!;
    public BallSprite face = null!;

    /// <summary>Lie on what is below the ball.</summary>
    public SpriteRenderer shadow = null!;
    public SpriteRenderer shine = null!;
    public ParticleSystem drops = null!;
    public float waterY;

    public Sprite? waiting;
    public Sprite? leaping;
    public Sprite? landing;
    public Sprite? delighted;
    public Sprite? frightened;
    public Sprite? extinguished;

    private Sprite? mood;
    private double moodEnd;
    private double springEnd;
    private float spring;
    private bool isInWater;
    private float lean;
    private float lastX;

    public void Rest()
    {
        mood = null;
        isInWater = false;
    }

    public void Leap()
    {
        if (isInWater)
        {
            Rest();
        }

        Spring(Stretch);
    }

    public void Land(bool isPerfect)
    {
        isInWater = false;
        Feel(isPerfect ? delighted : landing, isPerfect ? PerfectSeconds : LandSeconds);
        Spring(-Squash);
        AudioManager2.Instance.PlaySFX("hop-land");
    }

    /// <summary>Came down beside the platform.</summary>
    public void Miss()
    {
        isInWater = true;
        Feel(frightened, double.PositiveInfinity);
        Wet();
    }

    /// <summary>Has fallen into the water for good.</summary>
    public void Splash()
    {
        isInWater = true;
        Feel(player.gameController.gameState == GameState.GAME_OVER ? extinguished : delighted, double.PositiveInfinity);
        Wet();
        AudioManager2.Instance.PlaySFX("hop-splash");
    }

    protected override void LateUpdate()
    {
        var at = player.jumpingPart.Position;
        float seconds = Math.Max(Time.FrameSeconds, 0.001f);
        float wanted = Math.Clamp((lastX - at.X) / seconds / LeanSpeed, -1, 1) * MostLean;
        lean += (wanted - lean) * Math.Min(1, LeanFollow * seconds);
        lastX = at.X;
        Transform.Rotation = eye.Transform.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, lean * MathF.PI / 180);
        float sprung = spring * (float)Math.Max(0, (springEnd - Time.Now) / SpringSeconds);
        Transform.LocalScale = new(1 - (sprung / 2), 1 + sprung, 1);
        float bob = MathF.Sin((float)Time.Now * BobSpeed) * BobHeight;
        Transform.LocalY = isInWater ? bob - Draught : 0;
        face.Sunk = isInWater ? SunkShare - (bob / 2) : 0;
        face.Sprite = Time.Now < moodEnd && mood is not null ? mood
            : player.gameController.HasSungAll ? delighted
            : player.hopProgress is > 0 and < LeapShare ? leaping
            : waiting;
        LieBelow(at);
    }

    private void Wet()
    {
        drops.Play();
        SkyrailGameManager.ins!.SendRing(player.jumpingPart.Position with { Y = waterY });
    }

    private void LieBelow(Vector3 at)
    {
        bool isOverPlatform = SkyrailGameManager.ins!.levelGenerator.IsTouched(at with { Y = 0 }, 0);
        float near = 1 - Math.Min(1, at.Y / ShadowHeight);
        shadow.Transform.Position = at with { Y = isOverPlatform ? 0 : waterY };
        shadow.Transform.LocalScale = new(near, near, 1);
        shadow.Enabled = !isInWater;
        shine.Transform.Position = at with { Y = waterY };
        shine.Color = shine.Color with { A = near };
    }

    private void Feel(Sprite? sprite, double seconds) => (mood, moodEnd) = (sprite, Time.Now + seconds);

    private void Spring(float by) => (spring, springEnd) = (by, Time.Now + SpringSeconds);
}
