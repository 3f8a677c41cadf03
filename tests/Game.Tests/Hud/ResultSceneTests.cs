using Bopster.Game.Tests.Menus;
using Bopster.Game.Tests.Play;

namespace Bopster.Game.Tests.Hud;

public class ResultSceneTests
{
    private static GameResultSceneController Result => GameResultSceneController.ins!;

    private static LevelController Level => LevelController.ins!;

    [Fact]
    public void HoweverOftenContinueIsPressedOneWeekOpensAndOneSongBegins()
    {
        using var run = Open(GameMode.StoryMode, "hold-the-evening", GameResultType.WIN);
        Result.OnBtnNextClick();
        run.Seconds(3);
        Assert.True(Result.gWeekClear!.IsActive);
        for (int press = 0; press < 3; press++)
        {
            Result.OnBtnClearWeekClick();
            run.Frames();
        }

        Assert.Equal(1, LevelController.GetCurrentWeekUnlock());
        run.Seconds(5);
        Assert.Equal(SceneController.SCENE_GAME, run.World.Scenes.Active.Name);
        Assert.Equal("slow-freight", Level.GetCurrentSong().id);
    }

    [Theory]
    [InlineData("last-crane-standing", false)]
    [InlineData("ninety-nine-stairs", true)]
    public void TheLastWeekEndsWithTheLighthouseLit(string song, bool isEnd)
    {
        using var run = Open(GameMode.StoryMode, song, GameResultType.WIN);
        LevelController.SetCurrentWeekUnlock(Level.GetCurrentSong().week);
        Result.OnBtnNextClick();
        run.Seconds(8);
        var week = Result.gWeekClear!.Get<ZorvWeekClear>()!;
        Assert.Equal((isEnd, !isEnd), (week.gStoryTold!.IsActive, week.gUnlockWeek!.IsActive));
        Assert.Equal(isEnd ? 1 : 0, week.weekProgressionUI!.goalLit!.Color.A);
        Result.OnBtnClearWeekClick();
        run.Frames();
        Assert.Equal(isEnd, Level.IsStoryTold);
    }

    [Fact]
    public void AWeekThatIsSungAgainLeavesTheLaterOnesAsTheyAre()
    {
        using var run = Open(GameMode.StoryMode, "hold-the-evening", GameResultType.WIN);
        LevelController.SetCurrentWeekUnlock(2);
        Result.OnBtnNextClick();
        run.Seconds(8);
        var strip = Result.gWeekClear!.Get<ZorvWeekClear>()!.weekProgressionUI!;
        var seen = strip.Object.GetAllInChildren<WeekProgressionItem>().Select(static i => (i.clearIcon!.Color.A, i.lockIcon!.Color.A));
        Assert.Equal([(1, 0), (1, 0), (0, 0), (0, 1)], seen);
    }

    [Fact]
    public void AWeekBeyondTheLastThatIsOfferedIsNotAnnounced()
    {
        using var run = Open(GameMode.StoryMode, "last-crane-standing", GameResultType.WIN);
        GameSettings.MAX_WEEK = 1;
        LevelController.SetCurrentWeekUnlock(1);
        Result.OnBtnNextClick();
        run.Seconds(8);
        var week = Result.gWeekClear!.Get<ZorvWeekClear>()!;
        Assert.Equal((true, false), (week.gStoryTold!.IsActive, week.gUnlockWeek!.IsActive));
    }

    [Fact]
    public void WhoLosesLaterInAWeekIsToldWithWhichSongItStartsAgain()
    {
        using var run = Open(GameMode.StoryMode, "harbour-hands", GameResultType.LOSE);
        Assert.Contains("Slow Freight", run.World.Scenes.Find<SungShare>()!.advice.Content, StringComparison.Ordinal);
        Assert.Equal("slow-freight", Level.ReplaySong().id);
    }

