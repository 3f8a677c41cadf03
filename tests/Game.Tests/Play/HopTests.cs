using Bopster.Game.Tests.Menus;
using Bopster.Skyrail;

namespace Bopster.Game.Tests.Play;

/// <summary>The ball on the water: it comes down with each of the player's notes, whatever happens on the way.</summary>
public class HopTests
{
    /// <summary>With holds, a chord, a note that follows too fast, and one that begins while the opponent still holds another.</summary>
    private const string Chart = "0.5:1o+1.2 1:2 2:0+1 3.5:3,1 3.6:2 4.2:3o 4.5:2o+0.8 5:0 8:1 8.3:2 9:3+0.6 11:0";

    private static readonly float[] Platforms = [1, 2, 2.2f, 2.4f, 2.6f, 2.8f, 3.5f, 5, 8, 8.3f, 9, 9.2f, 9.4f, 11];

    [Theory]
    [InlineData(30, null)]
    [InlineData(60, null)]
    [InlineData(144, null)]
    [InlineData(60, 2.5f)]
    [InlineData(60, 6.5f)]
    public void EveryPlatformIsReachedWithItsNote(int framesPerSecond, float? pause)
    {
        using var run = Start(Chart);
        List<(float Time, float Late)> landings = [];
        Transform? last = null;
        run.Player = input => Steer(input, x: static target => target);
        run.Looks = () =>
        {
            var now = SkyrailGameManager.ins?.player.currentPlatform;
            if (now is not null && last is not null && now != last)
            {
                float time = now.Object.Get<Platform>()!.timePlay;
                landings.Add((time, run.SongTime - time - SkyrailTuning.PLATFORM_TIME_OFFSET));
            }

            last = now;
        };

        while (DataTransaction.Instance.matchRecorder is null)
        {
            run.Frame(1.0 / framesPerSecond);
            Assert.Equal(run.Game.isPlaying() && run.SongTime > 11.2f, run.Game.HasSungAll);
            if (run.SongTime > pause)
            {
                pause = null;
                run.Game.PauseGame();
                run.Seconds(1);
                run.Game.ResumeGame();
            }
        }

        Assert.Equal(Platforms, landings.Select(l => l.Time), static (a, b) => MathF.Abs(a - b) < 1e-3f);
        Assert.All(landings, l => Assert.InRange(l.Late, -1e-3f, (1f / framesPerSecond) + 1e-3f));
        Assert.Equal((GameResultType.WIN, 0, Platforms.Length * SkyrailTuning.POINTS_PERFECT),
            (DataTransaction.Instance.gameResult, DataTransaction.Instance.missCount, DataTransaction.Instance.matchRecorder.Score));
        Assert.Empty(run.Errors);
    }

    /// <summary>After a pause the mouse rests on its button, which is no place to go to.</summary>
    [Fact]
    public void TheBallIsWhereTheMousePointsButOnlyOnceThatMoves()
    {
        using var run = Start("1:1 9:0");
        var ball = SkyrailGameManager.ins!.player;
        run.Until(() => run.SongTime > 2);
        run.Input.MousePosition = SeenAt(ball, 3);
        run.Seconds(0.5);
        Assert.Equal(3, ball.lateralOffset, 0.01f);

        run.Game.PauseGame();
        run.Input.MousePosition = SeenAt(ball, -3);
        run.Seconds(1);
        run.Game.ResumeGame();
        run.Until(() => run.SongTime > 3);
        Assert.Equal((ball.currentPlatform!.Position.X, 3), (ball.lateralOffset, MathF.Round(ball.lateralOffset, 2)));

        run.Input.MousePosition = SeenAt(ball, -2);
        run.Seconds(0.5);
        Assert.Equal(-2, ball.lateralOffset, 0.01f);
    }

