using System.Diagnostics;

namespace Playtest;

/// <summary>Measures what the frames of a song cost.</summary>
internal sealed class FrameFigures
{
    private readonly List<double> milliseconds = [];
    private long allocated;
    private long startBytes;
    private long startTicks;

    public int Count => milliseconds.Count;

    public double MedianMs => At(0.5);

    public double WorstHundredthMs => At(0.99);

    public double BytesPerFrame => milliseconds.Count == 0 ? 0 : (double)allocated / milliseconds.Count;

    public long MostBytes { get; private set; }

    public void Begin()
    {
        startBytes = GC.GetAllocatedBytesForCurrentThread();
        startTicks = Stopwatch.GetTimestamp();
    }

    /// <summary>Leaves out what the scripted player itself costs.</summary>
    public void LeaveOut(Action work)
    {
        long bytes = GC.GetAllocatedBytesForCurrentThread();
        long ticks = Stopwatch.GetTimestamp();
        work();
        startBytes += GC.GetAllocatedBytesForCurrentThread() - bytes;
        startTicks += Stopwatch.GetTimestamp() - ticks;
    }

    /// <param name="counts">False for frames outside of a running song.</param>
    public void End(bool counts)
    {
        double passed = Stopwatch.GetElapsedTime(startTicks).TotalMilliseconds;
        if (counts)
        {
            long bytes = GC.GetAllocatedBytesForCurrentThread() - startBytes;
            allocated += bytes;
            MostBytes = Math.Max(MostBytes, bytes);
            milliseconds.Add(passed);
        }
    }

    private double At(double share)
    {
        if (milliseconds.Count == 0)
        {
            return 0;
        }

        double[] sorted = [.. milliseconds.Order()];
        return sorted[(int)(share * (sorted.Length - 1))];
    }
}
