using BenchmarkDotNet.Attributes;
using Engine;

namespace Bopster.Bench;

/// <summary>The road of challenges is built anew whenever it is shown: all buoys at once, in a frame that may take 16 ms.</summary>
[MemoryDiagnoser]
public class OpeningTheRoad : GameBench
{
    private ChallengeController road = null!;

    [GlobalSetup]
    public void SetUp()
    {
        StartGame(SceneController.SCENE_CHALLENGE);
        StorageRegistry.Instance.GetChallengeStore().UnlockAll();
        Frames(120);

        road = World.Scenes.Find<ChallengeController>()!;
        if (World.Scenes.FindAll<ChallengeItemController>().Count < 20)
        {
            throw new InvalidOperationException("The road has too few buoys.");
        }
    }

    [Benchmark]
    public void Show()
    {
        road.Show();
        NextFrame();
    }
}
