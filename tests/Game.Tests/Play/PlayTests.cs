namespace Bopster.Game.Tests.Play;

public class PlayTests
{
    /// <summary>Beyond this, in seconds, a player hears that notes and music are apart.</summary>
    private const float AudibleGap = 0.002f;

    [Fact]
    public void APerfectPlayerHitsEveryNoteOnItsTimeThroughSpeedChangesAndPauses()
    {
        using PlayRun run = new("2:0 2.5:1 3:2+1 5:0,1,2 6:3o 9:3 10:1+1 12:0 14:2+1.5 18:3", musicSeconds: 20);
        List<(float Due, float At, BoxState State)> hits = [];
        run.Game.onTouchBox += box => hits.Add((box!.isOpponent ? run.SongTime : GameRun.DueTime(box), run.SongTime, box.isOpponent ? BoxState.PERFECT : box.boxState));
        Robot robot = new(run);
        run.Player = robot.Play;
        run.Looks = robot.Look;

        run.Until(() => run.Game.isPlaying());
        run.Frame();
        PauseAndGoOn(run);
        Assert.Equal(0, run.SongTime);
        run.Until(() => run.SongTime > 7);
        run.Game.HandleEvent(ScrollSpeed("2", ""));
        run.Until(() => run.SongTime > 8);
        PauseAndGoOn(run);
        run.Until(() => run.SongTime > 12.5f);
        run.Game.HandleEvent(ScrollSpeed("", "2"));
        run.Until(() => DataTransaction.Instance.matchRecorder is not null);

        Assert.DoesNotContain(run.Errors, e => e.Level == LogLevel.Exception);
        Assert.Equal(12, hits.Count);
        Assert.All(hits, h => Assert.InRange(h.At - h.Due, 0, GameRun.FrameSeconds + 0.001f));
        Assert.All(hits, h => Assert.Equal(BoxState.PERFECT, h.State));
        Assert.InRange(robot.WidestGap, 0, AudibleGap);
        Assert.Equal(125, DataTransaction.Instance.matchRecorder!.Score);
        Assert.Equal(100, DataTransaction.Instance.gameAccuracy);
        Assert.Equal(GameResultType.WIN, DataTransaction.Instance.gameResult);
    }

    [Fact]
    public void ASongThatStartsLateHasItsNotesInTimeWithTheMusic()
    {
        using PlayRun run = new("2:0 11:1 14:2 16:3", musicSeconds: 20, song: s => s.startTime = 12);
        List<float> hits = [];
        run.Game.onTouchBox += _ => hits.Add(run.SongTime);
        Robot robot = new(run);
        run.Player = robot.Play;
        run.Looks = robot.Look;
        run.Until(() => hits.Count == 2);
        Assert.InRange(hits[0], 14.225f, 14.225f + GameRun.FrameSeconds + 0.001f);
        Assert.InRange(robot.WidestGap, 0, AudibleGap);
        Assert.Equal(0, run.Game.missCount);
    }

    [Fact]
    public void AFrameOfHalfASecondCostsNoNoteAndNotesAndMusicAreTogetherAfterIt()
    {
        using PlayRun run = new("3:0 3.4:1 3.6:2+1 4:3 5.9:2+0.6 6:0 7:0", musicSeconds: 20);
        Robot robot = new(run);
        run.Player = robot.Play;
        foreach (float stall in (float[])[3.1f, 4, 5.95f])
        {
            run.Until(() => run.SongTime > stall);
            run.Frame(0.5f);
            run.Frame();
            Assert.InRange(Robot.Gap(run), 0, AudibleGap);
        }

        run.Until(() => run.SongTime > 8);
        Assert.Equal((7, 0), (run.Game.perfectCount, run.Game.missCount));
    }