    /// <summary>A tap leads to the next lane, in the countdown too; a key that is held leads on, and the one that came last counts.</summary>
    [Fact]
    public void KeysLeadTheBall()
    {
        using var run = Start("9:0");
        var ball = SkyrailGameManager.ins!.player;
        run.Until(() => run.Game.isGameStarted);
        Tap(Key.J, 0.06);
        Assert.Equal(2, Rest());
        Tap(Key.F, 0.05);
        Tap(Key.D, 0.05);
        Assert.Equal(-2, Rest());
        run.Until(() => run.Game.isPlaying());
        Tap(Key.Right, 0.22);
        Assert.Equal(2, Rest());
        run.Input.KeyDown(Key.K);
        run.Seconds(0.5);
        Assert.Equal(4, ball.lateralOffset);
        Tap(Key.Left, 0.5);
        Assert.Equal(-4, ball.lateralOffset, 0.31f);
        Assert.Equal(4, Rest());

        float Rest()
        {
            run.Seconds(0.5);
            return MathF.Round(ball.lateralOffset, 3);
        }

        void Tap(Key key, double seconds)
        {
            run.Input.KeyDown(key);
            run.Seconds(seconds);
            run.Input.KeyUp(key);
            run.Frame();
        }
    }

    [Fact]
    public void AFingerDragsTheBallFromWhereItIs()
    {
        using var run = Start("9:0");
        var ball = SkyrailGameManager.ins!.player;
        run.Until(() => run.Game.isPlaying());
        for (int drag = 1; drag <= 2; drag++)
        {
            run.Input.Press(1, new(200, 300));
            run.Seconds(0.5);
            Assert.Equal((drag - 1) * 1.5f, ball.lateralOffset, 0.01f);
            run.Input.Move(1, SeenAt(ball, ball.dragAnchor.X + (drag * 1.5f / SettingController.PlayerSensitivity)));
            run.Seconds(0.5);
            run.Input.Release(1, new(200, 300));
            run.Seconds(0.5);
        }
    }

    /// <summary>And a miss is one, whatever is packed for other ways to play.</summary>
    [Fact]
    public void ALandingIsWorthTheLessTheFartherItIsFromTheMiddle()
    {
        using var run = Start("1:0 2:0 3:0 4:0 5:0");
        ActiveBoostFlags.ghostTapActive = true;
        float[] beside = [0.5f, 0.7f, 1, 1.35f, 1.7f];
        run.Player = input => Steer(input, x: target => target + beside[Math.Min(run.Game.passedBoxCount, 4)]);
        run.Until(() => run.Game.passedBoxCount == 5);

        Assert.Equal((1, 1, 1, 1, 1, 10), (run.Game.perfectCount, run.Game.goodCount, run.Game.coolCount, run.Game.badCount, run.Game.missCount, run.Game.score));
    }

    [Theory]
    [InlineData("1:0o 2:1o+1 4:2o")]
    [InlineData("1:0")]
    public void ASongWithHardlyAnyNotesEnds(string chart)
    {
        using var run = Start(chart);
        run.Until(() => DataTransaction.Instance.matchRecorder is not null);
        Assert.Equal(GameResultType.WIN, DataTransaction.Instance.gameResult);
        Assert.Empty(run.Errors);
    }

    [Fact]
    public void ASongWithoutSoundIsNeverWon()
    {
        using var run = Start(Chart, static stage => stage.musicInst = null);
        run.Seconds(30);
        Assert.Null(DataTransaction.Instance.matchRecorder);
        Assert.False(run.Game.isGameStarted);
    }

    /// <summary>A player who lets go misses until health runs out; going on, the ball is back where it hopped last.</summary>
    [Fact]
    public void WhoFallsGoesOnFromTheLastPlatform()
    {
        using var run = Start("1:0 " + string.Join(' ', Enumerable.Range(0, 24).Select(i => $"{2 + (i * 0.5f)}:{(i % 2 == 0 ? 3 : 0)}")));
        run.Player = input => Steer(input, x: static target => target > 0 ? -5 : 5);
        run.Until(() => run.Game.gameState == GameState.GAME_OVER);
        run.Seconds(2);
        var ball = SkyrailGameManager.ins!.player;
        var (left, goal) = (ball.currentPlatform!.Object.Get<Platform>()!, ball.targetPlatform);
        run.Player = input => Steer(input, x: static target => target);

        run.Game.Revival(false);

        Assert.Equal((left.timePlay, goal), (run.SongTime, ball.targetPlatform));
        int missed = run.Game.missCount;
        run.Until(() => DataTransaction.Instance.matchRecorder is not null);
        Assert.Equal((GameResultType.WIN, missed), (DataTransaction.Instance.gameResult, run.Game.missCount));
    }

