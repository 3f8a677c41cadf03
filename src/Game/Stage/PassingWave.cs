namespace Bopster;

/// <summary>
/// A wave that passes over the stage, beneath notes and lanes. While nothing can be seen behind it the stage is exchanged; it goes on
/// when the next one is whole.
/// </summary>
internal sealed class PassingWave : Component
{
    /// <summary>Seconds until it covers everything, and until it has gone again.</summary>
    public const float PassSeconds = 0.45f;

    /// <summary>How long it covers everything at least, and at most: a drawing that can't be read must not hide the others for ever.</summary>
    private const float CoverSeconds = 0.3f;
    private const float LongestCover = 4;

    private const int Order = 70;
    private const float Height = 12.4f;
    private const float CrestWidth = 3.9f;

    /// <summary>How far the water still moves while it covers the picture.</summary>
    private const float Drift = 2.5f;

    /// <summary>Its size between two waves: too small to be seen, but drawn, so that it never has to be read first.</summary>
    private const float Rest = 0.0001f;

    private SpriteRenderer water = null!;
    private Transform ahead = null!;
    private Transform behind = null!;
    private Phase phase;
    private float seconds;
    private float direction;
    private float leftAt;

    private enum Phase
    {
        Rests,
        Comes,
        Covers,
        Goes,
    }

    public static PassingWave Build(Camera camera)
    {
        var wave = camera.Object.AddChild("wave").Add<PassingWave>();
        wave.water = wave.Object.AddSprite("stages/wave/water", Order);
        wave.ahead = wave.Object.AddChild("ahead").AddSprite("stages/wave/crest", Order).Transform;
        var last = wave.Object.AddChild("behind").AddSprite("stages/wave/crest", Order);
        (last.FlipX, wave.behind) = (true, last.Transform);
        wave.Begin(Phase.Rests);
        return wave;
    }

    public void Pass(bool fromLeft)
    {
        direction = fromLeft ? -1 : 1;
        Begin(Phase.Comes);
    }

    /// <summary>Stands before the stage at once.</summary>
    public void Cover()
    {
        direction = 1;
        Begin(Phase.Covers);
    }

    protected override void Update()
    {
        if (phase == Phase.Rests)
        {
            return;
        }

        seconds += Time.FrameSeconds;
        bool isOver = phase == Phase.Covers
            ? seconds > CoverSeconds && (World.Current.Sources.Window.IsWhole || seconds > LongestCover)
            : seconds > PassSeconds;
        if (isOver)
        {
            Begin(phase == Phase.Goes ? Phase.Rests : phase + 1);
        }
        else
        {
            Show();
        }
    }

    private void Begin(Phase next)
    {
        (phase, seconds, leftAt) = (next, 0, Transform.LocalX * direction);
        Show();
    }

    private void Show()
    {
        if (phase == Phase.Rests)
        {
            (Transform.LocalX, Transform.LocalScale) = (0, new(Rest, Rest, 1));
            return;
        }

        float halfPicture = PlayLayout.CameraSize * Screen.Shared.Aspect;
        float halfWater = halfPicture + Drift;
        float far = halfPicture + halfWater + CrestWidth;
        water.Size = new(2 * halfWater, Height);
        (ahead.LocalX, behind.LocalX) = (-halfWater - (CrestWidth / 2), halfWater + (CrestWidth / 2));
        Transform.LocalScale = new(direction, 2.2f * PlayLayout.CameraSize / Height, 1);

        // However long it has to wait, it never stands quite still.
        Transform.LocalX = direction * (phase switch
        {
            Phase.Comes => float.Lerp(far, Drift, seconds / PassSeconds),
            Phase.Covers => Drift - (2 * Drift * seconds / (seconds + CoverSeconds)),
            _ => float.Lerp(leftAt, -far, seconds / PassSeconds),
        });
    }
}
