using BenchmarkDotNet.Attributes;
using Engine;

namespace Bopster.Bench;

/// <summary>The whole game without devices, frame by frame.</summary>
public abstract class GameBench : IDisposable
{
    private const double FrameSeconds = 1.0 / 60;

    private readonly ScriptedClock clock = new();

    protected World World { get; private set; } = null!;

    [GlobalCleanup]
    public void Dispose()
    {
        CheckAtEnd();
        World.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>Throws when what was measured isn't what it seems.</summary>
    protected virtual void CheckAtEnd()
    {
    }

    protected void StartGame(string? firstScene = null) =>
        World = BopsterGame.Start(HeadlessSources.Make(clock, package: Folders.Content()), firstScene);

    protected void NextFrame()
    {
        clock.Seconds += FrameSeconds;
        World.Frame();
    }

    protected void Frames(int count)
    {
        for (int i = 0; i < count; i++)
        {
            NextFrame();
        }
    }
}
