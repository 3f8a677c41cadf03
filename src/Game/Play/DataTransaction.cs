namespace Bopster;

/// <summary>Carries the outcome of a play into the result scene.</summary>
public sealed class DataTransaction : Singleton<DataTransaction>
{
    /// <summary>The last play that was won; the result shows its figures.</summary>
    public MatchRecorder wonRecorder = new();

    /// <summary>The high score that the play has met, in a story the whole night.</summary>
    public int bestBefore;

    /// <summary>Where and by whom the song was sung, whatever the song had planned.</summary>
    public Template? stage;
    public Template? player;
    public Template? opponent;
    public Template? companion;
    public GameResultType gameResult = GameResultType.LOSE;
    public MatchRecorder? matchRecorder;

    /// <summary>How much of the song was sung, from 0 to 1, and how much of it the time before when that was lost as well.</summary>
    public float sungShare;
    public float? sungShareBefore;

    /// <summary>The play that the activities have heard of; a result scene that is loaded again doesn't tell them twice.</summary>
    public MatchRecorder? reportedRecorder;

    /// <summary>The stage's own ending; the game-over screen destroys it.</summary>
    public Animator? animCustomGameOver;
    public BrokeChallengeContext? onBrokeChallengeContext;
    public FinishedSongActivity? onFinishedSongActivity;

    public float gameAccuracy => wonRecorder.Accuracy;

    public int topPercent => wonRecorder.Rating;

    public int perfectCount => wonRecorder.PerfectCount;

    public int goodCount => wonRecorder.GoodCount;

    public int coolCount => wonRecorder.CoolCount;

    public int badCount => wonRecorder.BadCount;

    public int missCount => wonRecorder.MissCount;
}
