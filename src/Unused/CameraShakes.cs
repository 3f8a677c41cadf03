namespace Bopster;

/// <summary>Shakes the camera for a while, ever less, and holds it in its place otherwise.</summary>
public sealed class CameraShake : Singleton<CameraShake>
{
    /// <summary>The share of the way to its next place that the camera goes in a frame.</summary>
    private const float Follow = 0.3f;

    public Transform? camTransform;

    /// <summary>Seconds that are left.</summary>
    public float shakeDuration;

    /// <summary>World units for each second that is left.</summary>
    public float shakeAmount = 0.7f;
    public float decreaseFactor = 1;

    private Vector3 rest;

    public void Shake(float duration) => shakeDuration = duration;

    protected override void OnWake()
    {
        base.OnWake();
        if (camTransform is null)
        {
            Log.Warning("[CameraShake] camTransform no assigned! Will be taken the MainCamera's transform.");
            camTransform = Camera.Main?.Transform;
        }
    }

    protected override void OnEnable() => rest = camTransform?.LocalPosition ?? Vector3.Zero;

    protected override void Update()
    {
        if (camTransform is not { Object.IsDestroyed: false } camera)
        {
            return;
        }

        if (shakeDuration > 0)
        {
            var goal = rest + (Chance.Shared.InUnitSphere() * shakeAmount * shakeDuration);
            camera.LocalPosition += (goal - camera.LocalPosition) * Follow;
            shakeDuration -= Time.FrameSeconds * decreaseFactor;
        }
        else
        {
            shakeDuration = 0;
            camera.LocalPosition = rest;
        }
    }
}

/// <summary>Shakes its object together with all others of its kind.</summary>
public sealed class ECCameraShake : Component
{
    private static readonly PerRun<float> Duration = new(static () => 0);
    private static readonly PerRun<float> Amount = new(static () => 0.7f);

    public Transform? camTransform;
    public float decreaseFactor = 1;

    private Vector3 rest;

    /// <summary>Starts a shake of them all.</summary>
    public static void Shake(float seconds, float amount) => (Duration.Value, Amount.Value) = (seconds, amount);

    protected override void OnWake() => camTransform ??= Transform;

    protected override void OnEnable() => rest = camTransform!.LocalPosition;

    protected override void Update()
    {
        float passed = Time.FrameSeconds * decreaseFactor;
        if (Duration.Value > 0)
        {
            camTransform!.LocalPosition = rest + (Chance.Shared.InUnitSphere() * Amount.Value);
            Duration.Value -= passed;
        }

        Amount.Value = MathF.Max(0, Amount.Value - passed);
        if (Amount.Value == 0)
        {
            Duration.Value = 0;
            camTransform!.LocalPosition = rest;
        }
    }
}

/// <summary>Starts a shake when it appears.</summary>
public sealed class ECCameraShakeCaller : Component
{
    public float ProjectileShakeDuration = 0.08f;
    public float ProjectileShakeAmount = 0.1f;

    protected override void Start() => ECCameraShake.Shake(ProjectileShakeDuration, ProjectileShakeAmount);
}

/// <summary>Shakes through an animation of the camera.</summary>
public sealed class ECCameraShakeProjectile : Component
{
    public Animator? CamerShakeAnimator;

    public void ShakeCamera() => CamerShakeAnimator.Live()?.SetTrigger("CameraShakeTrigger");
}

/// <summary>Follows something softly, always as far from it as at the beginning.</summary>
public sealed class CameraFollow : Component
{
    public Transform? target;

    /// <summary>Seconds that it takes about to arrive.</summary>
    public float smoothDamp = 0.5f;

    private Vector3 offset;
    private Vector3 velocity;

    protected override void OnWake() => offset = Transform.Position - (target?.Position ?? Vector3.Zero);

    protected override void LateUpdate()
    {
        if (target is not { Object.IsDestroyed: false })
        {
            return;
        }

        // A spring that is damped just enough not to swing.
        float pull = 2 / MathF.Max(0.0001f, smoothDamp);
        float left = MathF.Exp(-pull * Time.FrameSeconds);
        var goal = target.Position + offset;
        var away = Transform.Position - goal;
        var drift = (velocity + (pull * away)) * Time.FrameSeconds;
        velocity = (velocity - (pull * drift)) * left;
        Transform.Position = goal + ((away + drift) * left);
    }
}
