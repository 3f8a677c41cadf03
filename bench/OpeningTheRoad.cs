using BenchmarkDotNet.Attributes;
using Engine;

namespace Bopster.Bench;

/// <summary>The road of challenges is built anew whenever it is shown: all buoys at once, in a frame that may take 16 ms.</summary>
[MemoryDiagnoser]
public class OpeningTheRoad : IDisposable
{
    private const double FrameSeconds = 1.0 / 60;

    private readonly ScriptedClock clock = new();
    private World world = null!;
    private ChallengeController road = null!;

    [GlobalSetup]
    public void SetUp()
    {
        world = BopsterGame.Start(HeadlessSources.Make(clock, package: Folders.Content()), SceneController.SCENE_CHALLENGE);
        StorageRegistry.Instance.GetChallengeStore().UnlockAll();
        for (int i = 0; i < 120; i++)
        {
            Frame();
        }

        road = world.Scenes.Find<ChallengeController>()!;
        if (world.Scenes.FindAll<ChallengeItemController>().Count < 20)
        {
            throw new InvalidOperationException("The road has too few buoys.");
        }
    }

    [Benchmark]
    public void Show()
    {
        road.Show();
        Frame();
    }

    [GlobalCleanup]
    public void Dispose()
    {
        world.Dispose();
        GC.SuppressFinalize(this);
    }

    private void Frame()
    {
        clock.Seconds += FrameSeconds;
        world.Frame();
    }
}
