namespace Bopster;

/// <summary>
/// How a slingshot looks in play. Its joint turns in three axes; the drawing shows that as a lean towards the sight. It keeps below the
/// line, so that it covers no note, and in the middle, between the words for a hit.
/// </summary>
public sealed class SlingshotLook : Component
{
    /// <summary>The loaded star lies so far above the grip, and flies up in so many seconds.</summary>
    public const float PouchHeight = 1.27f;
    private const float FlightSeconds = 0.08f;

    private const float GripBelowLine = 2.82f;
    private const float LeanDegrees = 15;
    private const float KickLength = 0.12f;

    /// <summary>The sight is drawn larger for a hit. So it begins as large as it was, and grows less than the shot would have it.</summary>
    private const float HitSightScale = 0.87f;
    private const float GrownSightScale = 0.72f;

    /// <summary>From the middle of the sight to its ring, where the light begins.</summary>
    private const float SightRadius = 0.6f;

    /// <summary>Light points back along the way of a sight that is at least so fast, in units a second, and fades in so many seconds.</summary>
    private const float FastSight = 6;
    private const float SweepSeconds = 0.2f;

    public required GunController gun;
    public required Transform drawing;
    public required SceneObject loadedStar;
    public required SceneObject flyingStar;
    public required SpriteRenderer sight;
    public required SpriteRenderer sweep;
    public required Sprite restingSight;
    public required Sprite hitSight;

    private float lastX;

    protected override void LateUpdate()
    {
        var target = gun.gunSightTrans.Position;
        float lean = -LeanDegrees * gun.Turn;
        var (sin, cos) = MathF.SinCos(lean * MathF.PI / 180);
        Vector3 up = new(-sin, cos, 0);
        var grip = new Vector3(0, target.Y - GripBelowLine, 0) - (up * KickLength * gun.Kick);
        drawing.Position = grip;
        drawing.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, lean * MathF.PI / 180);

        bool isFlying = gun.ShotAge < FlightSeconds;
        loadedStar.SetActive(gun.ShotAge >= GunController.ShotSeconds);
        flyingStar.SetActive(isFlying);
        if (isFlying)
        {
            flyingStar.Transform.Position = Vector3.Lerp(grip + (up * PouchHeight), target, gun.ShotAge / FlightSeconds);
        }

        bool isHit = gun.ShotAge < GunController.ShotSeconds;
        sight.Sprite = isHit ? hitSight : restingSight;
        float grown = (gun.gunSightTrans.LocalScale.X - 1) / (GunController.GrownSight - 1);
        sight.Transform.LocalScale = new(isHit ? float.Lerp(HitSightScale, GrownSightScale, grown) : 1);
        ShowSweep(target);
    }

    private void ShowSweep(Vector3 target)
    {
        float way = target.X - lastX;
        lastX = target.X;
        float light = sweep.Color.A - (Time.FrameSeconds / SweepSeconds);
        if (MathF.Abs(way) > FastSight * Time.FrameSeconds)
        {
            light = 1;
            sweep.Transform.LocalScale = new(MathF.Sign(way), 1, 1);
        }

        sweep.Transform.Position = target with { X = target.X - (SightRadius * sweep.Transform.LocalScale.X) };
        sweep.Color = Color.White with { A = Math.Max(0, light) };
    }
}
