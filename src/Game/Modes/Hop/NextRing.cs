namespace Bopster.Skyrail;

/// <summary>Shows to which platform the ball goes: a broken ring that turns slowly, and closes around it until the note.</summary>
public sealed class NextRing : Component
{
    private const float ClosedScale = 2.3f;
    private const float OpenScale = 1.6f;
    private const float DegreesPerSecond = 40;

    public Player player = null!;
    public float waterY;

    protected override void LateUpdate()
    {
        if (player.targetPlatform is not { } target)
        {
            Transform.LocalScale = Vector3.Zero;
            return;
        }

        float scale = ClosedScale + (OpenScale * Math.Min(1, player.SecondsToLanding));
        Transform.Position = target.Position with { Y = waterY };
        Transform.LocalScale = new(scale, scale, 1);
        Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI / 2)
            * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, (float)(Time.Now * DegreesPerSecond % 360) * MathF.PI / 180);
    }
}
