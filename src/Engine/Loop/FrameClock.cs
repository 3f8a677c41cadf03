namespace Engine;

/// <summary>
/// The clocks of a game, in seconds as doubles; lengths of frames are handed out as floats.
/// </summary>
public sealed class FrameClock(IClock source)
{
    public const float FixedStepSeconds = 0.02f;

    /// <summary>What is left of a wait below this is rounding, not time.</summary>
    internal const double Rounding = 1e-6;

    /// <summary>A longer frame counts as this long; the rest is in <see cref="CutOff"/>.</summary>
    private const double LongestFrame = 1.0 / 3;

    /// <summary>What the first frame after a scene change, a freeze or a loading screen counts as.</summary>
    private const double FirstFrame = 1.0 / 60;

    private double lastReal = double.NaN;
    private double fixedDue;
    private double sceneStart;
    private bool isFirstFrame = true;

    /// <summary>Scaled time since the game began.</summary>
    public double Now { get; private set; }

    /// <summary>Scaled time since the active scene became active.</summary>
    public double SceneNow => Now - sceneStart;

    /// <summary>Real time since the game began; it is neither scaled nor ever stands still.</summary>
    public double RealNow { get; private set; }

    /// <summary>Real time as it can be seen: a frame that took too long, such as the first of a scene, counts as a shorter one.</summary>
    public double SeenNow { get; private set; }

    public float FrameSeconds { get; private set; }

    public float RealFrameSeconds { get; private set; }

    /// <summary>How much real time the last frame lost because it was too long.</summary>
    public double CutOff { get; private set; }

    /// <summary>0 stops scaled time, fixed steps, waits and tweens; updates, real time and audio go on.</summary>
    public float Scale { get; set; } = 1;

    public long FrameCount { get; private set; }

    /// <param name="isFrozen">The game stands still in this frame; only real time passes.</param>
    internal void Advance(bool isFrozen)
    {
        double real = source.Seconds;
        double passed = double.IsNaN(lastReal) ? FirstFrame : Math.Max(0, real - lastReal);
        RealNow += double.IsNaN(lastReal) ? 0 : passed;
        lastReal = real;
        double length = Math.Min(passed, LongestFrame);
        if (isFirstFrame)
        {
            length = FirstFrame;
            isFirstFrame = false;
        }

        CutOff = Math.Max(0, passed - length);
        SeenNow += length;
        double scaled = isFrozen ? 0 : length * Scale;
        RealFrameSeconds = (float)length;
        FrameSeconds = (float)scaled;
        Now += scaled;
        fixedDue += scaled;
        FrameCount++;
    }

    internal bool TakeFixedStep()
    {
        if (fixedDue < FixedStepSeconds)
        {
            return false;
        }

        fixedDue -= FixedStepSeconds;
        return true;
    }

    /// <summary>The next frame counts as an ordinary one, however long it took.</summary>
    public void ForgetLastFrame() => isFirstFrame = true;

    internal void StartScene()
    {
        sceneStart = Now;
        Scale = 1;
        ForgetLastFrame();
    }
}

/// <summary>Short names for the clocks of the running game.</summary>
public static class Time
{
    /// <summary>Scaled seconds since the game began.</summary>
    public static double Now => World.Current.Clock.Now;

    /// <summary>Scaled seconds since the active scene became active.</summary>
    public static double SceneNow => World.Current.Clock.SceneNow;

    /// <summary>Real seconds since the game began.</summary>
    public static double RealNow => World.Current.Clock.RealNow;

    /// <summary>Real seconds without what frames took too long; for movements that are to be seen whole.</summary>
    public static double SeenNow => World.Current.Clock.SeenNow;

    /// <summary>Scaled length of the last frame in seconds.</summary>
    public static float FrameSeconds => World.Current.Clock.FrameSeconds;

    public static float RealFrameSeconds => World.Current.Clock.RealFrameSeconds;

    public static long FrameCount => World.Current.Clock.FrameCount;

    public static float Scale
    {
        get => World.Current.Clock.Scale;
        set => World.Current.Clock.Scale = value;
    }

    /// <summary>The player's local date and time.</summary>
    public static DateTime LocalDate => World.Current.Sources.Clock.LocalDate;

    public static DateTime UtcDate => World.Current.Sources.Clock.UtcDate;
}