    [Theory]
    [InlineData(GameMode.StoryMode, DifficultyMode.normal, "above START")]
    [InlineData(GameMode.FreePlay, DifficultyMode.hard, "beside the song")]
    [InlineData(GameMode.StoryMode, DifficultyMode.easy, "")]
    [InlineData(GameMode.Challenge, DifficultyMode.hard, "")]
    public void WhoLosesLearnsWhereFewerNotesAreToBeHad(GameMode mode, DifficultyMode difficulty, string where)
    {
        using var run = Open(mode, "slow-freight", GameResultType.LOSE);
        Level.gameDifficultMode = difficulty;
        Result.ReloadScene();
        run.Frames(3);
        string words = run.World.Scenes.Find<SungShare>()!.easier.Content;
        Assert.Equal(where.Length > 0, words.Length > 0);
        Assert.Contains(where, words, StringComparison.Ordinal);
    }

    /// <summary>The first evening leads from song to song, past all menus.</summary>
    [Fact]
    public void WhoGoesBackFromALostSongOfTheStoryStandsBeforeStart()
    {
        using var run = Open(GameMode.StoryMode, "hold-the-evening", GameResultType.LOSE);
        run.Click("home");
        run.Until(() => run.Scene() == SceneController.SCENE_MODE_SELECT, "The hub");
        run.Seconds(1);
        Assert.Contains(run.InReach(), static button => button.Object.Name == "StartWeek");
    }

    [Fact]
    public void AStoryWhoseNextSongCanNotBeFetchedCanBeLeft()
    {
        using var run = Open(GameMode.StoryMode, "noodle-neon", GameResultType.WIN);
        Assert.False(Result.gGameResult!.Get<ZorvGameResult>()!.btnHome!.IsActive);
        Level.GetNextSong()!.weekId = "never delivered";
        run.Click("NEXT");
        run.Click("home");
        run.Until(() => run.Scene() == SceneController.SCENE_MODE_SELECT, "The hub");
    }

    [Fact]
    public void WhoGoesHomeFromTheLastSongOfAWeekFindsTheNextOneOpen()
    {
        using var run = Open(GameMode.StoryMode, "hold-the-evening", GameResultType.WIN);
        Level.EndSong();
        Result.OnBtnHomeClick();
        run.Until(() => run.Scene() == SceneController.SCENE_MODE_SELECT, "The hub");
        Assert.Equal(1, LevelController.GetCurrentWeekUnlock());
    }

    /// <summary>Beside the next week there may be new ways to play.</summary>
    [Fact]
    public void AClearedWeekLeadsToTheHubAsWellAndHasOpenedTheNextOne()
    {
        using var run = Open(GameMode.StoryMode, "hold-the-evening", GameResultType.WIN);
        Prefs.SetText(SceneController.SCENE_MODE_SELECT + "subScene", ModeSelectController.SUBSCENE_STORY_MODE);
        Level.EndSong();
        run.Click("NEXT");
        run.Click("home");
        run.Until(() => run.Scene() == SceneController.SCENE_MODE_SELECT, "The hub");
        run.Seconds(1);
        Assert.Equal(1, LevelController.GetCurrentWeekUnlock());
        Assert.Contains(run.InReach(), static button => button.Object.Name == "FreePlay");
    }

    [Theory]
    [InlineData("home")]
    [InlineData("NEXT")]
    public void ASongOfOnesOwnLeadsBackToWhereTheNextOneIsChosen(string button)
    {
        using var run = Open(GameMode.FreePlay, "harbour-hands", GameResultType.WIN);
        Level.customSongData = new();
        Result.ReloadScene();
        run.Frames(3);
        run.Click(button);
        run.Until(() => run.Scene() == SceneController.SCENE_MODE_SELECT, "The hub");
        run.Seconds(1);
        Assert.True(run.World.Scenes.Find<RhythmDataConverter>()!.panel!.IsActive);
        Assert.Null(Level.customSongData);
    }

    [Fact]
    public void TheNextSongIsSungFromTheSideThatWasChosenForIt()
    {
        using var run = Open(GameMode.FreePlay, "hold-the-evening", GameResultType.WIN);
        (Level.isSwapCharacter, Level.GetNextSong()!.isSwapCharacter) = (false, true);
        run.Click("NEXT");
        run.Until(() => run.Scene() == SceneController.SCENE_GAME, "The song");
        Assert.Equal(("slow-freight", true), (Level.GetCurrentSong().id, Level.isSwapCharacter));
    }