    [Fact]
    public void WhatFallsDueWhileTheGameStandsStillIsNeitherHitNorMissed()
    {
        using PlayRun run = new("2:0 3:1+2 4.5:0 5:1 5.5:2 6:3 6.5:0 7:1 7.5:2 8:3 8.8:0 9.5:1 10:2", musicSeconds: 20);
        Robot robot = new(run);
        run.Player = robot.Play;
        run.Until(() => run.SongTime > 4);
        run.Player = input =>
        {
            robot.Play(input);
            input.KeyDown(Key.K, secondsAgo: 0);
        };
        run.Frame(4.5f);
        run.Player = input => input.KeyUp(Key.K);
        run.Frame();
        run.Player = robot.Play;
        run.Until(() => run.SongTime > 11);
        Assert.Equal((4, 0), (run.Game.perfectCount, run.Game.missCount));
        Assert.Equal(4, run.Game.hitStreak);
    }

    /// <summary>It borrows the stage of a song whose sides are exchanged. The player begins all the same.</summary>
    [Fact]
    public void MusicOfThePlayersOwnKeepsItsNotesInTimeThroughLongFrames()
    {
        using PlayRun run = new("", musicSeconds: 20, song: borrowed =>
        {
            borrowed.isDataSwap = true;
            LevelController.ins!.customSongData = new()
            {
                Onsets = [.. Enumerable.Range(8, 60).Select(i => new Onset(i / 4f, 0.1f, 40))],
                Beats = [.. Enumerable.Range(0, 40).Select(i => new Beat(i / 2f, 120))],
            };
        });
        Robot robot = new(run);
        run.Player = robot.Play;
        run.Looks = robot.Look;
        run.Until(() => run.SongTime > 3);
        run.Frame(0.5f);
        run.Until(() => run.SongTime > 4);
        run.Frame(2.5f);
        run.Until(() => run.SongTime > 16);
        Assert.InRange(robot.WidestGap, 0, AudibleGap);
        Assert.Equal((7, 0), (run.Game.perfectCount, run.Game.missCount));
    }

    /// <summary>The lanes follow from the loudest and the softest sound so far, and what lies between the beats is sung after a wait.</summary>
    [Fact]
    public void MusicOfThePlayersOwnHasTheSameNotesWhenItIsSungAgain()
    {
        using PlayRun run = new("", musicSeconds: 20, song: static _ => LevelController.ins!.customSongData = new()
        {
            Onsets = [.. Enumerable.Range(6, 45).Select(static i => new Onset((i / 3f) + 0.08f, 0.1f, i * i % 37))],
            Beats = [.. Enumerable.Range(0, 40).Select(static i => new Beat(i / 2f, 120))],
        });
        var first = Lanes();
        run.Game.PauseGame();
        run.Game.SingAgain();
        Assert.Equal(first, Lanes());

        string Lanes()
        {
            SortedDictionary<float, int> lanes = [];
            GameController.notDie = true;
            run.Looks = () => run.Notes.ForEach(note => lanes[note.noteStartTime] = note.lane);
            run.Until(() => run.Game.isPlaying() && run.SongTime is > 0 and < 2);
            lanes.Clear();
            run.Until(() => run.SongTime > 12);
            run.Looks = null;
            return string.Join(' ', lanes);
        }
    }

    /// <summary>At this tempo a beat is 0.4 seconds, now a little more and now a little less. What lies between the beats is soft.</summary>
    [Theory]
    [InlineData(DifficultyMode.easy, 2)]
    [InlineData(DifficultyMode.normal, 1)]
    [InlineData(DifficultyMode.hard, 0.5)]
    public void MusicOfThePlayersOwnIsSungAsEvenlyAsItIsPlayed(DifficultyMode difficulty, double beats)
    {
        const float Beat = 0.4f;
        using PlayRun run = new("", musicSeconds: 20, song: _ => (LevelController.ins!.gameDifficultMode, LevelController.ins.customSongData) = (difficulty, new()
        {
            Onsets = [.. Enumerable.Range(4, 60).Select(static i => new Onset((i * Beat / 2) + (0.01f * MathF.Sin(i)), 0.1f, i % 2 == 0 ? 40 : 25))],
            Beats = [.. Enumerable.Range(0, 40).Select(static i => new Beat(i * Beat, 60 / Beat))],
        }));
        SortedSet<float> starts = [];
        run.Looks = () => starts.UnionWith(run.Notes.Where(static n => !n.isOpponent).Select(static n => n.noteStartTime));
        GameController.notDie = true;
        run.Until(() => run.SongTime > 6);
        Assert.True(starts.Count >= 5);
        Assert.All(starts.Zip(starts.Skip(1)), pair => Assert.Equal(beats * Beat, pair.Second - pair.First, 0.03));
    }

