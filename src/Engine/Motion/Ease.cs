/*
 * Turns a share of time into a share of the way, for tweens and for the stretch between two clip
 * keys. The curves expect a time from 0 to 1 and lead from 0 to 1, apart from rounding.
 */
namespace Engine;

/// <summary>How a tween runs from its start to its end.</summary>
public enum Ease
{
    /// <summary>
    /// Standing first makes this the value of default(Ease).
    /// </summary>
    OutQuad,
    Linear,
    InQuad,
    InOutQuad,
    OutBack,
    InBack,
    OutBounce,
    InOutBounce,
    OutElastic,
    InOutSine,
}

public static class EaseCurve
{
    /// <summary>The share of the way at a share of the time; some curves overshoot.</summary>
    public static float At(Ease ease, float t)
    {
        // Sets how far the Back curves swing out: OutBack peaks at about 1.1 near 0.58, InBack
        // dips to about -0.1 near 0.42.
        const float Overshoot = 1.70158f;
        switch (ease)
        {
            case Ease.Linear:
                return t;
            case Ease.InQuad:
                return t * t;
            case Ease.InOutQuad:
                return t < 0.5f ? 2 * t * t : 1 - (2 * (1 - t) * (1 - t));
            case Ease.OutBack:
                float back = t - 1;
                return 1 + (back * back * (((Overshoot + 1) * back) + Overshoot));
            case Ease.InBack:
                return t * t * (((Overshoot + 1) * t) - Overshoot);
            case Ease.OutBounce:
                return Bounce(t);
            case Ease.InOutBounce:
                // Two bounces at half height, the first one reversed: 0.25 gives about 0.117 and
                // 0.75 about 0.883.
                return t < 0.5f ? (1 - Bounce(1 - (2 * t))) / 2 : (1 + Bounce((2 * t) - 1)) / 2;
            case Ease.OutElastic:
                // Without the fixed ends, the formula would give about 1.0005 at 1.
                return t <= 0 ? 0 : t >= 1 ? 1 : (MathF.Pow(2, -10 * t) * MathF.Sin((t - 0.075f) * (2 * MathF.PI) / 0.3f)) + 1;
            case Ease.InOutSine:
                return (1 - MathF.Cos(MathF.PI * t)) / 2;
            default:
                return t * (2 - t);
        }
    }

    private static float Bounce(float t)
    {
        // The square of 2.75, so the first arc reaches 1 exactly at 1 / 2.75; the offsets below
        // make the other arcs meet at 1 too.
        const float Height = 7.5625f;
        if (t < 1 / 2.75f)
        {
            return Height * t * t;
        }

        if (t < 2 / 2.75f)
        {
            t -= 1.5f / 2.75f;
            return (Height * t * t) + 0.75f;
        }

        if (t < 2.5f / 2.75f)
        {
            t -= 2.25f / 2.75f;
            return (Height * t * t) + 0.9375f;
        }

        t -= 2.625f / 2.75f;
        return (Height * t * t) + 0.984375f;
    }
}
