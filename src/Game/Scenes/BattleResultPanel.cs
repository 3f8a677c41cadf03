namespace Bopster;

/// <summary>Builds the end of a battle: the card that tells how it went, and the stage behind it on which the winner sings on.</summary>
internal static class BattleResultPanel
{
    private const int PanelOrder = 210;

    public static TwoBopsterGameResult Build(Scene scene, TwoBopsterGameController play)
    {
        var panel = Ui.Holder(Ui.Canvas(scene, "battle result", PanelOrder), "result");
        var words = PlayDisplay.Group(panel, "words", new(Anchor.Top, new(0, -80), 1.04f), new(Anchor.TopLeft + new Vector2(0.248f, 0), new(0, -130), 1.6f));
        MenuParts.Arrive(Ui.Image(words, "battle/words-duel").Place(Anchor.Center).Object, 0, 120);
        var card = PlayDisplay.Group(panel, "card", new(Anchor.Bottom, new(0, 403)), new(Anchor.Right, new(-521, 76), 1.64f));
        Ui.Image(card, "menus/panel").Place(Anchor.Center, 0, 0, 536, 446);
        Ui.Image(card, "result/stitches").Place(Anchor.Center, 0, -12);
        var result = panel.Add<TwoBopsterGameResult>();
        panel.Add<MenuKeys>();

        // The second player's block stands above, as in the play.
        bool isFirstBelow = LevelController.ins!.isSelectPlayer1;
        (result.firstPlayerContainer, result.firstPlayerGameInformation, result.firstPlayerIcon, result.firstPlayerCrown) = Block(card, !isFirstBelow);
        (result.secondPlayerContainer, result.secondPlayerGameInformation, result.secondPlayerIcon, result.secondPlayerCrown) = Block(card, isFirstBelow);
        result.ribbon = Ui.Image(card, "battle/ribbon-draw").Place(Anchor.Center, 0, 226);
        result.ribbon.Transform.LocalScale = new(1.54f, 1.54f, 1);
        result.ribbon.Transform.Angle = 2;
        result.gameResult = Ui.Text(result.ribbon, "", 27, Color.White).Outlined(5).Heavy().Place(Anchor.Center, 0, 3);

        var row = PlayDisplay.Group(panel, "buttons", new(Anchor.Bottom, new(0, 84)), new(Anchor.Right, new(-521, -442), 1.64f));
        MenuParts.Round(row, "menus/back", "home", play.GoToHome).Place(Anchor.Center, -196, 0);
        result.btnReplay = ResultPanels.Press(row, "menus/button-lantern-rest", "SING AGAIN", result.OnClickBtnReplay).Place(Anchor.Center, 48, 0, 340, 100).Lettered(42).Object;
        (result.btnUnlockAndReplay, result.txtNumAdsRemain) = ResultPanels.Locked(row, "SING AGAIN", 48, 340, result.OnClickBtnUnlockAndReplay);
        result.btnUnlockAndReplay.Get<Button>()!.Lettered(36);
        result.buttonContainer = row;
        foreach (var hidden in (SceneObject[])[panel, row, result.ribbon.Object, result.firstPlayerContainer, result.secondPlayerContainer])
        {
            hidden.SetActive(false);
        }

        result.onShow = match => BattleEnding.Show(play, match);
        return result;
    }

    private static (SceneObject Block, ResultTable Told, Image Face, SceneObject Crown) Block(SceneObject card, bool isUpper)
    {
        const float FaceX = -183, FaceSize = 122, LinesX = 70, LinesWidth = 324, LineHeight = 44.5f;
        var block = Ui.Holder(card, isUpper ? "second" : "first").Place(Anchor.Center, 0, isUpper ? 88 : -112, 0, 0);
        MenuParts.Arrive(block, 0, isUpper ? 40 : -40);
        var face = Ui.Image(block, (Sprite?)null, "face").Place(Anchor.Center, FaceX, 8, FaceSize, FaceSize);
        Ui.Image(block, isUpper ? "battle/mark-second" : "battle/mark-first").Place(Anchor.Center, FaceX, -48);
        var crown = Ui.Image(block, "battle/crown").Place(Anchor.Center, FaceX + 8, 66).Object;
        MenuParts.Arrive(crown, 0, 60, delay: 0.25f);
        crown.SetActive(false);
        var told = Ui.Make<ResultTable>(block, "told", t => t.places =
        [
            new(LinesX, LineHeight, LinesWidth, 30, "Health:", IsLine: true),
            new(LinesX, 0, LinesWidth, 30, "Acc:", IsLine: true),
            new(LinesX, -LineHeight, LinesWidth, 30, "Perfect:", IsLine: true),
        ]).Place(Anchor.Center, 0, 0, 0, 0);
        return (block, told, face, crown);
    }
}