    [Fact]
    public void APlayCountsOnceAlsoWhenItsResultIsOpenedAgain()
    {
        using var run = Open(GameMode.FreePlay, "slow-freight", GameResultType.WIN);

        // As after a next song that can't be fetched.
        Level.NextSong();
        Result.ReloadScene();
        run.Frames(3);
        Assert.True(Result.gGameResult!.IsActive);
        Assert.Equal("slow-freight", Level.GetCurrentSong().id);
        Assert.Equal(1, Reports(run));
    }

    /// <summary>Any voice never misses, and music of one's own is recorded under the name of the song whose stage it borrows.</summary>
    [Theory]
    [InlineData(GameMode.FreePlay, false, 1)]
    [InlineData(GameMode.FreePlay, true, 0)]
    [InlineData(GameMode.CharacterTest, false, 0)]
    public void OnlySongsOfTheGameAreReported(GameMode mode, bool isOwn, int reports)
    {
        using var run = Open(GameMode.FreePlay, "harbour-hands", GameResultType.WIN);
        (Level.gameMode, Level.customSongData) = (mode, isOwn ? new BeatAnalysis() : null);
        DataTransaction.Instance.matchRecorder = new() { SongId = "harbour-hands" };
        int before = Reports(run);
        Result.ReloadScene();
        run.Frames(3);
        Assert.Equal(reports, Reports(run) - before);
    }

    [Fact]
    public void ASongOfOnesOwnShowsNeitherTheRecordNorTheLockOfTheSongWhoseStageItUses()
    {
        using var run = Open(GameMode.FreePlay, "harbour-hands", GameResultType.WIN);
        GameStatic.saveHighScore("harbour-hands", 77777);
        foreach (bool isOwn in (bool[])[false, true])
        {
            Level.customSongData = isOwn ? new BeatAnalysis() : null;
            Result.ReloadScene();
            run.Seconds(5);
            var panel = Result.gGameResult!.Get<ZorvGameResult>()!;
            Assert.Equal(isOwn, panel.btnReplay!.IsActive && panel.btnNext!.IsActive);
            Assert.Equal(isOwn, panel.txtResult!.Object.GetAllInChildren<Text>().All(static t => t.Content != "77,777"));
        }
    }

    [Theory]
    [InlineData(1500, 1200, true, "before 1,200")]
    [InlineData(1500, 0, true, "your first")]
    [InlineData(900, 1200, false, "1,200")]
    [InlineData(1200, 1200, false, "1,200")]
    public void BesideTheScoreStandsTheOneToBeat(int score, int before, bool isNewBest, string shown)
    {
        using var run = Open(GameMode.FreePlay, "harbour-hands", GameResultType.WIN);
        (Level.currentScore, DataTransaction.Instance.bestBefore) = (score, before);
        GameStatic.saveHighScore("harbour-hands", Math.Max(score, before));
        Result.ReloadScene();
        run.Seconds(5);
        var panel = Result.gGameResult!.Get<ZorvGameResult>()!;
        Assert.Equal(isNewBest, panel.newBest!.IsActive);
        Assert.Contains(panel.txtResult!.Object.GetAllInChildren<Text>(), t => t.Content == shown);
    }

    [Fact]
    public void ALostSongShowsTheStagesOwnEndingAndCanBeSungAgain()
    {
        using var run = Open(GameMode.StoryMode, "slow-freight", GameResultType.LOSE, hasOwnEnding: true);
        var panel = Result.gGameOver!.Get<GameOverController>()!;
        Assert.Equal("ending", panel.animator!.Object.Name);
        Assert.True(panel.animator.Object.IsActive);
        Assert.All(panel.listGameOverObject, picture => Assert.False(picture.IsActive));
        panel.OnBtnReplayClick();
        Result.OnBtnHomeClick();
        run.Seconds(3);

        // Whatever was lost with the song, one boost comes along; its notice starts the game.
        var notice = Assert.Single(panel.Object.Children, c => c.Name.EndsWith("UseAuto", StringComparison.Ordinal) && c.IsActive);
        notice.GetInChildren<Button>()!.Click();
        run.Seconds(1);
        Assert.Equal(SceneController.SCENE_GAME, run.World.Scenes.Active.Name);
        Assert.True(ActiveBoostFlags.healthActive || ActiveBoostFlags.ghostTapActive || ActiveBoostFlags.luckyStarActive);
    }

