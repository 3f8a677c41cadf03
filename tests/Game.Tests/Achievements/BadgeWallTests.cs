using Bopster.Game.Tests.Menus;

namespace Bopster.Game.Tests.Achievements;

public sealed class BadgeWallTests : IDisposable
{
    private readonly GameRun run = new GameRun().WithKnownContent();

    public void Dispose() => run.Dispose();

    [Fact]
    public void CollectedBadgesHangFirstAndEachOnceHoweverOftenTheWallIsOpened()
    {
        var store = StorageRegistry.Instance.GetAchievementStore();
        store.Collect("heavy-lifting");
        run.Open(SceneController.SCENE_MODE_SELECT);
        run.Click("Badges");
        Assert.Equal(["heavy-lifting", "one-more-song", "not-a-drop"], Rows().Take(3));
        run.Click("CloseBadges");
        run.Until(() => Rows().Length == 0);

        store.Collect("look-a-gull");
        store.Collect("TwoBopsterModeAchievement");
        run.Click("Badges");
        Assert.Equal(["heavy-lifting", "look-a-gull", "one-more-song"], Rows().Take(3));
        Assert.Equal(Rows().Distinct(), Rows());
        Assert.DoesNotContain("TwoBopsterModeAchievement", Rows());
    }

    [Theory]
    [InlineData("extra-noodles", "search_Noodle Neon", null)]
    [InlineData("everybody-saw-it", "search_Ninety-Nine Stairs", null)]
    [InlineData("heavy-lifting", "", null)]
    [InlineData("once-around-the-world", "", null)]
    [InlineData("you-live-here-now", "", 0)]
    [InlineData("sharp-focus", "", 3)]
    public void WhatIsStillToEarnLeadsToASongOrToAWeek(string badge, string search, int? week)
    {
        Prefs.SetInt("current-week-unlock", 2);
        run.Open(SceneController.SCENE_MODE_SELECT);
        run.Click("Badges");
        run.World.Scenes.FindAll<AchievementItemController>().Find(row => row.achievement.Id == badge)!.OnClick();
        Assert.Equal(search, Prefs.GetText(SceneController.SCENE_LEVEL_SELECT + "subScene"));
        run.Frames();
        Assert.Equal(week, WeekSelect.ins is { Object.IsActive: true } ? LevelController.ins!.currentWeek : null);
        Assert.Equal(week is null, Rows().Length > 0);
        if (week is null)
        {
            run.Until(() => run.Scene() == SceneController.SCENE_LEVEL_SELECT);
            run.Seconds(1);
            run.Click("Back");
            run.Until(() => run.Scene() == SceneController.SCENE_MODE_SELECT);
            run.Frames();
            Assert.NotEmpty(Rows());
        }

        Assert.Empty(run.Errors);
    }

    [Fact]
    public void TheKeysGoThroughTheWallAndEscapeLeavesIt()
    {
        run.Open(SceneController.SCENE_MODE_SELECT);
        run.Click("Badges");
        foreach (string _ in Rows())
        {
            Press(Key.Down);
        }

        var last = run.World.Scenes.FindAll<AchievementItemController>()[^1].Get<Button>()!;
        Assert.True(last.IsInReach);
        Press(Key.Escape);
        Assert.Empty(Rows());

        run.Click("Badges");
        Press(Key.Enter);
        run.Until(() => run.Scene() == SceneController.SCENE_LEVEL_SELECT);

        void Press(Key key)
        {
            run.Input.KeyDown(key);
            run.Frame();
            run.Input.KeyUp(key);
            run.Seconds(0.2);
        }
    }

    /// <summary>As in the list of an event, or after a song has left the game.</summary>
    [Fact]
    public void ASongThatIsMissingLeavesItsRowWithoutPortrait()
    {
        run.Open(SceneController.SCENE_MODE_SELECT);
        LevelController.ins!.listSong.RemoveAll(static song => song.id == "noodle-neon");
        run.Click("Badges");
        var row = run.World.Scenes.FindAll<AchievementItemController>().Find(static row => row.achievement.Id == "extra-noodles")!;
        Assert.Contains("~songName~", row.txtContent.Content, StringComparison.Ordinal);
        Assert.False(row.secondaryIcon.Object.ActiveSelf);
        Assert.Empty(run.Errors);
    }

    private string[] Rows() => [.. run.World.Scenes.FindAll<AchievementItemController>().Select(static row => row.achievement.Id)];
}
