namespace Bopster;

/// <summary>Carries the outcome of a play into the result scene. The numbers are those of the last play that was won.</summary>
public sealed class DataTransaction : Singleton<DataTransaction>
{
    public float gameAccuracy;
    public int topPercent;

    /// <summary>The high score that the play has met.</summary>
    public int bestBefore;
    public int perfectCount;
    public int goodCount;
    public int coolCount;
    public int badCount;
    public int missCount;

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
}