    [Fact]
    public void WhoIsGivenABoostCanStillGoHome()
    {
        using var run = Open(GameMode.StoryMode, "slow-freight", GameResultType.LOSE);
        run.Click("SING AGAIN");
        run.Seconds(3);
        run.Input.KeyDown(Key.Escape);
        run.Frame();
        run.Click("SING");
        run.Until(() => run.Scene() == SceneController.SCENE_MODE_SELECT, "The hub", within: 5);
        Assert.False(ActiveBoostFlags.healthActive || ActiveBoostFlags.ghostTapActive || ActiveBoostFlags.luckyStarActive);
    }

    [Fact]
    public void WhoeverSangALostSongIsSeenAndJumpsUpToSingItAgain()
    {
        using var run = Open(GameMode.StoryMode, "slow-freight", GameResultType.LOSE);
        DataTransaction.Instance.player = Resources.Load<Template>("chars/juno");
        Result.ReloadScene();
        run.Seconds(2);
        var juno = Result.gGameOver!.Get<GameOverController>()!.animator!;
        Assert.Equal(("juno", "beaten"), (juno.Object.Name, juno.State!.Name));
        Result.OnBtnReplayClick();
        run.Seconds(0.3);
        Assert.Equal("hey", juno.State.Name);
    }

    [Fact]
    public void AStageThatIsEnteredWithoutAnOverlayIsNotSeenBeforeItStands()
    {
        using GameRun run = new();
        Level.StartGame(GameMode.FreePlay, "slow-freight", false);
        run.World.Scenes.Load(SceneController.SCENE_GAME);
        run.Frames();
        var cover = SceneLoading.Instance.bg;
        Assert.Equal((true, 1f), (cover.IsActive, cover.GetInParent<Group>()!.Alpha));
        run.Seconds(1);
        Assert.False(cover.IsActive);
    }

    [Theory]
    [InlineData("pip", "", "juno")]
    [InlineData("juno", "", null)]
    [InlineData("juno", "brine", "brine")]
    public void WhoWasChosenToSingDoesNotListenAsWell(string player, string friend, string? listener)
    {
        using GameRun run = new();
        Prefs.SetText("InUseCharacter", player);
        Prefs.SetText("GF-InUseCharacter", friend);
        Level.StartGame(GameMode.FreePlay, "slow-freight", false);
        run.World.Scenes.Load(SceneController.SCENE_GAME);
        run.Seconds(2);
        Assert.Equal(listener, GameController.THIS!.mapData.girlFriendPlayer?.Object.Name);
        GameController.THIS.WinGame();
        run.Seconds(3);
        var shown = run.World.Scenes.FindAll<Character>().Where(c => c.Object.IsActive).Select(c => c.Object.Name);
        Assert.Equal(((string?[])["brine", listener, player]).OfType<string>().Order(), shown.Order());
    }

