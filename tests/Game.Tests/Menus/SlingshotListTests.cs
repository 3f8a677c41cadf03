namespace Bopster.Game.Tests.Menus;

/// <summary>The song list of the slingshot keeps locks of its own, but what cards cost is counted for all lists.</summary>
public sealed class SlingshotListTests : IDisposable
{
    private readonly GameRun run = new();

    [Fact]
    public void CardsOpenASongHereAndLeaveItLockedInFreePlay()
    {
        string[] before = LockedIn(SceneController.SCENE_LEVEL_SELECT);
        string[] here = LockedIn(SceneController.SCENE_LEVEL_SELECT_SHOTTING_GAME);
        string song = before.Intersect(here).First();
        var row = Rows().Find(r => r.songID == song)!;
        row.selectMode!.NextMode();
        run.Click("Unlock", row.Object);
        run.Until(() => CommonPopup.ins is { container.IsActive: true });
        Assert.Equal(here.Except([song]), Locked());
        Assert.Equal(before, LockedIn(SceneController.SCENE_LEVEL_SELECT));
        Assert.DoesNotContain(song, LockedIn(SceneController.SCENE_LEVEL_SELECT_SHOTTING_GAME));
    }

    [Fact]
    public void TheBestScoreOfASongIsKeptForThisListAlone()
    {
        run.Open(SceneController.SCENE_LEVEL_SELECT_SHOTTING_GAME);
        var row = Rows()[0];
        run.Click("Play", row.Object);
        run.Until(() => run.Scene() == SceneController.SCENE_GAME_SHOTTING_GAME && GunController.ins is not null);
        LevelController.ins!.AddScore(321);
        Assert.Equal((321, 0), (Prefs.GetInt("high_score_shotting-" + row.songID), Prefs.GetInt("high_score_" + row.songID)));
        run.Game.GoToHome();
        run.Until(() => run.Scene() == SceneController.SCENE_LEVEL_SELECT_SHOTTING_GAME);
        Assert.Equal("", LevelController.ins.eventId);
    }

    public void Dispose() => run.Dispose();

    private string[] LockedIn(string list)
    {
        // With a locked difficulty chosen, the player stays in the list after an unlock.
        LevelController.ins!.gameDifficultMode = DifficultyMode.hard;
        run.Open(list);
        run.Seconds(1);
        return Locked();
    }

    private string[] Locked() => [.. Rows().Where(static r => r.unlockButton!.IsActive).Select(static r => r.songID)];

    private List<SongUI> Rows() => run.World.Scenes.FindAll<SongUI>();
}
