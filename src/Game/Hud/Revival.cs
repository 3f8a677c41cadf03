namespace Bopster;

/// <summary>Builds the two offers to go on with a lost song: one that waits for the player, one that counts down.</summary>
internal static class Revival
{
    public static SceneObject Build(SceneObject display, GameUI ui, bool isAuto)
    {
        var panel = Ui.Holder(display, isAuto ? "revival, counting" : "revival");
        var paper = PlayDisplay.Paper(panel, 480, 540, after: PanelDimmer.LossSeconds).Object;
        Ui.Text(paper, "One more breath?", 42, Palette.Ink).Heavy().Place(Anchor.Top, 0, -64);
        string words = LevelController.ins!.GetEarlierStart() is { } first ? $"Give up, and the night starts again\nwith {first.songName}." : "Go on where the song got away.";
        Ui.Text(paper, words, 24, Palette.SoftInk).Place(Anchor.Top, 0, -110, 420, 64);
        if (SungShare.EasierWay is not null)
        {
            Ui.Text(paper, "Too many notes? Easy has fewer.", 24, Palette.Ink).Heavy().Place(Anchor.Top, 0, -176, 420, 32);
        }

        if (isAuto)
        {
            AddCounting(panel, paper);
        }
        else
        {
            AddWaiting(panel, paper, ui);
        }

        panel.SetActive(false);
        return panel;
    }

    private static void AddCounting(SceneObject panel, SceneObject paper)
    {
        RewardFullAutoShow offer = new()
        {
            txtCountDown = Ui.Text(paper, "", 96, Palette.Lantern).Outlined(8).Place(Anchor.Center, 0, 20).Object.Add<TimeCountDown>(),
            comesAfter = PanelDimmer.LossSeconds,
            onAutoRun = static () =>
            {
                GameController.THIS?.Revival(false);
                AudioManager2.Instance.StopBGM();
            },
            onSkip = static () => GameController.THIS?.gameOver(),
        };
        panel.Add(offer);

        // It is the only button here, and nobody may give up with an Enter that was meant for a lane.
        AddGiveUp(paper, offer.Skip).AnswersEscape = true;
    }

    private static void AddWaiting(SceneObject panel, SceneObject paper, GameUI ui)
    {
        var offer = panel.Add<ReplayGame>();
        offer.btnFreeRevival = Ui.Button(paper, "menus/button-lantern-rest", "SING ON", offer.FreeRevival).Place(Anchor.Center, 0, 0, 340, 108).Object;
        offer.btnRevival = Ui.Button(paper, "menus/button-teal-rest", Notices.ShowCard + ", SING ON", ui.ShowAdsRewardToRevival).Place(Anchor.Center, 0, 0, 380, 108).Object;
        Ui.Text(offer.btnRevival, Notices.WatchCard + " to sing on.", 21, Palette.SoftInk).Place(Anchor.Bottom, 0, -34).IsTouchable = false;
        AddGiveUp(paper, offer.Skip);
        panel.Add<MenuKeys>();
    }

    private static Button AddGiveUp(SceneObject paper, Action clicked) =>
        Ui.Button(paper, "menus/button-paper-rest", "GIVE UP", clicked).Place(Anchor.Bottom, 0, 64, 220, 80);
}
