using System.Collections;

namespace Bopster.Skyrail;

/// <summary>Holds the road together: begins a run, starts the ball with the music, and tells what a landing is worth.</summary>
public sealed class SkyrailGameManager : Component
{
    /// <summary>A perfect landing sends out so many rings, one after another.</summary>
    private const int PerfectRings = 3;
    private const float RingPause = 0.08f;

    private static readonly PerRun<SkyrailGameManager?> Current = new(static () => null);

    public Player player = null!;
    public LevelGenerator levelGenerator = null!;
    public GameTheme gameTheme = null!;
    public Pool roundRingPool = null!;
    public SkyrailGameController gameController = null!;

    private Routine? start;
    private int ringsLeft;
    private float sinceRing;

    /// <summary>The one of the play scene that runs now.</summary>
    public static SkyrailGameManager? ins => Current.Value;

    public void InitGame() => ResetGame();

    public void Replay() => ResetGame();

    /// <summary>Lets the music play, and the ball leave with it.</summary>
    public void StartGame()
    {
        start?.Stop();
        start = StartRoutine(StartBall());
    }

    /// <summary>Judges a landing by its distance from the middle of the platform.</summary>
    public void AddScore(float distance)
    {
        var (state, points) = distance switch
        {
            <= SkyrailTuning.PERFECT_DISTANCE => (BoxState.PERFECT, SkyrailTuning.POINTS_PERFECT),
            <= SkyrailTuning.GOOD_DISTANCE => (BoxState.GOOD, SkyrailTuning.POINTS_GOOD),
            <= SkyrailTuning.COOL_DISTANCE => (BoxState.COOL, SkyrailTuning.POINTS_COOL),
            _ => (BoxState.BAD, SkyrailTuning.POINTS_BAD),
        };
        SendRing(player.Landing);
        (ringsLeft, sinceRing) = (state == BoxState.PERFECT ? PerfectRings - 1 : 0, 0);

        // The display shows the accuracy together with the score.
        gameController.PlayBoxTouchedEffectTextByState(state);
        gameController.updateScore(gameController.score + points);
    }

    /// <summary>Lets a ring run over the water.</summary>
    public void SendRing(Vector3 place)
    {
        var ring = roundRingPool.GetItem;
        ring.Transform.Position = place;
        ring.Get<RoundRingEffect>()!.Init(roundRingPool, gameTheme.currentGameColor);
    }

    protected override void OnWake() => Current.Value = this;

    protected override void Update()
    {
        sinceRing += Time.FrameSeconds;
        if (ringsLeft > 0 && sinceRing >= RingPause)
        {
            ringsLeft--;
            sinceRing = 0;
            SendRing(player.Landing);
        }
    }

    private void ResetGame()
    {
        start?.Stop();
        gameController.musicController.resetData();
        levelGenerator.Init();
        player.Reset();
        gameTheme.RandomTheme();
    }

    private IEnumerator StartBall()
    {
        var music = gameController.musicController;
        music.PlayMusic();
        yield return Wait.Until(() => music.GetCurrentTimePlay() > music.levelData.startTime);
        player.StartMoving();
    }
}
