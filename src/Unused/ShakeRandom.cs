namespace Bopster;

/// <summary>Draws the eye: after a random wait the object shakes, and again after each further wait of the same length.</summary>
public sealed class ShakeRandom : Component
{
    private const int Rounds = 1000;

    /// <summary>Bounds of the wait, in seconds.</summary>
    public float minTime = 3;
    public float maxTime = 6;

    /// <summary>Seconds of one shake.</summary>
    public float timeShake = 1;

    /// <summary>Degrees on each axis.</summary>
    public Vector3 strengthRotate = new(0, 0, 70);

    public float waitTime;

    protected override void Start()
    {
        waitTime = Chance.Shared.Range(minTime, maxTime);
        Tween.Sequence()
            .Wait(waitTime)
            .Append(Transform.ShakeAngles(timeShake, strengthRotate))
            .Repeat(Rounds)
            .On(this);
    }

    protected override void OnDestroy() => Tween.Stop(this);
}
