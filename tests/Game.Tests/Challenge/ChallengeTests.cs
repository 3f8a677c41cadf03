using Bopster.Game.Tests.Menus;
using Bopster.Game.Tests.Play;

namespace Bopster.Game.Tests.Challenge;

/// <summary>An evening on a road of two buoys: the first asks for "rain-check" without a single COOL.</summary>
public sealed class ChallengeTests : IDisposable
{
    private const float CoolSeconds = 0.13f;

    private readonly GameRun run = new();
    private readonly GeneralChallenge first;
    private readonly GeneralChallenge second;

    public ChallengeTests()
    {
        run.Frame();
        second = Buoy("second");
        first = Buoy("first", second);
        run.World.Resources.Register("challenge", new ChallengeRoadMap { start = first });
        run.Open(SceneController.SCENE_CHALLENGE);
        run.Until(() => LevelsInReach() > 0);
    }

    private static IChallengeStore Store => StorageRegistry.Instance.GetChallengeStore();

    public void Dispose() => run.Dispose();

    [Fact]
    public void ALevelIsBrokenThenLostThenPassedForACardAndWonInTheEnd()
    {
        Start();
        Sing(late: CoolSeconds);
        AssertEnd(GameResultType.CHALLENGE_BROKEN, isDone: false, isPassed: false);
        Assert.Equal("<color=#FF0000>Cool < 1: 1</color>", run.World.Scenes.Find<ChallengeBrokenGameResult>()!.txtContent.Content);
        Assert.True(run.World.Scenes.Find<ChallengeBrokenGameResult>()!.btnUnlockWithAds.IsInReach);

        run.Strike(Key.Enter);
        Sing(late: null);
        AssertEnd(GameResultType.LOSE, isDone: false, isPassed: false);

        run.Strike(Key.Enter);
        Sing(late: CoolSeconds);
        run.Click("WATCH A CARD, SKIP LEVEL");
        run.Until(() => Store.IsLevelGotOver("first", "level"));
        AssertEnd(GameResultType.CHALLENGE_BROKEN, isDone: true, isPassed: true);
        run.Until(() => LevelsInReach() == 2, "Both buoys are open on the road that comes up");

        Start();
        run.Until(() => GameController.THIS is { gameState: GameState.PLAYING }, "The level costs a card now, and is sung after it");
        Sing(late: 0);
        AssertEnd(GameResultType.WIN, isDone: true, isPassed: false);
        var result = run.World.Scenes.Find<ChallengeGameResult>()!;
        Assert.Equal(("<color=#00FF00>WIN</color>", "- <color=#00FF00>Cool < 1: 0</color>"), (result.txtGameResult.Content, result.txtConditions.Content));
        Assert.False(result.btnReplay!.ActiveSelf || result.btnUnlockAndNext!.ActiveSelf);
        Assert.NotNull(run.World.Scenes.Find<AchievementNotificationItemController>());
        run.Seconds(7);
        Assert.Null(run.World.Scenes.Find<AchievementNotificationItemController>(hidden: true));
        run.Click("NEXT");
        run.Until(() => LevelsInReach() == 2);
        Assert.Empty(run.Errors);
    }

    [Fact]
    public void ALevelThatIsSungToItsEndInVainIsNeitherWonNorLostForBadges()
    {
        first.challengeAchievements[0].filters = [new ScoreFilter { score = 1_000_000, compareModes = CompareMode.MORE_THAN }];
        Start();
        Sing(late: 0);
        AssertEnd(GameResultType.WIN, isDone: false, isPassed: false);
        Assert.Equal("<color=#FF0000>LOSE</color>", run.World.Scenes.Find<ChallengeGameResult>()!.txtGameResult.Content);
        Assert.DoesNotContain(AchievementCollection.Load().AllAchievements, static badge => badge.Collected || badge.Progress.Current > 0);
    }

    /// <summary>In a wide window the sheet lies beside the road, and nothing covers the level that was opened.</summary>
    [Theory]
    [InlineData(720, 1280)]
    [InlineData(1280, 720)]
    public void EnterOpensALevelAndPlaysItAndEscapeLeadsBack(int width, int height)
    {
        (run.Window.Width, run.Window.Height) = (width, height);
        run.Seconds(1);
        Press(Key.Enter);
        Assert.Contains(run.InReach(), static button => button.Object.Name == "Play");
        Press(Key.Escape);
        Assert.DoesNotContain(run.InReach(), static button => button.Object.Name == "Play");
        Press(Key.Enter);
        Press(Key.Enter);
        run.Until(() => run.Scene() == SceneController.SCENE_GAME_CHALLENGE);
        run.Open(SceneController.SCENE_CHALLENGE);
        Press(Key.Escape);
        run.Until(() => run.Scene() == SceneController.SCENE_MODE_SELECT);
    }

