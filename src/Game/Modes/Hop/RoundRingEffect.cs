namespace Bopster;

/// <summary>A ring that grows, fades and goes back to its pool.</summary>
public sealed class RoundRingEffect : Component
{
    private const float FullScale = 7;

    /// <summary>Seconds.</summary>
    public float time = 3;
    public Pool? pool;

    private float elapsed;

    public void Init(Pool pool, Color color)
    {
        this.pool = pool;
        if (Get<SpriteRenderer>() is { } ring)
        {
            ring.Color = color with { A = ring.Color.A };
        }
    }

    protected override void OnEnable()
    {
        elapsed = 0;
        Show(0);
    }

    // By itself, because it is sent out with every landing.
    protected override void Update()
    {
        elapsed += Time.FrameSeconds;
        if (elapsed > time)
        {
            pool.Live()?.ReturnItem(Object, false);
        }
        else
        {
            Show(EaseCurve.At(Ease.OutQuad, elapsed / time));
        }
    }

    private void Show(float share)
    {
        Transform.LocalScale = new(FullScale * share);
        if (Get<SpriteRenderer>() is { } ring)
        {
            ring.Color = ring.Color with { A = 1 - share };
        }
    }
}