    [Fact]
    public void MusicOfThePlayersOwnBeginsWhereSomethingCanBeHeard()
    {
        using PlayRun run = new("", musicSeconds: 20, song: static _ => LevelController.ins!.customSongData = new()
        {
            Onsets = [new(10.2f, 0.1f, 40)],
            Beats = [.. Enumerable.Range(0, 20).Select(static i => new Beat(10.2f + (i / 2f), 120))],
            Silence = 10,
        });
        Robot robot = new(run);
        run.Player = robot.Play;
        run.Until(() => run.SongTime > 9.6f, within: 6);
        run.Looks = robot.Look;
        run.Until(() => run.Game.perfectCount == 1, within: 1);
        Assert.InRange(robot.WidestGap, 0, AudibleGap);
        run.Game.PauseGame();
        run.Game.SingAgain();
        Assert.InRange(run.SongTime, 9, 10);
    }

    [Fact]
    public void MusicOfThePlayersOwnIsHeardOnAfterItsEnd()
    {
        var own = AudioClip.FromSamples("own", 8000, 1, new short[5 * 8000]);
        using PlayRun run = new("", song: _ => (LevelController.ins!.customSongData, LevelController.ins.customAudioClip) = (new(), own));
        run.Until(() => DataTransaction.Instance.matchRecorder is not null);
        run.Seconds(1);
        Assert.Same(own, AudioManager2.Instance.GetBgmClip());
    }

    [Fact]
    public void AWindowThatChangesItsShapeLeavesTheSongInStep()
    {
        using PlayRun run = new("3:0 5:1+2 8:2 9:3 10:0", musicSeconds: 20);
        Robot robot = new(run);
        run.Player = robot.Play;
        run.Until(() => run.SongTime > 6);
        var held = run.Notes.Single(n => n.canTouchLong);
        (run.Window.Width, run.Window.Height) = (1600, 900);
        run.Frame();
        run.Looks = robot.Look;
        run.Until(() => held.isTouchEnded);
        Assert.InRange(run.SongTime, 7.2f, 7.3f);
        run.Until(() => run.SongTime > 11);
        Assert.InRange(robot.WidestGap, 0, AudibleGap);
        Assert.Equal((5, 0), (run.Game.perfectCount, run.Game.missCount));
    }

    [Fact]
    public void TheStageFillsThePictureOnEveryBeatAndInEveryWindow()
    {
        const float BeatJump = 0.03f;
        using PlayRun run = new("3:0 9:1", musicSeconds: 20);
        run.Until(() => run.SongTime > 4);
        Assert.InRange(ShareOfPicture(), 0.999f, 1 + BeatJump);

        // An event brings the camera nearer and takes a part of that back on the stage.
        run.Game.SetCameraZoom(0.1f, 0);
        run.Game.SetMapZoom(-0.09f, 0);
        (run.Window.Width, run.Window.Height) = (1600, 900);
        run.Until(() => run.SongTime > 5);
        Assert.InRange(ShareOfPicture(), 1, 1 + BeatJump);

        float ShareOfPicture() => run.Game.mapData.Transform.Scale.X * PlayLayout.DesignCameraSize / run.Game.mainCamera.Size;
    }

