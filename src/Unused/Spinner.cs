namespace Bopster;

/// <summary>Turns a control without end, such as the sign that something is being waited for.</summary>
public sealed class Spinner : Component
{
    public RectTransform Progress = null!;

    /// <summary>Degrees per second.</summary>
    public float RotationSpeed = 100;

    protected override void Update() => Progress.Angle += RotationSpeed * Time.FrameSeconds;
}
