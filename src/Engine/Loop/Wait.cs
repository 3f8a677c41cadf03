namespace Engine;

/// <summary>What a routine can wait for. Yielding null waits for the next frame.</summary>
public abstract class Wait
{
    /// <summary>The next fixed step.</summary>
    public static Wait FixedStep { get; } = new Moment();

    /// <summary>The end of a frame, after everything has moved.</summary>
    public static Wait EndOfFrame { get; } = new Moment();

    /// <summary>Scaled seconds; also 0 waits for a later frame.</summary>
    public static Wait Seconds(float seconds) => new Delay(seconds, isReal: false);

    /// <summary>Seconds of the real clock, which neither time scale nor pause touch.</summary>
    public static Wait RealSeconds(float seconds) => new Delay(seconds, isReal: true);

    /// <summary>A condition, tested once a frame.</summary>
    public static Wait Until(Func<bool> condition) => new Condition(condition);

    public static Wait While(Func<bool> condition) => new Condition(() => !condition());

    /// <summary>A moment of the frame.</summary>
    internal sealed class Moment : Wait;

    internal sealed class Delay(float seconds, bool isReal) : Wait
    {
        private readonly double end = (isReal ? Time.RealNow : Time.Now) + seconds;

        public bool IsOver => (isReal ? Time.RealNow : Time.Now) >= end - FrameClock.Rounding;
    }

    internal sealed class Condition(Func<bool> test) : Wait
    {
        public Func<bool> Test { get; } = test;
    }
}
