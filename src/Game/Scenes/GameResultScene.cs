namespace Bopster;

/// <summary>The scene after a song: the stage at rest, the singers as they left it, and a panel that tells how it went.</summary>
internal static class GameResultScene
{
    private const int RaysOrder = 5;
    private const int ConfettiOrder = 7;
    private const int ShadeOrder = 6;
    private const int PanelOrder = 100;

    /// <summary>In a wide window the panels stand at the right.</summary>
    private const float WideStageX = -3.4f;

    public static void Build(Scene scene) => Build<GameResultSceneController>(scene);

    /// <summary>The same scene for a mode with a controller of its own.</summary>
    /// <param name="isVictory">Whether the singers have something to cheer about, where more than the song decides it.</param>
    public static T Build<T>(Scene scene, bool? isVictory = null)
        where T : GameResultSceneController, new()
    {
        bool isWon = isVictory ?? DataTransaction.Instance.gameResult == GameResultType.WIN;
        scene.Add("state").Add<GameStatic>(s => s.currentScreen = GameScreen.MAIN_MENU_SCREEN);
        scene.Add("camera").Add<Camera>(c => c.Size = PlayLayout.CameraSize);
        var loser = BuildStage(scene, isWon);
        var canvas = Ui.Canvas(scene, "result", PanelOrder).Object;
        var controller = scene.Add("controller").Add<T>(c =>
        {
            c.delayLoadingTime = MenuParts.LoadingSeconds;
            c.gGameResult = ResultPanels.BuildResult(canvas);
            c.gGameOver = ResultPanels.BuildGameOver(canvas, c, loser);
            c.gWeekClear = ResultPanels.BuildWeekClear(canvas, c);
        });
        Notices.Add(scene);
        BadgeNotice.Add(scene, isAfterLoss: !isWon);
        return controller;
    }

    // The last stage once more, with light and confetti for a song that was won.
    private static Character? BuildStage(Scene scene, bool isWon)
    {
        var root = scene.Add("stage");
        float fit = PlayLayout.CameraSize / PlayLayout.DesignCameraSize;
        root.Add<WindowPose>(pose => (pose.UprightScale, pose.WideScale, pose.WidePosition) = (fit, fit, new(WideStageX, 0)));
        if (DataTransaction.Instance.stage is not { } template)
        {
            return null;
        }

        var stage = template.Create(root);
        stage.Add<BPMTick>(beat =>
        {
            beat.bpm = 100;
            beat.listTick = [stage];
        });
        var loser = stage.Get<MapData>() is { } map ? ShowSingers(root, map, isWon) : null;

        // It frames the picture of a play; behind the panel only ends of it would show.
        stage.Find("view")?.Children.Select(static part => part.Find("front")).FirstOrDefault(static front => front is not null)?.SetActive(false);
        if (isWon)
        {
            Celebrate(root);
        }

        AddShade(root);
        return loser;
    }

    /// <summary>Light and confetti behind the singers of a stage.</summary>
    /// <param name="above">What they lie above, in the common order.</param>
    public static void Celebrate(SceneObject root, int above = 0)
    {
        var rays = root.AddChild("rays").AddSprite("result/rays", above + RaysOrder);
        rays.Transform.LocalY = 1.6f;
        rays.Object.Add<RotationLoop>(r => r.timePerLoop = 60);
        BuildConfetti(root, above + ConfettiOrder);
    }

    /// <summary>The stage grows dark towards its lower edge, where the words are.</summary>
    public static void AddShade(SceneObject root) =>
        root.AddChild("shade").AddSprite("result/shade", ShadeOrder).Size = new(40, 2 * PlayLayout.DesignCameraSize);

    // After a song that was won the singers stand in a row, the player's own in front. After a lost one only the player's own is
    // there, out of breath, and is the answer; for Pip the panel has a picture.
    private static Character? ShowSingers(SceneObject root, MapData map, bool isWon)
    {
        var (stage, play) = (map.Object, DataTransaction.Instance);
        var player = WhoSang(map, map.myPlayer, play.player);
        ShowSinger(stage, WhoSang(map, map.opPlayer, play.opponent), new(-1.7f, 0.55f), 0.72f, isWon);
        ShowSinger(stage, WhoSang(map, map.girlFriendPlayer, play.companion), new(1.75f, 0.62f), 0.78f, isWon && play.companion is not null);
        stage.Find("view/singers/seat")?.SetActive(false);
        if (!isWon && player is not null && player.Object.Name != SingerIds.DefaultPlayer)
        {
            ShowLoser(root, player);
            return player;
        }

        ShowSinger(stage, player, new(0.1f, 0.2f), 1.12f, isWon);
        player?.animator?.Play(SingerMoves.Cheer);
        return null;
    }

    // The player may have chosen somebody else for a place on the stage, or the song may have changed singers.
    private static Character? WhoSang(MapData map, Character? planned, Template? sang)
    {
        if (planned is null || sang is null || planned.Object.Name == sang.Name)
        {
            return planned;
        }

        var singer = sang.Create<Character>(map.Object);
        map.SwapCharacter(singer, planned, forSelection: true);
        planned.Object.SetActive(false);
        return singer;
    }

    private static void ShowSinger(SceneObject stage, Character? singer, Vector2 place, float scale, bool isShown)
    {
        if (singer is null)
        {
            return;
        }

        singer.Object.SetActive(isShown);
        singer.Transform.LocalPosition = new(place, 0);
        singer.Transform.LocalScale = new(MathF.Sign(singer.Transform.LocalScale.X) * scale, scale, 1);
        stage.Get<BPMTick>()!.listTick.Add(singer.Object);
    }

    // The panel gives it a place. It hears no beat, which would put it on its feet again.
    private static void ShowLoser(SceneObject root, Character singer)
    {
        singer.Object.SetParent(root.AddChild("loser"), keepWorld: false);
        singer.Transform.LocalPosition = Vector3.Zero;
        singer.Transform.LocalScale = new(MathF.Sign(singer.Transform.LocalScale.X), 1, 1);
        singer.Object.SetActive(true);
        singer.animator?.Play(SingerMoves.Beaten);
    }

    private static void BuildConfetti(SceneObject root, int order) => root.AddChild("confetti").Add<ParticleSystem>(p =>
    {
        p.Sprites = [.. Enumerable.Range(0, 4).Select(i => Resources.Sprite($"hud/confetti-{i}")!)];
        p.SortingOrder = order;
        p.Transform.LocalY = 5;
        p.Area = new(14, 0.5f);
        p.Rate = 9;
        p.Life = (5, 7);
        p.Speed = (0.6f, 1.4f);
        p.Direction = (250, 290);
        p.Size = (0.25f, 0.42f);
        p.Angle = (0, 360);
        p.Spin = (-90, 90);
        p.EndColor = Color.White;
        p.StartsFull = true;
    });
}