    [Theory]
    [InlineData(GameMode.FreePlay, DifficultyMode.easy, false, GameMode.FreePlay, DifficultyMode.easy)]
    [InlineData(GameMode.FreePlay, DifficultyMode.hard, false, GameMode.FreePlay, DifficultyMode.normal)]
    [InlineData(GameMode.StoryMode, DifficultyMode.hard, false, GameMode.StoryMode, DifficultyMode.normal)]
    [InlineData(GameMode.StoryMode, DifficultyMode.hard, true, GameMode.StoryMode, DifficultyMode.hard)]
    [InlineData(GameMode.FreePlayNoteUp, DifficultyMode.normal, false, GameMode.FreePlay, DifficultyMode.normal)]
    public void TheNextSongIsSungAsItIsOpen(GameMode mode, DifficultyMode difficulty, bool isWeekHard, GameMode nextMode, DifficultyMode nextDifficulty)
    {
        using var run = Open(mode, "slow-freight", GameResultType.WIN);
        Level.gameDifficultMode = difficulty;
        if (isWeekHard)
        {
            Level.SetWeekUnlockHardMode(mode, Level.GetCurrentSong().week);
        }

        Result.OnBtnNextClick();
        run.Seconds(4);
        Assert.Equal(("harbour-hands", nextMode, nextDifficulty), (Level.GetCurrentSong().id, Level.gameMode, Level.gameDifficultMode));
        Assert.Equal(SceneController.SCENE_GAME, run.World.Scenes.Active.Name);
        Assert.NotNull(Level.GetSong("last-crane-standing"));
    }

    [Fact]
    public void PointsBeforeARevivalCountOnce()
    {
        using PlayRun run = new("2:0 3:1 4:2 6:3 7:0", musicSeconds: 10);
        Robot robot = new(run);
        run.Player = robot.Play;
        run.Until(() => run.SongTime > 4.6f);
        int before = run.Game.score;
        run.Game.healthBar.Decrease(1000);
        run.Until(() => run.Game.gameUI.gReplayScreen!.IsActive);
        run.Game.gameUI.gReplayScreen!.Get<ReplayGame>()!.FreeRevival();
        Assert.False(run.Game.gameUI.gReplayScreen.IsActive);
        Assert.Equal(0, Level.currentScore);
        int atEnd = 0;
        run.Until(() =>
        {
            atEnd = GameController.THIS?.score ?? atEnd;
            return run.World.Scenes.Active.Name == SceneController.SCENE_GAME_RESULT;
        });
        Assert.True(atEnd > before && before > 0);
        Assert.Equal(atEnd, Level.currentScore);
        run.Frame();
        Assert.Equal(1, Reports(run));
    }

    [Fact]
    public void WhoLosesAgainSeesHowFarTheSongCameTheTimeBefore()
    {
        using PlayRun run = new("2:0 9:1", musicSeconds: 20);
        LoseAt(2);
        run.World.Scenes.Load(SceneController.SCENE_GAME);
        run.Frame();
        LoseAt(8);
        run.Frame();
        var card = run.World.Scenes.Find<SungShare>()!;
        Assert.Equal("You got 40% of the way.", card.words.Content);
        Assert.StartsWith("Last time: 10%.", card.advice.Content, StringComparison.Ordinal);
        Assert.True(card.flag.Object.IsActive);

        void LoseAt(float seconds)
        {
            run.Until(() => run.SongTime > seconds);
            run.Game.healthBar.Decrease(1000);
            run.Until(() => run.Game.gameUI.gReplayScreen!.IsActive);
            run.Game.gameUI.gReplayScreen!.Get<ReplayGame>()!.Skip();
            run.Until(() => run.World.Scenes.Active.Name == SceneController.SCENE_GAME_RESULT);
        }
    }

    private static GameRun Open(GameMode mode, string song, GameResultType result, bool hasOwnEnding = false)
    {
        var run = new GameRun().WithKnownContent();
        Level.StartGame(mode, song, false);
        var play = DataTransaction.Instance;
        play.gameResult = result;
        play.stage = Resources.Load<Template>("maps/" + song);
        play.matchRecorder = new MatchRecorder { SongId = song };
        if (hasOwnEnding)
        {
            play.animCustomGameOver = play.Object.AddChild("ending").Add<Animator>();
            play.animCustomGameOver.Object.SetActive(false);
        }

        run.World.Scenes.Load(SceneController.SCENE_GAME_RESULT);
        run.Frames(3);
        return run;
    }

    private static int Reports(GameRun run) => run.Log.Count(static line => line.StartsWith("PushActivity, FinishedSong", StringComparison.Ordinal));
}
