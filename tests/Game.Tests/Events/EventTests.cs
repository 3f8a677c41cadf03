using Bopster.Game.Tests.Menus;

namespace Bopster.Game.Tests.Events;

/// <summary>The event of the package, from its first landing to the next tour.</summary>
public sealed class EventTests
{
    /// <summary>Songs are won and "Next" is pressed; once the game is closed on the result of a landing's last song.</summary>
    [Fact]
    public void EveryLandingIsReachedAndGivesItsRewardsOnce()
    {
        GameRun run = new();
        Prefs.SetInt(LoadoutStore.StoryWeekKey, 2);
        var held = LevelController.ins!.Event!;
        run.Open(held.eventId);
        int last = LevelController.ins.GetMaxWeekLocal();
        List<int> received = [];
        for (int week = 0; week <= last; week++)
        {
            Assert.Equal(week, LevelController.ins!.currentWeek);
            var songs = LevelController.ins.GetWeekSong(week);
            run.Click("Next");
            foreach (var song in songs)
            {
                Win(run, song, held.GetWeekSetting(week)!.hardMode);
                if (week == 1 && song == songs[^1])
                {
                    run.Dispose();
                    run = new(preferences: run.Preferences);
                    run.Open(held.eventId);
                }
                else
                {
                    run.Click("NEXT");
                }
            }

            run.Until(() => run.Scene() == held.eventId);
            if (held.GetWeekReward(week).Count > 0)
            {
                // The raft itself hands them out as well.
                run.Click(week == 1 ? "Raft" : "Next");
                received.Add(week);
                Assert.True(held.GetWeekReward(week)[0].IsReceived(held.eventId));
                Assert.DoesNotContain(run.InReach(), static b => b.Object.Name is "Next" or "Quit");
                var shown = run.World.Scenes.Find<EventController>();
                run.Until(() => run.World.Scenes.Find<EventController>() is { } anew && anew != shown);
            }
        }

        // The next tour begins, and what was received isn't given again.
        run.Click("Next");
        Win(run, LevelController.ins!.GetWeekSong(0)[0], DifficultyMode.easy);
        run.Click("NEXT");
        run.Until(() => run.Scene() == held.eventId);
        run.Click("Next");
        run.Until(() => run.Scene() == SceneController.SCENE_GAME);
        Assert.Equal([0, 1, 3], received);
        Assert.Equal(2, LoadoutStore.PlainStoryWeek);
        Assert.Empty(run.Errors);
        run.Dispose();
    }

    [Fact]
    public void EachRewardStandsInItsTabAndLeadsToTheEvent()
    {
        using GameRun run = new();
        run.Open(SceneController.SCENE_MODE_SELECT);
        run.Click("Looks");
        run.Click("nell");
        run.Seconds(1);
        run.Click("Unlock");
        run.Until(() => run.Scene() == LevelController.ins!.Event!.eventId);
        run.Click("Quit");
        run.Until(() => run.Scene() == SceneController.SCENE_MODE_SELECT);
        run.Click("Looks");
        var pickers = run.World.Scenes.FindAll<CharacterSelect>(hidden: true);
        foreach (var reward in LevelController.ins!.Event!.listEventReward)
        {
            run.Click(WeekEventItem.NameOf(reward.rewardType));
            var picker = pickers.Find(static p => p.Object.ActiveSelf)!;
            var cell = picker.tParentIcon!.GetAllInChildren<CharacterSelectCell>().Find(c => c.characterModel == reward.rewardId)!;
            Assert.Equal((true, LevelController.ins.Event.eventId), (cell.isLock, cell.eventId));
            LevelController.ins.Event.ClaimReward(reward);
            picker.UpdateState();
            Assert.False(cell.isLock);
        }
    }

    [Theory]
    [InlineData(-3)]
    [InlineData(99)]
    public void AWeekThatTheEventDoesNotHaveLeadsToItsFirst(int stored)
    {
        using GameRun run = new();
        var held = LevelController.ins!.Event!;
        Prefs.SetInt(held.eventId + LoadoutStore.StoryWeekKey, stored);
        run.Open(held.eventId);
        run.Click("Next");
        run.Until(static () => GameController.THIS is { gameState: GameState.PLAYING });
        Assert.Equal(LevelController.ins.GetWeekSong(0)[0].id, run.Game.songID);
        Assert.Empty(run.Errors);
    }

    private static void Win(GameRun run, Song song, DifficultyMode difficulty)
    {
        run.Until(() => GameController.THIS is { gameState: GameState.PLAYING } game && game.songID == song.id);
        Assert.Equal(difficulty, LevelController.ins!.gameDifficultMode);
        run.Game.EndSong();
        run.Until(() => run.Scene() == SceneController.SCENE_GAME_RESULT);
    }
}
