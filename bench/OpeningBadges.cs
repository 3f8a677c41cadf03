using BenchmarkDotNet.Attributes;
using Engine;

namespace Bopster.Bench;

/// <summary>The wall of badges is opened, with 40 rows. It may take less than a frame, 16 ms.</summary>
[MemoryDiagnoser]
public class OpeningBadges : GameBench
{
    private const int Rows = 40;

    private AchievementCenterController wall = null!;

    [GlobalSetup]
    public void SetUp()
    {
        StartGame();
        var achievements = AchievementCollection.Load();
        var shipped = achievements.allAchievements.Where(static achievement => achievement is not HiddenAchievement).ToArray();
        achievements.allAchievements = [.. Enumerable.Range(0, Rows).Select(i => shipped[i % shipped.Length])];
        World.Scenes.Load(SceneController.SCENE_MODE_SELECT);
        Frames(60);

        wall = World.Scenes.Find<ModeSelectController>()!.achievement!.Get<AchievementCenterController>()!;
        Open();
        wall.ShowAchievementList();
        NextFrame();
        if (World.Scenes.FindAll<AchievementItemController>().Count != Rows)
        {
            throw new InvalidOperationException("The wall doesn't have its rows.");
        }
    }

    [Benchmark]
    public void Open()
    {
        wall.Object.SetActive(false);
        wall.ShowAchievementList();
        NextFrame();
    }
}
