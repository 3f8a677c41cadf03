namespace Bopster;

/// <summary>Turns its object without end.</summary>
public sealed class RotationLoop : Component
{
    /// <summary>Seconds of a full turn.</summary>
    public float timePerLoop = 10;

    protected override void Start() => Transform.TurnBy(360, timePerLoop).With(Ease.Linear).Repeat();
}

/// <summary>Swings its object like a lantern in the wind.</summary>
public sealed class Swing : Component
{
    /// <summary>Degrees to each side.</summary>
    public float angle = 9;

    /// <summary>Seconds there and back.</summary>
    public float period = 1.6f;

    protected override void Update() => Transform.Angle = angle * (float)Math.Sin(Time.RealNow * 2 * Math.PI / period);
}
