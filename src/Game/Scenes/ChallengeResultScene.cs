namespace Bopster;

/// <summary>The scene after a level of the road: the stage as always, how the conditions came out, and the road itself to go on from.</summary>
internal static class ChallengeResultScene
{
    private const int RoadOrder = 120;
    private const int SheetOrder = 130;
    private const string SingAgain = "SING AGAIN";

    public static void Build(Scene scene)
    {
        var controller = GameResultScene.Build<ChallengeGameResultController>(scene, ChallengeGameResult.IsLevelWon);
        var road = ChallengeRoad.Add(Ui.Canvas(scene, "road", RoadOrder), Ui.Canvas(scene, "sheet", SheetOrder));
        road.Object.SetActive(false);
        var canvas = controller.gGameOver!.Parent!;
        controller.challengeGameResult = BuildResult(canvas, road);
        controller.challengeBrokenGameResult = BuildBroken(canvas, controller, road);
        if (DataTransaction.Instance.gameResult != GameResultType.LOSE && !ChallengeGameResult.IsLevelWon)
        {
            SeatLoser(controller);
        }

        var row = controller.gGameOver.Find("buttons")!;
        row.Find("home")!.Place(Anchor.Center, 60, -58);
        RoadButton(row, road).Place(Anchor.Center, -60, -58);
    }

    // The singer who sits on the panel of a lost song is moved to the panel of this level, a little higher.
    private static void SeatLoser(ChallengeGameResultController controller)
    {
        var loser = controller.gGameOver!.Find("pip")!;
        Component panel = DataTransaction.Instance.gameResult == GameResultType.WIN ? controller.challengeGameResult : controller.challengeBrokenGameResult;
        loser.SetParent(panel, keepWorld: false);
        loser.SiblingIndex = 0;
        loser.Get<WindowRect>()!.Upright = new(Anchor.Center, new(0, 170), 0.95f);
    }

    private static ChallengeGameResult BuildResult(SceneObject canvas, ChallengeController road)
    {
        var panel = Ui.Holder(canvas, "level result");
        ResultPanels.Headline(panel, ChallengeGameResult.IsLevelWon ? "result/words-you-shine" : "result/words-once-more");
        var result = new ChallengeGameResult { challengeController = road };
        (result.txtGameResult, result.txtConditions, var offer) = BuildCard(panel, result.OnClickBtnUnlockAndNext);
        result.btnUnlockAndNext = offer.Object;
        var row = ResultPanels.Row(panel);
        result.btnReplay = MainButton(row, SingAgain, result.OnClickBtnReplay).Object;
        result.btnNext = ResultPanels.Onward(MainButton(row, "NEXT", result.OnClickBtnNext)).Object;
        result.btnHome = MenuParts.Round(row, "menus/home", "home", result.OnClickBtnHome).Place(Anchor.Center, 238, 0).Object;
        RoadButton(row, road).Place(Anchor.Center, -238, 0);
        panel.Add(result);
        panel.SetActive(false);
        return result;
    }

    private static ChallengeBrokenGameResult BuildBroken(SceneObject canvas, GameResultSceneController scene, ChallengeController road)
    {
        var panel = Ui.Holder(canvas, "level broken");
        ResultPanels.Headline(panel, "result/words-once-more");
        var result = new ChallengeBrokenGameResult { challengeController = road };
        (var label, result.txtContent, result.btnUnlockWithAds) = BuildCard(panel, result.OnUnlockByAdsButtonClicked);
        label.Content = $"<color={TextColors.Red}>BROKEN</color>";
        var row = ResultPanels.Row(panel);
        MainButton(row, SingAgain, result.OnClickBtnReplay);
        MenuParts.Round(row, "menus/home", "home", scene.OnBtnHomeClick).Place(Anchor.Center, 238, 0);
        RoadButton(row, road).Place(Anchor.Center, -238, 0);
        panel.Add(result);
        panel.SetActive(false);
        return result;
    }

    // The level and how it ended, a slate for its conditions, and a card that opens the way behind it all the same.
    private static (Text Label, Text Conditions, Button Offer) BuildCard(SceneObject panel, Action offered)
    {
        const float Width = 560, Title = 88, Slate = 1.25f, Offer = 104, Margin = 30, Bottom = 185;
        var level = BaseChallenge.PlayingChallengeAchievement;
        int lines = level?.GetCheckerFilters().Count() ?? 0;
        bool isOffered = level is not null && ChallengeCard.IsOffered(BaseChallenge.PlayingChallenge!, level);
        float height = Title + (ChallengeSlate.HeightOf(lines) * Slate) + (isOffered ? Offer : 0) + Margin;
        var place = PlayDisplay.Group(panel, "card", new(Anchor.Bottom, new(0, Bottom)), new(Anchor.Right, new(-420, -130), 1.3f));
        var card = Ui.Image(place, "menus/panel", "paper");
        card.Rect.Place(Anchor.Center, Vector2.Zero, new(Width, height), Anchor.Bottom);
        var label = Ui.Text(card, "", 70, Palette.Paper, "result").Outlined(6).Heavy().Place(Anchor.Top, 0, 34, Width, 76);
        Ui.Text(card, level?.Title ?? "", 36, Palette.Ink, "title").Heavy().Place(Anchor.Top, 0, -44, Width - 80, 40).ShrinksToFit = true;
        var nail = Ui.Holder(card, "nail").Place(Anchor.Top, 0, -Title, 0, 0);
        nail.Transform.LocalScale = new(Slate, Slate, 1);
        var conditions = ChallengeSlate.Build(nail, 380, lines);
        var offer = ResultPanels.Press(card, "menus/button-teal-rest", Notices.ShowCard + ", SKIP LEVEL", offered).Place(Anchor.Bottom, 0, 26, 420, 88);
        Ui.Image(offer, "menus/watch").Place(Anchor.Left, 10, 6, 54, 54).IsTouchable = false;
        offer.Object.GetInChildren<Text>(hidden: true)!.Stretch(66, 8, 20, 4).ShrinksToFit = true;
        return (label, conditions, offer);
    }

    // The card above it has the larger button, and is nothing to step into by one Enter.
    private static Button MainButton(SceneObject row, string label, Action clicked)
    {
        var button = ResultPanels.Press(row, "menus/button-lantern-rest", label, clicked).Place(Anchor.Center, 0, 0, 340, 108).Lettered(ResultPanels.LabelSize);
        button.IsFirstForKeys = true;
        return button;
    }

    private static Button RoadButton(SceneObject row, ChallengeController road) => MenuParts.Round(row, "menus/road", "road", road.Show);
}
