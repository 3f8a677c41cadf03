namespace Bopster.Game.Tests.Stage;

public class StageShowTests
{
    [Fact]
    public void AStageFileCanShowAFilmAndTakeItsSongThroughOtherStages()
    {
        const string Song = "slow-freight";
        using GameRun run = new();
        run.Data.WriteText(
            $"maps/{Song}.json",
            """
            {
              "scenery": "docks", "opponent": "brine", "film": "videos/first-light", "start": [{ "film": "videos/first-light" }],
              "medley": [{ "at": 2, "stage": "rain-check" }, { "at": 4, "stage": "hold-the-evening" }]
            }
            """);
        run.World.Resources.Register("maps/" + Song, StageAssets.ReadStage(run.Data, Song)!);
        LevelController.ins!.StartGame(GameMode.FreePlay, Song, false);
        run.World.Scenes.Load(SceneController.SCENE_GAME);
        run.Seconds(2);
        Assert.True(run.Game.currentVideoPlayer!.videoPlayer!.IsPlaying);

        UntilSong(1);
        Assert.Equal("first brine", Shown());
        Assert.True(run.Game.mapData.videoPlayer!.IsPlaying);
        UntilSong(3);
        Assert.Equal("rain-check saffron", Shown());
        UntilSong(5);
        Assert.Equal("hold-the-evening juno", Shown());

        // Who is revived goes back to where the notes are that come once more, and who sings again to where the song began.
        run.Game.healthBar.Decrease(1000);
        run.Until(() => run.Game.gameUI.gReplayScreen!.IsActive);
        run.Game.Revival(isHalf: false);
        Assert.Equal("rain-check saffron", Shown());
        UntilSong(5);
        Assert.Equal("hold-the-evening juno", Shown());
        run.Game.PauseGame();
        run.Game.SingAgain();
        Assert.Equal("first brine", Shown());
        UntilSong(3);
        Assert.Equal("rain-check saffron", Shown());
        Assert.Empty(run.Errors);

        void UntilSong(float time) => run.Until(() => run.SongTime > time);

        string Shown() => $"{run.Game.mapData.allModLoader!.GetCurrentMap().map!.Name} {run.Game.mapData.opPlayer!.Object.Name}";
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoSingsAsTheRivalOfTheSongHasPipAgainstThem(bool isSwapped)
    {
        const string Song = "hold-the-evening";
        using GameRun run = new();
        Prefs.SetText("InUseCharacter", "juno");
        var level = LevelController.ins!;
        level.songData.listSong.Find(static s => s.id == Song)!.UnlockSwapCharacter();
        level.isSwapCharacter = isSwapped;
        level.StartGame(GameMode.FreePlay, Song, false);
        run.World.Scenes.Load(SceneController.SCENE_GAME);
        run.Until(static () => GameController.THIS is { isGameReady: true });
        Assert.Equal(("juno", "pip"), (run.Game.mapData.myPlayer!.Object.Name, run.Game.mapData.opPlayer!.Object.Name));
    }

    /// <summary>Whoever the player has chosen, on whichever side, is there at every place, and the result shows who sang at the last.</summary>
    [Theory]
    [InlineData(false, "first saffron nell, on-the-ferry saffron nell, at-the-docks saffron brine")]
    [InlineData(true, "first nell saffron, on-the-ferry nell saffron, at-the-docks brine saffron")]
    public void AChosenSingerComesAlongFromPlaceToPlace(bool isSwapped, string expected)
    {
        using GameRun run = new();
        Prefs.SetText("InUseCharacter", "saffron");
        var level = LevelController.ins!;
        level.GetSong("round-the-bay")!.UnlockSwapCharacter();
        level.isSwapCharacter = isSwapped;
        level.StartGame(GameMode.FreePlay, "round-the-bay", false);
        run.World.Scenes.Load(SceneController.SCENE_GAME);
        run.Until(static () => GameController.THIS is { gameState: GameState.PLAYING });
        List<string> seen = [];
        foreach (float time in (float[])[1, 22, 28])
        {
            run.Game.SkipTime(time - run.SongTime);
            run.Seconds(1.5);
            var stage = run.Game.mapData;
            seen.Add($"{stage.allModLoader!.GetCurrentMap().map!.Name} {stage.myPlayer!.Object.Name} {stage.opPlayer!.Object.Name}");
            Assert.True(stage.myPlayer.Object.IsActive && stage.opPlayer.Object.IsActive);
        }

        Assert.Equal(expected, string.Join(", ", seen));
        run.Game.SaveResultData(GameResultType.WIN);
        Assert.Equal("at-the-docks", DataTransaction.Instance.stage!.Name);
        Assert.Empty(run.Errors);
    }

    [Fact]
    public void AStageFileCanBringMusicNotesOfItsOwnAndAPictureAfterALoss()
    {
        const string Song = "ninety-nine-stairs";
        using GameRun run = new();
        run.Data.WriteText(
            $"maps/{Song}.json",
            """
            {
              "scenery": "observatory", "opponent": "orrin", "start": [{ "title": ["Up"] }], "startMusic": "Audio/home", "lose": [{ "title": ["Down"] }],
              "endMusic": "Audio/hub", "noteLooks": { "spark": "matches" }, "afterLoss": { "film": "videos/lights-out", "words": "Dark" }
            }
            """);
        run.World.Resources.Register("maps/" + Song, StageAssets.ReadStage(run.Data, Song)!);
        LevelController.ins!.StartGame(GameMode.FreePlay, Song, false);
        run.World.Scenes.Load(SceneController.SCENE_GAME);
        run.Seconds(2);
        Assert.Equal("home", Heard());
        run.Until(() => run.SongTime > 1);
        Assert.Null(Heard());
        var match = run.Game.GetSpecialPool("spark").freeObjects[0].Get<BoxBase>()!;
        Assert.Same(Resources.Sprite("notes/matches/note-2"), match.iconSpriteList[2]);

        run.Game.healthBar.Decrease(1000);
        run.Until(() => Heard() == "hub");
        run.Until(() => run.Game.gameUI.gReplayScreen!.IsActive);
        run.Game.gameUI.gReplayScreen!.Get<ReplayGame>()!.Skip();
        run.Until(() => run.World.Scenes.Active.Name == SceneController.SCENE_GAME_RESULT);
        run.Frames(3);
        var picture = DataTransaction.Instance.animCustomGameOver!;
        Assert.Equal((true, "waits"), (picture.IsActiveAndEnabled, picture.State!.Name));
        run.World.Scenes.Find<GameOverController>()!.OnBtnReplayClick();
        run.Frames(2);
        Assert.Equal("sings", picture.State.Name);
        Assert.Empty(run.Errors);

        static string? Heard() => AudioManager2.Instance.audioSourceBGM is { IsPlaying: true } music ? music.Clip!.Name : null;
    }

    [Fact]
    public void AChosenRivalAndAChosenStageHoldForOneSongHoweverOftenItIsSung()
    {
        using GameRun run = new();
        run.Frame();
        (string, string) chosen = ("juno", "docks"), own = ("saffron", "night-market");
        Prefs.SetText("OP-InUseCharacter", "juno");
        Prefs.SetText("MAP-InUseCharacter", "slow-freight");
        LevelController.ins!.StartGame(GameMode.FreePlay, "rain-check", false);
        run.World.Scenes.Load(SceneController.SCENE_GAME);
        Assert.Equal(chosen, Sing());
        Result().OnBtnReplayClick();
        Assert.Equal(chosen, Sing());
        Result().OnBtnReplayClick();
        Assert.Equal(chosen, Sing());
        Result().OnBtnHomeClick();
        run.Until(() => run.World.Scenes.Active.Name == SceneController.SCENE_LEVEL_SELECT);
        LevelController.ins.StartGame(GameMode.FreePlay, "rain-check", false);
        run.World.Scenes.Load(SceneController.SCENE_GAME);
        Assert.Equal(own, Sing());

        (string, string) Sing()
        {
            run.Until(static () => GameController.THIS is { gameState: GameState.PLAYING });
            var stage = run.Game.mapData;
            string looks = stage.Object.Find("view")!.Children.First(static c => c.Name is "docks" or "night-market").Name;
            run.Game.EndSong();
            return (stage.opPlayer!.Object.Name, looks);
        }

        GameResultSceneController Result()
        {
            run.Until(() => run.World.Scenes.Active.Name == SceneController.SCENE_GAME_RESULT);
            run.Frames(3);
            return GameResultSceneController.ins!;
        }
    }

    [Fact]
    public void AChosenSingerComesBackWhenTheSongCallsTheOneWhosePlaceItHas()
    {
        using GameRun run = new();
        Prefs.SetText("OP-InUseCharacter", "juno");
        LevelController.ins!.StartGame(GameMode.FreePlay, "ninety-nine-stairs", false);
        run.World.Scenes.Load(SceneController.SCENE_GAME);
        run.Until(static () => GameController.THIS is { gameState: GameState.PLAYING });
        Assert.Equal("juno", run.Game.mapData.opPlayer!.Object.Name);
        Assert.Equal(["juno", "brine", "juno"], ((string[])["", "brine", "orrin"]).Select(Call));

        string Call(string name)
        {
            run.Game.HandleEvent(new(0, "", "Change Character", "dad", name, true, Zorv.ChartEventType.DATA_MUSIC_TRIGGER));
            return run.Game.mapData.opPlayer!.Object.Name;
        }
    }
}
