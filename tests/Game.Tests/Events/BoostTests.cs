using Bopster.Game.Tests.Ads;
using Bopster.Game.Tests.Menus;

namespace Bopster.Game.Tests.Events;

/// <summary>What is packed before a song.</summary>
public sealed class BoostTests : IDisposable
{
    private readonly ScriptedMainNetwork network = new(AdKind.Rewarded);
    private GameRun run = new();

    [Fact]
    public void WhatACardHasPackedHelpsForOneSong()
    {
        AdsManager.ins!.MainNetwork = network;
        run.Open(SceneController.SCENE_LEVEL_SELECT);
        run.Click("Boosts");
        Pack(BoostType.Health);
        Pack(BoostType.LuckyStar);
        Pack(BoostType.SpeedDown, isSeenToEnd: false);
        Assert.Equal((true, false), (IsMarked(BoostType.Health), IsMarked(BoostType.SpeedDown)));

        // Another card for the same, closed early, takes nothing away.
        Pack(BoostType.Health, isSeenToEnd: false);
        Assert.True(IsMarked(BoostType.Health));
        run.Click("CloseBoosts");

        run.Click("Play");
        run.Until(() => GameController.THIS is { gameState: GameState.PLAYING });
        Assert.Equal((GameSettings.BASE_MAX_HEALTH * 2, GameSettings.BASE_MAX_HEALTH), (run.Game.healthBar.MAX_HEALTH, run.Game.healthBar.currentHealth));
        Assert.Equal(1, ActiveBoostFlags.GetSpeedFactor());

        // The star sleeps until it is tapped.
        run.Until(() => run.SongTime > 0);
        var star = run.World.Scenes.Find<LuckyStarBoostItem>()!;
        Assert.Equal((true, 1f), (star.IsStarted, run.Game.luckyItems!.GetScoreBoost()));
        run.Frame();
        run.Input.Press(1, run.Game.mainCamera.ToScreen(star.Transform.Position));
        run.Frame();
        Assert.Equal((false, 2f), (star.IsStarted, run.Game.luckyItems.GetScoreBoost()));
        Assert.Equal(0, run.Game.missCount);
        run.Game.EndSong();
        run.Until(() => run.Scene() == SceneController.SCENE_GAME_RESULT);
        Assert.False(ActiveBoostFlags.IsAnyActive);
        Assert.Empty(run.Errors);
    }

    [Fact]
    public void WhatIsPackedWaitsForASongInWhichItHelpsAndEndsWithIt()
    {
        run.Frame();
        ActiveBoostFlags.luckyStarActive = ActiveBoostFlags.healthActive = true;

        // A battle has no use for either. Who closes the game finds both again.
        Sing(GameMode.TwoBopster);
        Reopen();
        Assert.True(ActiveBoostFlags.luckyStarActive && ActiveBoostFlags.healthActive);

        // Here the star is no help, and the health is used up although the song is left.
        Sing(GameMode.SkyrailFreePlay);
        run.Game.PauseGame();
        run.Game.GoToHome();
        run.Until(() => run.Scene() != SceneController.SCENE_GAME_SKYRAIL);
        Assert.Equal((true, false), (ActiveBoostFlags.luckyStarActive, ActiveBoostFlags.healthActive));

        // Singing again from the pause is the same song still, and the star comes anew.
        Sing(GameMode.FreePlay);
        Star()!.OnActivate();
        run.Game.PauseGame();
        run.Game.SingAgain();
        run.Frame();
        Assert.Null(Star());
        run.Until(() => run.SongTime > 1);
        Assert.True(Star()!.IsStarted);
        Reopen();
        Assert.False(ActiveBoostFlags.IsAnyActive);
    }

    public void Dispose() => run.Dispose();

    private LuckyStarBoostItem? Star() => run.World.Scenes.Find<LuckyStarBoostItem>();

    private void Sing(GameMode mode)
    {
        LevelController.ins!.StartGame(mode, "rain-check", false);
        run.World.Scenes.Load(LevelController.GetSceneGameName());
        run.Until(() => GameController.THIS is { gameState: GameState.PLAYING } && run.SongTime > 1);
    }

    private void Reopen()
    {
        run.Dispose();
        run = new(preferences: run.Preferences);
        run.Frame();
    }

    private void Pack(BoostType boost, bool isSeenToEnd = true)
    {
        run.Click(boost.ToString());
        if (isSeenToEnd)
        {
            network.Shown!.Rewarded!();
        }

        network.Shown!.Closed!();
        run.Frames(5);
    }

    private bool IsMarked(BoostType boost) => run.World.Scenes.FindAll<BoostItem>().Find(item => item.boostType == boost)!.gInUse.IsActive;
}
