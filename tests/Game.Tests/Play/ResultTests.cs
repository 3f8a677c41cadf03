namespace Bopster.Game.Tests.Play;

public class ResultTests
{
    [Theory]
    [InlineData(0, 0, 0, 0, 0, 0, 100, 1)]
    [InlineData(1, 0, 0, 0, 1, 2, 50, 75)]
    [InlineData(2, 1, 0, 0, 0, 3, 91.66, 1)]
    [InlineData(20, 40, 20, 0, 20, 100, 60, 70)]
    [InlineData(90, 10, 0, 0, 0, 100, 97.5, 1)]
    [InlineData(0, 0, 80, 0, 20, 100, 40, 99)]
    public void AccuracyAndRankAreCutOffNotRounded(int perfect, int good, int cool, int bad, int miss, int passed, float accuracy, int top)
    {
        GameController play = new()
        {
            perfectCount = perfect, goodCount = good, coolCount = cool, badCount = bad, missCount = miss, countedPassCount = passed,
        };
        Assert.Equal(accuracy, play.GetAccuracy());
        Assert.Equal(top, play.GetTopPercent());
    }

    /// <summary>The player may close the window before the result is there.</summary>
    [Theory]
    [InlineData("1:0o", 3)]
    [InlineData("1:0o 2:1", 0)]
    public void ASongThatIsOverHasItsStars(string chart, int stars)
    {
        using PlayRun run = new(chart, musicSeconds: 5);
        run.Until(() => run.Game.gameState == GameState.PRE_GAME_OVER);
        Assert.Equal(stars, GameStatic.getHighScoreStar("test-song"));
    }

    [Fact]
    public void AnActivityThatNobodyWantsYetWaitsOverAChangeOfSceneAndComesOnce()
    {
        using GameRun run = new();
        Listener wrong = new OverListener(), right = new WinListener();
        GameActivityCenter.Instance.Register(wrong);
        GameActivityCenter.Instance.PushActivity(new FinishedSongActivity(new MatchRecorder()));
        GameActivityCenter.Instance.PushActivity(new GameOverActivity(new MatchRecorder()));
        run.Frame();
        run.World.Scenes.Load(SceneController.SCENE_HOME);
        run.Frame();
        GameActivityCenter.Instance.Register(right);
        run.Frame();
        run.Frame();
        Assert.Equal(["GameOverActivity"], wrong.Heard);
        Assert.Equal(["FinishedSongActivity"], right.Heard);
        Assert.Empty(GameActivityCenter.Instance.activityQueue);
    }

    [Fact]
    public void HealthNeverRisesByABlowAndRunsOutOnceAtZero()
    {
        using PlayRun run = new("3:0");
        run.Frame();
        int deaths = 0;
        HealthBar bar = new() { MAX_HEALTH = 30, currentHealth = 5 };
        bar.onDie += () => deaths++;
        bar.Decrease(2, 10);
        Assert.Equal(5, bar.currentHealth);
        bar.Decrease(0, 10);
        Assert.Equal(5, bar.currentHealth);
        bar.SetPlayerHealth(12);
        bar.Decrease(5, 10);
        Assert.Equal(10, bar.currentHealth);
        bar.Decrease(20);
        Assert.Equal((0, 1), (bar.currentHealth, deaths));
        bar.Decrease(-4);
        Assert.Equal((4, 1), (bar.currentHealth, deaths));
    }

    private abstract class Listener : IActivityHandler
    {
        public string Id { get; } = Guid.NewGuid().ToString();

        public List<string> Heard { get; } = [];

        public void Handle(GameActivity activity) => Heard.Add(activity.GetType().Name);

        public void Dispose() => GameActivityCenter.Instance.Unregister(this);
    }

    [HandlesActivity(typeof(FinishedSongActivity))]
    private sealed class WinListener : Listener;

    [HandlesActivity(typeof(GameOverActivity))]
    private sealed class OverListener : Listener;
}
