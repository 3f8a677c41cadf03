namespace Bopster;

/// <summary>Builds the two offers to go on with a lost song: one that waits for the player, one that counts down.</summary>
internal static class Revival
{
    public static SceneObject Build(SceneObject display, GameUI ui, bool isAuto)
    {
        var panel = Ui.Holder(display, isAuto ? "revival, counting" : "revival");
        var paper = PlayDisplay.Paper(panel, 480, 540, after: PanelDimmer.LossSeconds);
        Ui.Text(paper.Object, "One more breath?", 42, Palette.Ink).Heavy().Place(Anchor.Top, 0, -64);
        Ui.Text(paper.Object, "Go on where the song got away.", 24, Palette.SoftInk).Place(Anchor.Top, 0, -124);
        var offer = panel.Add<ReplayGame>();
        if (isAuto)
        {
            offer.txtCountDown = Ui.Text(paper.Object, "3", 96, Palette.Lantern).Outlined(8).Place(Anchor.Center, 0, 20).Object.Add<TimeCountDown>();
        }
        else
        {
            offer.btnFreeRevival = Ui.Button(paper.Object, "menus/button-lantern-rest", "SING ON", offer.FreeRevival).Place(Anchor.Center, 0, 0, 340, 108).Object;
            offer.btnRevival = Ui.Button(paper.Object, "menus/button-teal-rest", Notices.ShowCard + ", SING ON", ui.ShowAdsRewardToRevival).Place(Anchor.Center, 0, 0, 380, 108).Object;
            Ui.Text(offer.btnRevival, "Only a card seen to its end counts.", 21, Palette.SoftInk).Place(Anchor.Bottom, 0, -34).IsTouchable = false;
        }

        var giveUp = Ui.Button(paper.Object, "menus/button-paper-rest", "GIVE UP", offer.Skip).Place(Anchor.Bottom, 0, 64, 220, 80);
        if (isAuto)
        {
            // It is the only button here, and nobody may give up with an Enter that was meant for a lane.
            giveUp.AnswersEscape = true;
        }
        else
        {
            panel.Add<MenuKeys>();
        }

        panel.SetActive(false);
        return panel;
    }
}
