using Bopster.Game.Tests.Play;

namespace Bopster.Game.Tests.Menus;

/// <summary>The ways from the title screen into a song and back.</summary>
public sealed class RoadTests
{
    [Fact]
    public void AClosedStoryLeavesNoTraceInFreePlayAndAScoreComesBackToItsRow()
    {
        using GameRun run = new(SceneController.SCENE_HOME);
        PlayerStats.SetNumberTimePlayGame(1);
        Prefs.SetInt("current-week-unlock", 1);
        run.Click("Enter");
        run.Click("story-note-up");
        Assert.Equal("note-up", LevelController.ins!.eventId);
        run.Click("CloseStory");
        run.Click("FreePlay");
        PlayFirstRow(run);
        Assert.Equal((GameMode.FreePlay, Song.TutorialId, ""), (LevelController.ins.gameMode, LevelController.ins.GetCurrentSong().id, LevelController.ins.eventId));

        run.Click("pause");
        run.Click("LEAVE");
        run.Until(() => run.Scene() == SceneController.SCENE_LEVEL_SELECT);
        PlayFirstRow(run);
        Sing(run);
        run.Click("home");
        run.Until(() => run.Scene() == SceneController.SCENE_LEVEL_SELECT);
        run.Frames(3);
        var row = FirstRow(run).Get<SongUI>()!;
        Assert.Equal(Song.TutorialId, row.songID);
        Assert.StartsWith("Highscore: ", row.unlockGroup!.Find("Highscore")!.Get<Text>()!.Content);
        Assert.True(row.unlockGroup.Find("Highscore")!.IsActive);
        Assert.Empty(run.Errors);
    }

    [Fact]
    public void TheVeryFirstLaunchLeadsStraightIntoTheFirstLesson()
    {
        using GameRun run = new(SceneController.SCENE_HOME);
        run.Click("Enter");
        run.Until(() => run.Scene() == SceneController.SCENE_GAME);
        Assert.Equal((GameMode.StoryMode, Song.TutorialId), (LevelController.ins!.gameMode, LevelController.ins.GetCurrentSong().id));
        Assert.Equal(1, PlayerStats.GetNumberTimePlayGame());
        Assert.Empty(run.Errors);
    }

    /// <summary>The end of the loading overlay hides the one that a press calls for right then.</summary>
    [Fact]
    public void ALessonThatIsSkippedAtOnceIsSkippedOnce()
    {
        using GameRun run = new(SceneController.SCENE_HOME);
        run.Click("Enter");
        run.Until(() => run.Scene() == SceneController.SCENE_GAME && run.InReach().Count > 0, "The lesson");
        var lesson = GameController.THIS!;
        for (int finger = 0; finger < 2; finger++)
        {
            lesson.NextLevel();
        }

        run.Seconds(0.1);
        while (lesson.IsAlive())
        {
            Assert.Empty(run.InReach());
            run.Seconds(0.1);
        }

        run.Seconds(2);
        Assert.Equal(("hold-the-evening", 0, 0), (LevelController.ins!.GetCurrentSong().id, LevelController.ins.currentWeek, LevelController.GetCurrentWeekUnlock()));
    }

    [Fact]
    public void TheMenuTunePlaysUntilASongStarts()
    {
        using GameRun run = new();
        run.Open(SceneController.SCENE_MODE_SELECT);
        AssertPlays(true);
        run.Click("Story");
        run.Click("CloseStory");
        AssertPlays(true);
        run.Click("FreePlay");
        run.Until(() => run.Scene() == SceneController.SCENE_LEVEL_SELECT);
        AssertPlays(true);
        run.Click("Play", FirstRow(run));
        AssertPlays(false);

        void AssertPlays(bool expected)
        {
            run.Seconds(0.8);
            Assert.Equal(expected, AudioManager2.Instance.audioSourceBGM.IsPlaying);
        }
    }

    [Fact]
    public void AnIntroThatNeverReportsDoesNotLockTheTitleScreen()
    {
        using GameRun run = new();
        run.World.Scenes.Register(SceneController.SCENE_HOME, scene =>
        {
            HomeScene.Build(scene);

            // Nothing loads on an object that sleeps.
            SceneObject screen = new("film");
            screen.Add<SpriteRenderer>();
            screen.Add<AudioSource>();
            screen.Add<VideoPlayer>();
            var player = screen.Add<YoutubeVideoPlayer>();
            screen.SetActive(false);
            scene.Add(screen);
            scene.Add("intro").Add<GameIntroController>(intro =>
            {
                intro.youtubeVideoPlayer = player;
                intro.gameIntroContainer = screen;
                intro.objectsDisableWhenPlay = [scene.Roots.First(r => r.Name == "Home")];
                intro.gameIntroDataConfig = new() { listGameIntroData = [new("videos/none", 0, 0)] };
            });
        });
        PlayerStats.SetNumberTimePlayGame(1);
        run.World.Scenes.Load(SceneController.SCENE_HOME);
        run.Until(() => run.Scene() == SceneController.SCENE_HOME && SceneLoading.Instance.bg is { IsActive: true });
        run.Click("Enter");
        run.Until(() => run.Scene() == SceneController.SCENE_MODE_SELECT);
        Assert.False(StorageRegistry.Instance.GetGameIntroStore().IsPlayed(new("videos/none", 0, 0)));
    }

    [Fact]
    public void TheFilmBeforeTheTitleIsSeenOnceAndCanBeSkipped()
    {
        MemoryPreferences preferences = new();
        using (GameRun first = new(SceneController.SCENE_HOME, preferences))
        {
            PlayerStats.SetNumberTimePlayGame(1);
            first.Until(() => GameIntroController.ins is { isPlaying: true });
            first.Seconds(1);
            Assert.False(AudioManager2.Instance.audioSourceBGM.IsPlaying);
            first.Click("Skip");
            first.Seconds(0.5);
            Assert.True(AudioManager2.Instance.audioSourceBGM.IsPlaying);
            Assert.DoesNotContain(first.World.Scenes.FindAll<VideoPlayer>(), static film => film.IsPlaying);
            first.Click("Enter");
            first.Until(() => first.Scene() == SceneController.SCENE_MODE_SELECT);
            Assert.Empty(first.Errors);
        }

        using GameRun second = new(SceneController.SCENE_HOME, preferences);
        second.Click("Enter");
        Assert.True(second.Clock.Seconds < 5);
    }

    [Theory]
    [InlineData("Looks")]
    [InlineData("Story")]
    public void WhatLiesOverTheHubLetsNoPressThrough(string panel)
    {
        using GameRun run = new();
        run.Open(SceneController.SCENE_MODE_SELECT);
        run.Seconds(1);
        Assert.Contains(run.InReach(), static b => b.Object.Name == "FreePlay");
        run.Click(panel);
        run.Seconds(1);
        Assert.DoesNotContain(run.InReach(), static b => b.Object.GetInParent<Canvas>()!.Object.Name == "Hub");
    }

    private static SceneObject FirstRow(GameRun run) => run.World.Scenes.Find<ListSongController>()!.scroller!.CellOf(0)!;

    private static void PlayFirstRow(GameRun run)
    {
        run.Until(() => run.World.Scenes.Find<ListSongController>() is { scroller: { } list } && list.CellOf(0) is not null);
        run.Click("Play", FirstRow(run));
        run.Until(() => GameController.THIS is { gameState: GameState.PLAYING });
    }

    private static void Sing(GameRun run)
    {
        run.Player = new Robot(run).Play;
        run.Until(() => run.Scene() == SceneController.SCENE_GAME_RESULT, within: 150);
        run.Player = null;
    }
}