    [Fact]
    public void TheFinaleBeginsWhenTheLastHeldNoteIsOverAndNotInABreak()
    {
        using PlayRun run = new("2:0 8:1+1 13:-1", musicSeconds: 14);
        Robot robot = new(run);
        run.Player = robot.Play;
        run.Until(() => run.Game.HasSungAll);
        Assert.InRange(run.SongTime, 9, 9.5f);
    }

    [Fact]
    public void ASongWithoutMusicSaysSoAndLeadsBack()
    {
        using PlayRun run = new("3:0", stage: s => s.musicInst = null);
        run.Until(() => CommonPopup.ins!.container.IsActive, within: 2);
        Assert.Equal("Load assets fail, please back to home and try again!", CommonPopup.ins!.messageText.Content);
        CommonPopup.ins.OnClickButton1();
        run.Until(() => run.World.Scenes.Active.Name == SceneController.SCENE_LEVEL_SELECT, within: 5);
    }

    [Theory]
    [InlineData("videos/none", true)]
    [InlineData("videos/lights", true)]
    [InlineData("videos/lights", false)]
    public void ASongWithAFilmIsPlayedWithItOrWithout(string film, bool isOnlyPicture)
    {
        using PlayRun run = new("3:0 5:1", musicSeconds: 20, stage: stage =>
        {
            World.Current.Resources.Register("videos/lights", new VideoClip { Shots = [new("logo", new() { Seconds = 30 })] });
            var screen = stage.Object.AddChild("film");
            screen.Add<YoutubeVideoPlayer>();
            stage.videoPlayer = screen.Add<VideoPlayer>(v => v.Address = film);
            stage.isYoutubeVideoOnly = isOnlyPicture;
        });
        Robot robot = new(run);
        run.Player = robot.Play;
        run.Looks = robot.Look;
        run.Until(() => run.Game.perfectCount == 2);
        Assert.InRange(robot.WidestGap, 0, AudibleGap);
        Assert.Equal(film == "videos/lights", run.Game.mapData.videoPlayer!.IsPlaying);
    }

    [Fact]
    public void AStageUnderTestTakesThePlaceOfEverySongsOwn()
    {
        using PlayRun run = new("3:0");
        TestMap.Instance.mapData = new Template("under test", static () =>
        {
            SceneObject root = new("under test");
            root.Add<MapData>();
            return root;
        });
        run.World.Scenes.Load(SceneController.SCENE_GAME);
        run.Until(() => run.Game.mapData.IsAlive() && run.Game.mapData.Object.Name == "under test", within: 1);
    }

    [Fact]
    public void AMedleyTakesTheSongThroughItsStages()
    {
        using PlayRun run = new("3:0 8:1", musicSeconds: 20, stage: stage =>
        {
            foreach (string id in (string[])["pier", "docks"])
            {
                World.Current.Resources.Register("maps/" + id, new Template(id, () => new SceneObject(id)));
            }

            stage.allModLoader = stage.Object.Add<AllModLoader>(m => m.listMapId =
                [new() { mapId = "pier" }, new() { mapId = "nowhere", time = 2 }, new() { mapId = "docks", time = 4 }]);
        });
        run.Until(() => run.SongTime > 3);
        Assert.Equal("pier", Shown());
        run.Until(() => run.SongTime > 4.5f);
        Assert.Equal("docks", Shown());

        string Shown() => string.Join(' ', run.Game.mapData.Object.Children.Where(c => c.IsActive).Select(c => c.Name).Intersect(["pier", "docks"]));
    }

    [Fact]
    public void ASongCanBeStartedOverInItsPlace()
    {
        using PlayRun run = new("2:0 3:1 4:2", musicSeconds: 8);
        Robot robot = new(run);
        run.Player = robot.Play;
        run.Until(() => run.Game.perfectCount == 2);
        var firstTry = run.Game.MatchRecorder;
        run.Game.PauseGame();
        run.Game.SingAgain();
        Assert.NotSame(firstTry, run.Game.MatchRecorder);
        Assert.Equal((0, 0f, 0), (run.Game.score, run.SongTime, run.Game.perfectCount));
        run.Until(() => DataTransaction.Instance.matchRecorder is not null);
        Assert.Equal((3, 0, 18), (run.Game.perfectCount, run.Game.missCount, run.Game.score));
    }