    [Fact]
    public void EnterPlaysTheOpenLevelAndNotTheOneWhereTheBoatLies()
    {
        (run.Window.Width, run.Window.Height) = (1280, 720);
        Store.UnlockAll();
        run.World.Scenes.Find<ChallengeController>()!.Show();
        run.Seconds(1);
        Open(second);
        run.Seconds(1);
        Press(Key.Enter);
        run.Until(() => run.Scene() == SceneController.SCENE_GAME_CHALLENGE);
        Assert.Same(second, BaseChallenge.PlayingChallenge);
    }

    /// <summary>What free play has left on the bus must not end the level.</summary>
    [Fact]
    public void AnEarlierSongThatNobodyTookDoesNotEndTheLevel()
    {
        GameActivityCenter.Instance.PushActivity(new FinishedSongActivity(new() { SongId = "rain-check" }));
        GameActivityCenter.Instance.PushActivity(new BrokeChallengeActivity(first, new()));
        Start();
        run.Player = new Robot(run).Play;
        run.Until(() => GameController.THIS is { gameState: GameState.PLAYING } && run.SongTime > 20);
        Assert.Equal((SceneController.SCENE_GAME_CHALLENGE, false), (run.Scene(), Store.IsLevelGotOver("first", "level")));
        Assert.DoesNotContain(run.Log, static line => line.Contains(nameof(PlayingChallengeSongActivity)));
    }

    [Fact]
    public void NothingWakesABrokenPlay()
    {
        Start();
        Sing(late: CoolSeconds, until: () => run.World.Scenes.Find<ChallengeVeil>() is not null);
        run.Input.HasFocus = false;
        run.Frames(2);
        run.Input.HasFocus = true;
        run.Input.KeyDown(Key.Escape);
        run.Frames(10);
        Assert.Empty(run.InReach());
        Assert.Equal(GameState.PAUSE, run.Game.gameState);
        run.Until(() => run.Scene() == SceneController.SCENE_CHALLENGE_GAME_RESULT);
        Assert.Equal(GameResultType.CHALLENGE_BROKEN, DataTransaction.Instance.gameResult);
    }

    [Fact]
    public void AMissingPackLeavesARoadThatPlaysMusicAndAnswers()
    {
        var song = LevelController.ins!.GetSong("rain-check")!;
        (song.isIncludeInBuild, song.weekId) = (false, "nowhere");
        Start();
        run.Until(() => World.Current.Scenes.Find<Toast>() is not null);
        run.Seconds(1);
        Assert.Equal(SceneController.SCENE_CHALLENGE, run.Scene());
        Assert.True(AudioManager2.Instance.audioSourceBGM.IsPlaying);
        Assert.Contains(run.InReach(), static button => button.Object.Name == "Play");
        run.Click("CloseSheet");
        run.Until(() => LevelsInReach() == 1);
    }

    private static GeneralChallenge Buoy(string id, params BaseChallenge[] next) => new()
    {
        id = id,
        nextChallenges = next,
        challengeAchievements =
        [
            new()
            {
                id = "level",
                title = "A Dare",
                songFilter = new() { targetSpecificSong = true, songId = "rain-check" },
                filters = [new CoolFilter { cool = 1, compareModes = CompareMode.LESS_THAN }],
            },
        ],
    };

    private int LevelsInReach() => run.InReach().Count(static button => button.Object.Name == "Level");

    private void Press(Key key)
    {
        run.Input.KeyDown(key);
        run.Frame();
        run.Input.KeyUp(key);
        run.Seconds(0.6);
    }

    private void Open(BaseChallenge buoy) =>
        run.Click("Level", run.World.Scenes.FindAll<ChallengeAchievementItemController>().Find(level => level.ChallengeAchievement == buoy.ChallengeAchievements[0])!.Object);

    private void Start()
    {
        run.Until(() => LevelsInReach() > 0);
        Open(first);
        run.Click("Play");
    }

    /// <param name="late">Seconds after which every note is hit; null hits none and gives up.</param>
    private void Sing(float? late, Func<bool>? until = null)
    {
        run.Until(() => GameController.THIS is { gameState: GameState.PLAYING } || Answer("SING"));
        run.Player = late is { } seconds ? new Robot(run) { Late = seconds }.Play : null;
        run.Until(until ?? (() => run.Scene() == SceneController.SCENE_CHALLENGE_GAME_RESULT || Answer("GIVE UP")), within: 150);
        run.Player = null;
        run.Until(until ?? (() => run.Scene() == SceneController.SCENE_CHALLENGE_GAME_RESULT));
        run.Seconds(until is null ? 1 : 0);
    }

    // After a loss help is offered first, and a boost before the next try.
    private bool Answer(string name)
    {
        run.InReach().Find(button => button.Object.Name == name)?.Click();
        return false;
    }

    private void AssertEnd(GameResultType result, bool isDone, bool isPassed)
    {
        Assert.Equal(
            (result, isDone, isPassed, isDone),
            (DataTransaction.Instance.gameResult, Store.IsLevelGotOver("first", "level"), Store.IsLevelGotOverByAds("first", "level"), first.IsGotOver));
        Assert.False(Store.IsLevelGotOver("second", "level"));
    }
}