    [Fact]
    public void TheSongCanBeginAgainFromThePause()
    {
        using var run = Start(Chart);
        run.Player = input => Steer(input, x: static target => target);
        run.Until(() => run.SongTime > 4.5f);
        run.Game.PauseGame();
        run.Seconds(1);

        run.Game.SingAgain();

        Assert.Equal((0f, 0), (run.SongTime, run.Game.score));
        run.Until(() => DataTransaction.Instance.matchRecorder is not null);
        Assert.Equal((GameResultType.WIN, 0, Platforms.Length * SkyrailTuning.POINTS_PERFECT),
            (DataTransaction.Instance.gameResult, DataTransaction.Instance.missCount, DataTransaction.Instance.matchRecorder!.Score));
        Assert.Empty(run.Errors);
    }

    /// <summary>Each platform that could move and doesn't makes it likelier for the next; one that has no time around it changes nothing.</summary>
    [Fact]
    public void AMovingPlatformBecomesLikelierUntilItComes()
    {
        using var run = Start("1:0");
        var road = SkyrailGameManager.ins!.levelGenerator;
        road.movingChance = 0;

        Assert.Equal([false, false, true, false, true], ((float[])[50, 50, 60, 31, 60]).Select(road.IsProbabilityMovingNote));
        Assert.Equal(SkyrailTuning.MOVING_CHANCE_STEP, road.movingChance);
        Assert.False(road.IsPlatformMoving(0.49f, 9) || road.IsPlatformMoving(9, 0.49f));
        Assert.Equal(SkyrailTuning.MOVING_CHANCE_STEP, road.movingChance);
    }

    [Fact]
    public void ThePlateOfAMissedPlatformBlinksAndIsGone()
    {
        using var run = Start("1:0");
        var plate = SkyrailGameManager.ins!.levelGenerator.platformBacks[0].Get<Platform>()!;
        plate.PlayFailEff();
        run.Seconds(0.1);
        Assert.Equal(1, plate.meshRenderer!.Color.A, 0.1);
        run.Seconds(0.55);
        Assert.Equal(0, plate.meshRenderer.Color.A);

        plate.PlayFailEff();
        run.Seconds(0.1);
        plate.Reset();
        run.Frames(3);
        Assert.Equal(0, plate.meshRenderer.Color.A);
    }

    [Theory]
    [InlineData(0, 3, 1, 2, 4, 4)]
    [InlineData(3, 0, 1, 2, 0, 0)]
    [InlineData(0, 3, 0.5f, 0, 2, 2)]
    [InlineData(0, 3, 0.7f, 0, 2, 3)]
    [InlineData(1, 2, 1, 3, 3, 3)]
    [InlineData(3, 3, 1, 1, 1, 1)]
    public void TheRoadGoesToTheSideToWhichTheNotesGo(int before, int now, float gap, int lane, int least, int most)
    {
        using var run = Start("1:0");
        var road = SkyrailGameManager.ins!.levelGenerator;
        var (last, next) = (road.platforms[0], road.platforms[1]);
        (last.Get<Platform>()!.noteID, last.Get<Platform>()!.timePlay, last.Get<Platform>()!.currentLane) = (before, 4, lane);
        (next.Get<Platform>()!.noteID, next.Get<Platform>()!.timePlay) = (now, 4 + gap);

        Assert.All(Enumerable.Range(0, 20), _ => Assert.InRange(road.ChooseLane(last, next), least, most));
        Assert.Equal(2, road.ChooseLane(null, next));
    }

