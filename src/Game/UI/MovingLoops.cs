namespace Bopster;

/// <summary>Swings from side to side about the middle, each object from a random place and in a random direction.</summary>
public abstract class MovingLoopBase : Component
{
    public float range = 3;

    /// <summary>Radians per second.</summary>
    public float speed = 2;

    /// <summary>Seconds.</summary>
    public float phase;

    protected override void OnEnable()
    {
        phase = Chance.Shared.Range(0f, 1f) / speed;
        speed *= Chance.Shared.Range(0f, 1f) > 0.5f ? 1 : -1;
    }

    protected override void Update() => MoveTo(range * (float)Math.Cos((Time.Now + phase) * speed));

    protected abstract void MoveTo(float x);
}

/// <summary>Swings an object about the middle of the world.</summary>
public sealed class MovingLoop : MovingLoopBase
{
    protected override void MoveTo(float x) => Transform.Position = Transform.Position with { X = x };
}
