namespace Bopster;

/// <summary>The scene in which a level of the road is sung: a play with the level's conditions on a slate.</summary>
internal static class ChallengeGameScene
{
    /// <summary>Over the display and below the panels; when a condition was broken, over everything.</summary>
    private const int SlateOrder = 210;
    private const int VeilOrder = 230;

    public static void Build(Scene scene)
    {
        scene.Add("judge").Add<ChallengeEventHandler>();
        GameScene.Build<ChallengeGameController>(scene, play =>
        {
            var (place, slate) = BuildSlate(scene);
            play.gameUI.listStartGame.Add(place);
            var veil = Ui.Canvas(scene, "veil", VeilOrder);
            play.veil = veil.Object.Add<ChallengeVeil>(v =>
            {
                (v.dusk, v.slateOrder) = (Ui.Fill(veil, Palette.Night with { A = 0 }, "dusk"), VeilOrder + 1);
                (v.slateCanvas, v.slate) = (place.GetInParent<Canvas>(hidden: true)!, slate.Transform);
                (v.mark, v.lineHeight) = (ChallengeSlate.AddMark(slate), ChallengeSlate.LineHeight);
            });
            veil.Object.SetActive(false);
        });
    }

    private static (SceneObject Place, SceneObject Slate) BuildSlate(Scene scene)
    {
        const float Width = 290;
        var canvas = Ui.Canvas(scene, "conditions", SlateOrder);
        var place = PlayDisplay.Group(canvas, "place", new(Anchor.TopLeft, new(262, -104)), new(Anchor.TopLeft, new(756, -190), 1.45f));
        var words = ChallengeSlate.Build(place, Width, BaseChallenge.PlayingChallengeAchievement?.GetCheckerFilters().Count() ?? 0);
        words.Object.Add<ChallengeGameLiveUpdate>(live => live.txtChallengeGameInformation = words);
        var slate = words.Object.Parent!;
        ChallengeSlate.Hang(slate);
        return (place, slate);
    }
}