    /// <summary>A lane was held, the notes became faster, and a star helped.</summary>
    [Fact]
    public void NothingOfAnEarlierTryReachesTheNextOne()
    {
        using PlayRun run = new("1:3+8 14:0", musicSeconds: 20);
        run.Until(() => run.SongTime > 1.25f);
        var (speed, lane) = (run.Game.boxSpeed, run.Game.listTouchEffect[3]);
        run.Press(1, lane: 3, y: -2);
        run.Game.luckyItems!.GenerateLuckyItem(LuckyItemType.LuckyStarItemBoost);
        run.World.Scenes.Find<LuckyStarBoostItem>()!.OnActivate();
        run.Game.HandleEvent(new() { triggerType = Zorv.NoteEventTriggerType.Change_Scroll_Speed, mappingEventData1 = "2", mappingEventData2 = "6" });
        run.Seconds(1);
        Assert.True(lane.Transform.LocalY < 0 && run.Game.boxSpeed > speed && run.Game.luckyItems.GetScoreBoost() == 2);

        run.Game.PauseGame();
        run.Release(1, lane: 3, y: -2);
        run.Game.SingAgain();
        run.Until(() => run.Game.isPlaying());
        run.Seconds(1);
        Assert.Equal((0f, speed, 1f, 0), (lane.Transform.LocalY, run.Game.boxSpeed, run.Game.luckyItems.GetScoreBoost(), run.Game.score));
    }

    /// <summary>There is nothing to sing again yet: what was paused goes on, and the song begins once.</summary>
    [Fact]
    public void ATalkAndACountdownThatWerePausedSurviveTheWishToSingAgain()
    {
        using GameRun run = new();
        LevelController.ins!.StartGame(GameMode.StoryMode, "slow-freight", false);
        run.World.Scenes.Load(SceneController.SCENE_GAME);
        run.Seconds(2);
        var game = GameController.THIS!;
        PauseAndSingAgain();
        Assert.NotNull(run.World.Scenes.Find<Dialog>());
        game.PauseGame();
        game.SkipAnimation();
        run.Seconds(5);
        Assert.Equal(GameState.PAUSE, game.gameState);
        game.SingAgain();
        run.Seconds(1);
        PauseAndSingAgain();
        Assert.Equal(GameState.PREPARING, game.gameState);
        run.Until(() => game.isPlaying(), "The song", within: 4);
        Assert.Equal(1, PlayerStats.GetNumberTimePlaySong());

        void PauseAndSingAgain()
        {
            game.PauseGame();
            run.Seconds(1);
            game.SingAgain();
            run.Frame();
        }
    }

    /// <summary>By its end this song has put out the lights, exchanged its singers and changed its speed.</summary>
    [Fact]
    public void ASongThatIsSungAgainFindsItsStageAsItWas()
    {
        using GameRun run = new();
        LevelController.ins!.StartGame(GameMode.FreePlay, "ninety-nine-stairs", false);
        run.World.Scenes.Load(SceneController.SCENE_GAME);
        run.Seconds(1);
        GameController.notDie = true;
        GameController.THIS!.SkipAnimation();
        run.Until(() => GameController.THIS.isPlaying(), "The song");
        run.Seconds(2);
        string before = Look();
        GameController.THIS.DebugSkipTime(80);
        run.Seconds(2);
        Assert.NotEqual(before, Look());
        GameController.THIS.PauseGame();
        GameController.THIS.SingAgain();
        run.Until(() => GameController.THIS.isPlaying(), "The song once more");
        run.Seconds(2);
        Assert.Equal(before, Look());

        string Look()
        {
            var (game, parts) = (GameController.THIS!, GameController.THIS!.mapData.Object.GetAllInChildren<SpriteRenderer>());
            return $"{game.mapData.opPlayer!.Object.Name} {game.boxSpeed} {DataEventHandler.ins!.listNoteEventsDataV2.Count(static e => e.fired)} "
                + string.Join(' ', parts.Where(static p => p.Color.A > 0.3f).Select(static p => p.Object.Name).Distinct().Order());
        }
    }

