namespace Bopster;

/// <summary>
/// A slingshot and its sight. The sight is where the mouse points, with or without a button; a finger drags it along, whatever the
/// play does, and a key has it jump to its lane. The slingshot turns along with it. A shot shows at the sight.
/// </summary>
[RunOrder(-1)]
public sealed class GunController : Component
{
    /// <summary>Seconds of a shot: the sight grows, stays and shrinks again, and the slingshot kicks meanwhile.</summary>
    public const float ShotSeconds = 0.15f;
    public const float GrownSight = 1.6f;
    private const float GrowSeconds = 0.05f;
    private const float KickSeconds = 0.1f;

    private const float RestPitch = -13;
    private const float RestYaw = -20;
    private const float LeastYaw = -63;
    private const float MostYaw = 23;
    private const float KickDegrees = -5;

    /// <summary>No finger, or no key, leads the sight.</summary>
    private const int None = -1;

    private static readonly Vector3 RestPosition = new(0.5f, -1.15f, -8);
    private static readonly PerRun<GunController?> Current = new(static () => null);

    public Transform gunSightTrans = null!;

    /// <summary>The slingshot itself.</summary>
    public Transform gunTrans = null!;
    public PaperStars gunShotEff = null!;
    public AudioSource audioSource = null!;
    public string gunID = "";

    private float sightMinX = -3;
    private float sightMaxX = 3;
    private float touchStartX;
    private float sightStartX;
    private int finger = None;
    private Vector2 mouse;
    private float shotAge = ShotSeconds;

    /// <summary>The gun of this play. Plays without one have none to hide.</summary>
    public static GunController? ins => Current.Value.Live();

    /// <summary>The key that was pressed last, as long as it is down: the sight is in its lane.</summary>
    public int LeadingKey { get; private set; } = None;

    /// <summary>It shoots again and again.</summary>
    public bool IsLooping { get; private set; }

    /// <summary>Seconds since the last shot.</summary>
    public float ShotAge => shotAge;

    /// <summary>How far the slingshot has turned to the right, from -1 to 1.</summary>
    public float Turn => (gunTrans.LocalAngles.Y - RestYaw) / (MostYaw - RestYaw);

    /// <summary>How far it kicks back, 1 at the most.</summary>
    public float Kick => (gunTrans.LocalAngles.X - RestPitch) / KickDegrees;

    private float Range => sightMaxX - sightMinX;

    public void SetGunPosXConfig(float min, float max)
    {
        (sightMinX, sightMaxX) = (min, max);
        PutSight(gunSightTrans.LocalX);
    }

    /// <summary>Puts the sight to a place on the line, as far as it may go there: no further than to the outer lanes.</summary>
    public void PutSight(float x)
    {
        float place = Math.Clamp(x, Math.Max(sightMinX, NoteSkin.LaneX(0)), Math.Min(sightMaxX, NoteSkin.LaneX(NoteSkin.Lanes - 1)));
        gunSightTrans.LocalPosition = new(place, gunSightTrans.LocalY, 0);
        Pose(gunTrans.LocalAngles.X, Math.Clamp(RestYaw + (place * (MostYaw - LeastYaw) / Range), LeastYaw, MostYaw));
    }

    /// <summary>One shot.</summary>
    public void PlayShotEff() => PlayShot(isLoop: false);

    /// <summary>Shots until <see cref="StopShotEffLoop"/> or a single one.</summary>
    public void PlayShotEffLoop() => PlayShot(isLoop: true);

    public void StopShotEffLoop()
    {
        (IsLooping, shotAge) = (false, ShotSeconds);
        ShowShot();
    }

    protected override void OnWake()
    {
        Current.Value = this;
        gunTrans.LocalPosition = RestPosition;
        gunTrans.LocalAngles = new(RestPitch, RestYaw, 0);
        PutSight(0);
        mouse = InputState.Shared.MousePosition;
    }

    protected override void Update()
    {
        FollowMouse();
        FollowTouches();
        if (shotAge >= ShotSeconds)
        {
            return;
        }

        shotAge += Time.FrameSeconds;
        if (shotAge >= ShotSeconds && IsLooping)
        {
            shotAge -= ShotSeconds;
            ReplayShotEff();
        }

        ShowShot();
    }

    private static float Lerp(float from, float to, float share) => float.Lerp(from, to, Math.Clamp(share, 0, 1));

    private void FollowMouse()
    {
        if (InputState.Shared.MousePosition != mouse && LeadingKey == None)
        {
            Point(InputState.Shared.MousePosition);
        }

        mouse = InputState.Shared.MousePosition;
    }

    private void Point(Vector2 place) => PutSight(Camera.Main!.ToWorld(place).X);

    private void FollowTouches()
    {
        var touches = InputState.Shared.Touches;
        bool isFingerSeen = false;
        for (int i = 0; i < touches.Count; i++)
        {
            var touch = touches[i];
            if (touch.IsTaken)
            {
                continue;
            }

            if (touch.IsKey)
            {
                FollowKey(touch);
            }
            else if (!isFingerSeen && !touch.IsMouse)
            {
                isFingerSeen = true;
                FollowFinger(touch);
            }
        }
    }

    // It moves as far as the finger does, and never jumps to it.
    private void FollowFinger(in Touch touch)
    {
        if (touch.Phase == TouchPhase.Began || touch.Finger != finger)
        {
            (finger, touchStartX, sightStartX) = (touch.Finger, touch.Position.X, gunSightTrans.LocalX);
        }
        else if (touch.Phase == TouchPhase.Moved)
        {
            MoveSight(touch.Position.X - touchStartX);
        }
    }

    private void FollowKey(in Touch touch)
    {
        if (touch.Phase == TouchPhase.Began)
        {
            (LeadingKey, finger) = (touch.Finger, None);
            Point(touch.Position);
        }
        else if (touch.Phase is TouchPhase.Ended or TouchPhase.Cancelled && touch.Finger == LeadingKey)
        {
            LeadingKey = None;
        }
    }

    // Half of an upright window leads from one end of the line to the other; in a wide one the lanes are only a part of it.
    private void MoveSight(float pixels)
    {
        float width = Math.Min(Screen.Shared.Width, GameSettings.CAMERA_ASPECT_CAP * Screen.Shared.Height);
        PutSight(sightStartX + (pixels / width * Range * 2));
    }

    private void PlayShot(bool isLoop)
    {
        gunShotEff.Play(gunSightTrans.Position);
        if (SettingController.IsGunSFXOn)
        {
            audioSource.Position = 0;
            audioSource.Volume = AudioManager2.Instance.sfxVolume;
            audioSource.Play();
        }

        (IsLooping, shotAge) = (isLoop, 0);
        ShowShot();
    }

    private void ReplayShotEff()
    {
        gunShotEff.Play(gunSightTrans.Position);
        if (SettingController.IsGunSFXOn)
        {
            audioSource.Position = 0;
        }
    }

    private void ShowShot()
    {
        float size = shotAge < KickSeconds
            ? Lerp(1, GrownSight, shotAge / GrowSeconds)
            : Lerp(GrownSight, 1, (shotAge - KickSeconds) / (ShotSeconds - KickSeconds));
        gunSightTrans.LocalScale = new(size, size, 1);

        // It swings out, back past its rest, and comes to rest there.
        float share = Math.Min(1, shotAge / KickSeconds);
        Pose(RestPitch + (KickDegrees * MathF.Sin(share * MathF.Tau) * (1 - share)), gunTrans.LocalAngles.Y);
    }

    private void Pose(float pitch, float yaw) => gunTrans.LocalAngles = new(pitch, yaw, 0);
}