    [Fact]
    public void EveryRunHasAnotherColour()
    {
        using var run = Start("1:0");
        var theme = SkyrailGameManager.ins!.gameTheme;
        int last = 0;
        for (int i = 0; i < 6; i++)
        {
            Assert.NotEqual(last, theme.currentThemeIndex);
            var wanted = SkyrailTuning.themeColors[theme.currentThemeIndex];
            run.Seconds(theme.tweenTime);
            Assert.Equal(GameTheme.GetColor(wanted, -1), theme.bgList[0]!.Get<SpriteRenderer>()!.Color);
            Assert.Equal(GameTheme.GetColor(wanted, theme.roadAlpha), theme.roadShaderList[0]["_TintColor"]);
            Assert.Equal(wanted.b * theme.platformColorFactor, theme.platformShaderList[0].Color.B);
            last = theme.currentThemeIndex;
            theme.RandomTheme();
        }
    }

    [Theory]
    [InlineData(-1, 0)]
    [InlineData(2, 2)]
    [InlineData(7, 3)]
    public void TheStarListShowsWhatIsKept(int kept, int lit)
    {
        using GameRun run = new();
        Prefs.SetInt("Track01Stars", kept);
        var row = run.Add<SongHolder>(h =>
        {
            h.stars = [.. Enumerable.Range(0, 3).Select(_ => Ui.Image(h.Object, (Sprite?)null))];
            h.songName = Ui.Text(h.Object, "", 20, Color.White);
        });

        row.SetSong(new("Track01"));

        Assert.Equal(("Track01", lit), (row.songName.Content, row.stars.Count(s => s.Color == row.activeStars)));
    }

    /// <summary>From the hub over the list to the result and back; what is earned on the water stays apart from free play.</summary>
    [Fact]
    public void TheWayLeadsFromTheHubToAScoreOfItsOwn()
    {
        using GameRun run = new(remote: new RemoteTable(new Dictionary<string, string> { ["OSKYRAIL"] = "1" }));
        Prefs.SetInt("current-week-unlock", 1);
        run.Player = input => Steer(input, x: static target => target);
        run.Open(SceneController.SCENE_MODE_SELECT);
        run.Click("hop");
        run.Until(() => run.Scene() == SceneController.SCENE_LEVEL_SELECT_SKYRAIL);
        run.Click("Play", World.Current.Scenes.Find<ListSongController>()!.scroller!.CellOf(0));
        run.Until(() => run.Scene() == SceneController.SCENE_GAME_RESULT, within: 200);
        int score = DataTransaction.Instance.matchRecorder!.Score;
        run.Click("home");
        run.Until(() => run.Scene() == SceneController.SCENE_LEVEL_SELECT_SKYRAIL);

        Assert.True(score > 0);
        Assert.Equal((score, 0, ""), (GameStatic.getHighScore("skyrail-tutorial"), GameStatic.getHighScore("tutorial"), LevelController.ins!.eventId));
        Assert.Equal(0, GameStatic.getHighScoreStar("tutorial"));
        Assert.Empty(run.Errors);
    }

    private static PlayRun Start(string chart, Action<MapData>? stage = null) => new(
        chart, musicSeconds: 16, stage: stage, mode: GameMode.SkyrailFreePlay,
        song: song => World.Current.Sources.Data.WriteText(song.id + ".json", ChartText.Write(chart)));

    // Where the mouse has to be for the ball to go to a place across the road, told by where the next platform is.
    private static void Steer(ScriptedInput input, Func<float, float> x)
    {
        if (SkyrailGameManager.ins?.player is { targetPlatform: { } target } ball)
        {
            input.MousePosition = SeenAt(ball, x(target.Position.X));
        }
    }

    private static Vector2 SeenAt(Player ball, float x) => ball.mainCamera.ToScreen(ball.Transform.Position with { X = x });
}