    [Fact]
    public void LeavingTheWindowPausesTheSongAndOnlyThatPauseEndsWithTheReturn()
    {
        using PlayRun run = new("3:0 5:1", musicSeconds: 20);
        run.Until(() => run.SongTime > 1);
        run.Input.HasFocus = false;
        run.Frame();
        Assert.Equal(GameState.PAUSE, run.Game.gameState);
        run.Input.HasFocus = true;
        run.Until(() => run.Game.isPlaying());
        run.Game.PauseGame();
        run.Input.HasFocus = false;
        run.Frame();
        run.Input.HasFocus = true;
        run.Frame();
        Assert.Equal(GameState.PAUSE, run.Game.gameState);

        // The pause button also answers before the window has its focus back.
        run.Game.ResumeGame();
        run.Input.HasFocus = false;
        run.Frame();
        run.Game.PauseGame();
        run.Input.HasFocus = true;
        run.Frame();
        Assert.Equal(GameState.PAUSE, run.Game.gameState);
    }

    [Fact]
    public void APauseBeforeTheSongIsThereLastsUntilThePlayerGoesOn()
    {
        using PlayRun run = new("3:0", musicSeconds: 20);
        Assert.False(run.Game.isGameStarted);
        run.Game.PauseGame();
        run.Frames(600);

        Assert.Equal((GameState.PAUSE, 0f), (run.Game.gameState, run.SongTime));
        run.Game.ResumeGame();
        run.Until(() => run.SongTime > 0, within: 6);
    }

    [Fact]
    public void ASongThatLoadsWhileThePlayerIsElsewhereWaits()
    {
        using PlayRun run = new("3:0", musicSeconds: 20);
        run.Input.HasFocus = false;
        run.Frames(600);

        Assert.Equal((GameState.PAUSE, 0f), (run.Game.gameState, run.SongTime));
        run.Input.HasFocus = true;
        run.Until(() => run.SongTime > 0, within: 6);
    }

    [Fact]
    public void AfterARevivalTheNotesOfThePassageThatIsHeardAgainComeAgain()
    {
        string chart = string.Join(' ', Enumerable.Range(1, 60).Select(i => $"{i / 2f}:{i % 4}{(i % 5 == 0 ? "+1" : "")}"));
        using PlayRun run = new(chart, musicSeconds: 32);
        Robot robot = new(run);
        run.Player = input =>
        {
            if (run.SongTime < 8)
            {
                robot.Play(input);
            }
        };
        run.Until(() => run.Game.gameState == GameState.GAME_OVER);
        float failedAt = run.SongTime;
        run.Player = robot.Play;
        run.Game.Revival(true);
        Assert.Equal(run.Game.healthBar.MAX_HEALTH / 2, run.Game.healthBar.currentHealth);
        List<float> again = [];
        run.Game.onTouchBox += note => again.Add(note!.noteStartTime);
        run.Until(() => run.SongTime > failedAt - 1.95f);
        run.Looks = robot.Look;
        run.Until(() => DataTransaction.Instance.matchRecorder is not null);
        Assert.Equal(Enumerable.Range(1, 60).Select(i => i / 2f).Where(t => t + GameRun.HitDelay >= failedAt - 2), again);
        Assert.InRange(robot.WidestGap, 0, AudibleGap);
    }

