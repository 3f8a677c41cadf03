namespace Bopster;

/// <summary>
/// A wave that passes over the stage, beneath notes and lanes. For a moment nothing can be seen behind it: time to exchange the
/// stage, and to read what the next one is drawn with.
/// </summary>
internal sealed class PassingWave : Component
{
    /// <summary>Seconds until it covers everything, and how long it does.</summary>
    public const float ComesSeconds = 0.5f;
    public const float CoversSeconds = 0.9f;

    private const int Order = 70;
    private const float Height = 12.4f;
    private const float CrestWidth = 3.9f;

    /// <summary>How far the water still moves while it covers the picture.</summary>
    private const float Drift = 2.5f;

    private float passed;

    /// <summary>Half the width of the picture.</summary>
    private static float HalfPicture => PlayLayout.CameraSize * Screen.Shared.Aspect;

    private static float HalfWater => HalfPicture + Drift;

    public static void Pass(Camera camera)
    {
        var wave = camera.Object.AddChild("wave");
        var water = wave.AddSprite("stages/wave/water", Order);
        water.Size = new(2 * HalfWater, Height);
        wave.AddChild("ahead").AddSprite("stages/wave/crest", Order).Transform.LocalX = -HalfWater - (CrestWidth / 2);
        var behind = wave.AddChild("behind").AddSprite("stages/wave/crest", Order);
        (behind.FlipX, behind.Transform.LocalX) = (true, HalfWater + (CrestWidth / 2));
        wave.Transform.LocalScale = new(1, PlayLayout.CameraSize / 5.7f, 1);
        wave.Add<PassingWave>().Update();
    }

    protected override void Update()
    {
        const float Whole = ComesSeconds + CoversSeconds + ComesSeconds;
        float far = HalfPicture + HalfWater + CrestWidth;
        Transform.LocalX = passed < ComesSeconds ? float.Lerp(far, Drift, passed / ComesSeconds)
            : passed < ComesSeconds + CoversSeconds ? float.Lerp(Drift, -Drift, (passed - ComesSeconds) / CoversSeconds)
            : float.Lerp(-Drift, -far, (passed - ComesSeconds - CoversSeconds) / ComesSeconds);
        passed += Time.FrameSeconds;
        if (passed > Whole)
        {
            Object.Destroy();
        }
    }
}
