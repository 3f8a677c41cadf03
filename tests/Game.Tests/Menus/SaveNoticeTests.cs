using Bopster.Game.Tests.Play;

namespace Bopster.Game.Tests.Menus;

public sealed class SaveNoticeTests
{
    [Fact]
    public void WhatCannotBeSavedIsToldOnceAndNeverInASong()
    {
        using PlayRun run = new("2:0 4:1", musicSeconds: 6);
        run.Player = new Robot(run).Play;
        run.Until(() => run.SongTime > 1);
        var kept = (MemoryPreferences)run.Preferences;
        kept.Trouble = SaveTrouble.DiskIsFull;
        List<string> told = [];
        run.Looks = () =>
        {
            if (CommonPopup.ins is { container.IsActive: true } popup)
            {
                Assert.Null(GameController.THIS);
                told.Add(popup.messageText.Content);
                popup.button1.Click();
            }
        };
        run.Until(() => DataTransaction.Instance.matchRecorder is not null);
        run.Until(() => told.Count > 0);
        run.Open(SceneController.SCENE_MODE_SELECT);
        run.Seconds(3);
        Assert.Contains("disk is full", Assert.Single(told), StringComparison.Ordinal);
    }
}
