using Bopster.Game.Tests.Ads;
using Bopster.Game.Tests.Menus;

namespace Bopster.Game.Tests.Events;

/// <summary>What is packed before a song.</summary>
public sealed class BoostTests : IDisposable
{
    private readonly GameRun run = new();
    private readonly ScriptedMainNetwork network = new(AdKind.Rewarded);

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

    public void Dispose() => run.Dispose();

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
