namespace Bopster;

/// <summary>Hears of a note that was hit; null for a miss or a wrong press.</summary>
public delegate void BoxEventHandler(BoxBase? box);

/// <summary>
/// Runs one play of a song: the stage, the song clock, the notes, the touches, the judgements and the way out.
/// A play mode derives from it and overrides operations; every call inside goes through them.
/// Each file of this class tells one subject; this one holds what they share.
/// </summary>
public partial class GameController : SceneController
{
    /// <summary>A note that is drawn at least this long is held; a shorter one is tapped.</summary>
    public const float DEFAULT_BOX_SIZE_OF_NOTE_SINGLE = 2.8f;

    /// <summary>How far from the line a note may be, early or late. At <see cref="GameSettings.NOTE_SPEED"/> that is 80, 120 and 144 milliseconds.</summary>
    public const float JUDGE_RATIO_PERFECT = 0.5f;
    public const float JUDGE_RATIO_GOOD = 0.75f;
    public const float JUDGE_RATIO_COOL = 0.9f;

    public static readonly int SCORE_TOUCHED_PERFECT = 3;
    public static readonly int SCORE_TOUCHED_GOOD = 2;
    public static readonly int SCORE_TOUCHED_COOL = 1;

    private static readonly PerRun<GameController?> Current = new(static () => null);
    private static readonly PerRun<bool> Undying = new(static () => false);

    public MusicController musicController = null!;
    public GameUI gameUI = null!;

    /// <summary>The stage on which the song is played.</summary>
    public MapData mapData = null!;

    /// <summary>Parent of what appears over the lanes for a moment.</summary>
    public SceneObject worldGame = null!;

    /// <summary>Two players, each with lanes of their own; a sprite mask of the scene covers the upper half of the picture.</summary>
    public bool isTwoBopsterMode;
    public float safePositionY = 1000;

    /// <summary>The play that runs now; null outside a play scene.</summary>
    public static GameController? THIS => Current.Value;

    /// <summary>While set, misses and the stage take no health; the opponent's notes still do.</summary>
    public static bool notDie
    {
        get => Undying.Value;
        set => Undying.Value = value;
    }

    /// <summary>A note was hit.</summary>
    public event BoxEventHandler? onTouchBox;

    /// <summary>A note was missed or an empty lane pressed.</summary>
    public event BoxEventHandler? onMissOrWrongTapBox;

    public bool isPlaying() => gameState == GameState.PLAYING;

    protected override void OnWake()
    {
        base.OnWake();
        Current.Value = this;
        InputState.Shared.FocusChanged += OnWindowFocus;
        Screen.Shared.Resized += OnWindowResized;
    }

    protected override void OnDestroy()
    {
        InputState.Shared.FocusChanged -= OnWindowFocus;
        Screen.Shared.Resized -= OnWindowResized;
        Tween.Stop(Object);
        ActiveBoostFlags.ClearAll();
        if (musicController.IsAlive())
        {
            musicController.Dispose();
        }
    }
}