    /// <summary>A stage can take health at any moment.</summary>
    [Fact]
    public void OnlyASongThatRunsCanBeLost()
    {
        using PlayRun run = new("1:0o", musicSeconds: 6);
        run.Until(() => run.SongTime > 1);
        Assert.Equal(GameState.GAME_OVER, TakeAllHealth());
        run.Game.Revival(false);
        Assert.Equal(GameState.PREPARING, TakeAllHealth());
        Assert.Equal(run.Game.healthBar.MAX_HEALTH, run.Game.healthBar.currentHealth);
        run.Until(() => run.SongTime > 4);
        run.Game.PauseGame();
        Assert.Equal(GameState.PAUSE, TakeAllHealth());
        run.Game.ResumeGame();
        run.Until(() => run.Game.gameState == GameState.PRE_GAME_OVER);
        Assert.Equal(GameState.PRE_GAME_OVER, TakeAllHealth());

        GameState TakeAllHealth()
        {
            run.Game.DecreaseHP(run.Game.healthBar.MAX_HEALTH);
            return run.Game.gameState;
        }
    }

    [Fact]
    public void WhoDoesNothingMissesEveryNoteFailsAndAfterTwoRevivalsLoses()
    {
        string chart = string.Join(' ', Enumerable.Range(1, 80).Select(i => $"{i}:{i % 4}"));
        using PlayRun run = new(chart, musicSeconds: 100);
        foreach (float pauseAfter in (float[])[0.2f, 2])
        {
            run.Until(() => run.Game.gameState == GameState.GAME_OVER);
            Assert.Equal(run.Game.countedPassCount + run.Notes.Count(n => n.isTriggerMissed), run.Game.missCount);
            float failedAt = run.SongTime;
            run.Game.Revival(false);
            double pauseAt = Time.Now + pauseAfter;
            run.Until(() => Time.Now > pauseAt);
            PauseAndGoOn(run);
            Assert.Equal(failedAt - 2, run.SongTime, 0.01);
            run.Until(() => run.SongTime > failedAt);
            Assert.InRange(Robot.Gap(run), 0, AudibleGap);
            Assert.Equal(run.Game.healthBar.MAX_HEALTH, run.Game.healthBar.currentHealth);
        }

        run.Until(() => DataTransaction.Instance.matchRecorder is not null);
        Assert.Equal(GameResultType.LOSE, DataTransaction.Instance.gameResult);
        Assert.False(DataTransaction.Instance.matchRecorder!.IsWin);
    }

    [Fact]
    public void TheBeatMovesStageLanesAndSingersOnce()
    {
        Counter stageThing = new();
        using PlayRun run = new("3:0", musicSeconds: 20, stage: stage =>
        {
            SceneObject moving = new("crane");
            moving.Add(stageThing);
            stage.Object.AddChild(moving);
            stage.listTick.Add(moving);
        });
        run.Until(() => run.SongTime > 1);
        int before = stageThing.Ticks;
        run.Until(() => run.SongTime > 3);
        Assert.Equal(4, stageThing.Ticks - before);

        Counter lanes = new();
        run.Game.ChangeTapArea(new Template("lanes", () =>
        {
            SceneObject area = new("lanes");
            area.Add(lanes);
            return area;
        }));
        before = stageThing.Ticks;
        run.Until(() => run.SongTime > 5);
        Assert.Equal(4, stageThing.Ticks - before);
        Assert.Equal(4, lanes.Ticks);
    }

    private static void PauseAndGoOn(PlayRun run)
    {
        run.Game.PauseGame();
        float at = run.SongTime;
        run.Frames(30);

        Assert.Equal((GameState.PAUSE, at), (run.Game.gameState, run.SongTime));
        run.Game.ResumeGame();
        run.Until(() => run.Game.isPlaying());
    }

    private static Zorv.NoteEventItem ScrollSpeed(string factor, string seconds) =>
        new(0, "", "Change Scroll Speed", factor, seconds, true, Zorv.ChartEventType.DATA_MUSIC_TRIGGER);

    private sealed class Counter : Component, ITickReceiver
    {
        public int Ticks { get; private set; }

        public void Tick(int bpm) => Ticks++;
    }
}
