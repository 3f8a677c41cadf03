using System.Diagnostics;

namespace Engine.Platform;

/// <summary>The clock of the machine.</summary>
public sealed class RealClock : IClock
{
    private readonly long start = Stopwatch.GetTimestamp();

    public double Seconds => Stopwatch.GetElapsedTime(start).TotalSeconds;

    public DateTime LocalDate => DateTime.Now;

    public DateTime UtcDate => DateTime.UtcNow;
}
