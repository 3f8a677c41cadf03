namespace Bopster;

/// <summary>Builds the panel of a play that stands still.</summary>
internal static class PausePanel
{
    private const float SkipHeight = 96;

    public static SceneObject Build(SceneObject display, GameUI ui)
    {
        var panel = Ui.Holder(display, "pause panel");
        float up = GameUI.IsLesson ? SkipHeight / 2 : 0;
        var paper = PlayDisplay.Paper(panel, 440, 470 + (2 * up));
        var title = Ui.Text(paper.Object, "Take a breath", 42, Palette.Ink).Heavy().Place(Anchor.Top, 0, -86);
        if (LevelController.ins!.GetEarlierStart() is { } first)
        {
            title.Place(Anchor.Top, 0, -64);

            // Leaving loses the songs of this night that are already sung, and "again" means this song alone.
            Ui.Text(paper.Object, $"Leave, and the night starts again\nwith {first.songName}.", 21, Palette.SoftInk).Place(Anchor.Top, 0, -110, 380, 56);
            Ui.Text(paper.Object, "This song", 21, Palette.SoftInk).Place(Anchor.Center, -110, -174);
        }

        Ui.Button(paper.Object, "menus/button-lantern-rest", "SING ON", () => ui.OnPauseScreenPlayButtonClick(panel))
            .Place(Anchor.Center, 0, 6 + up, 320, 104).AnswersEscape = true;

        // The same round button as on the result.
        MenuParts.Round(paper.Object, "menus/again", "again", () => ui.OnPauseScreenReplayButtonClick(panel)).Place(Anchor.Center, -110, -116 + up);
        Ui.Button(paper.Object, "menus/button-paper-rest", "LEAVE", ui.OnPauseScreenExitButtonClick).Place(Anchor.Center, 56, -116 + up, 208, 90);
        if (GameUI.IsLesson)
        {
            // The same button stands beside the lesson, where the keys sing.
            Ui.Button(paper.Object, "menus/button-paper-rest", "SKIP SONG", static () => GameController.THIS?.NextLevel(), "SkipLesson")
                .Place(Anchor.Center, 0, -116 + up - SkipHeight, 320, 90);
        }

        panel.Add<MenuKeys>();
        panel.SetActive(false);
        return panel;
    }
}
