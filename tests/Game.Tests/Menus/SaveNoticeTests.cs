using Bopster.Game.Tests.Play;

namespace Bopster.Game.Tests.Menus;

public sealed class SaveNoticeTests
{
    [Fact]
    public void WhatCannotBeSavedIsToldOnceNeverInASongAndOnlyAsLongAsItIsTrue()
    {
        using PlayRun run = new("2:0 4:1", musicSeconds: 6);
        run.Player = new Robot(run).Play;
        run.Until(() => run.SongTime > 1);
        var kept = (MemoryPreferences)run.Preferences;
        kept.Trouble = SaveTrouble.DiskIsFull;
        run.Until(() => IsTold());
        Assert.Null(GameController.THIS);
        Assert.Contains("disk is full", CommonPopup.ins!.messageText.Content, StringComparison.Ordinal);

        kept.Trouble = SaveTrouble.None;
        run.Frame();
        Assert.False(IsTold());

        kept.Trouble = SaveTrouble.DiskIsFull;
        run.Looks = () => Assert.False(IsTold());
        run.Open(SceneController.SCENE_MODE_SELECT);
        run.Seconds(3);

        static bool IsTold() => CommonPopup.ins is { container.IsActive: true };
    }

    [Fact]
    public void WhoHasLostEverythingIsToldOnce()
    {
        using GameRun run = new(preferences: new MemoryPreferences { IsNewBeginning = true });
        run.Open(SceneController.SCENE_MODE_SELECT);
        run.Until(static () => CommonPopup.ins is { container.IsActive: true });
        Assert.Equal("A NEW BEGINNING", CommonPopup.ins!.titleText.Content);
        CommonPopup.ins.Hide();
        run.Seconds(3);
        Assert.False(CommonPopup.ins.container.IsActive);
    }
}
