using BenchmarkDotNet.Attributes;
using Engine;

namespace Bopster.Bench;

/// <summary>The wall of badges is opened, with 40 rows. It may take less than a frame, 16 ms.</summary>
[MemoryDiagnoser]
public class OpeningBadges : IDisposable
{
    private const int Rows = 40;
    private const double FrameSeconds = 1.0 / 60;

    private readonly ScriptedClock clock = new();
    private World world = null!;
    private AchievementCenterController wall = null!;

    [GlobalSetup]
    public void SetUp()
    {
        world = BopsterGame.Start(HeadlessSources.Make(clock, package: Folders.Content()), firstScene: null);
        var achievements = AchievementCollection.Load();
        var shipped = achievements.allAchievements.Where(static achievement => achievement is not HiddenAchievement).ToArray();
        achievements.allAchievements = [.. Enumerable.Range(0, Rows).Select(i => shipped[i % shipped.Length])];
        world.Scenes.Load(SceneController.SCENE_MODE_SELECT);
        for (int i = 0; i < 60; i++)
        {
            Frame();
        }

        wall = world.Scenes.Find<ModeSelectController>()!.achievement!.Get<AchievementCenterController>()!;
        Open();
        wall.ShowAchievementList();
        Frame();
        if (world.Scenes.FindAll<AchievementItemController>().Count != Rows)
        {
            throw new InvalidOperationException("The wall doesn't have its rows.");
        }
    }

    [Benchmark]
    public void Open()
    {
        wall.Object.SetActive(false);
        wall.ShowAchievementList();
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
