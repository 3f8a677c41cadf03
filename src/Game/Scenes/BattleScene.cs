namespace Bopster;

/// <summary>The scene in which two people sing one song against each other.</summary>
internal static class BattleScene
{
    /// <summary>Where notes leave, in the picture that the lines were drawn for: far enough behind their line that a missed one counts before.</summary>
    private const float ExitY = 8;

    /// <summary>Where the keys touch: anywhere on each player's half.</summary>
    private const float LettersY = -3;
    private const float ArrowsY = 3;

    private const int EdgeOrder = 81;

    public static void Build(Scene scene)
    {
        var play = GameScene.Build<TwoBopsterGameController, MusicController, TwoBopsterHealthBar, GameUI>(scene, hasLanes: true, AddUpperHalf, BattleBars.Build);
        play.gameUI.listStartGame.AddRange(play.gameUI.Get<BattleBars>()!.Around);
        play.Object.Add<LaneKeyCaps>();
        play.Object.Add<LaneKeyCaps>(caps => (caps.isUpper, caps.height) = (true, 0.86f));
        play.makeResult = () => BattleResultPanel.Build(scene, play);
        InputState.Shared.TouchKeys = GameScene.KeysAt(LettersY, ArrowsY);
    }

    private static void AddUpperHalf(TwoBopsterGameController play)
    {
        const float Size = TwoBopsterGameController.PictureSize;
        var world = play.worldGame;
        var floor = LaneParts.AddUpperLanes(play, ExitY);
        world.AddChild("edges").Add<EdgeLight>(e => (e.floor, e.SortingOrder) = (floor, EdgeOrder));
        play.spriteMask = LaneParts.Line(world, "upper half", 0, Size).Object.Add<SpriteMask>(m => m.Size = new(8 * Size, 2 * Size));

        // The lines were drawn for a larger picture than the stage.
        play.background.Transform.LocalScale = new(Size / PlayLayout.DesignCameraSize);
    }
}
