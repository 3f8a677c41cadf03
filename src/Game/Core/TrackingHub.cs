namespace Bopster;

/// <summary>Marks what turns a fact of the game into an event.</summary>
public interface ITrackingEvent;

public interface IChallengeEvent : ITrackingEvent
{
    void OnStartedChallenge(string? challengeId, string? levelId);

    void OnChallengeCollected(string? challengeId, string? levelId);

    void OnWatchAdsToGetOver(string? challengeId, string? levelId);

    void OnWatchAdsToPlay(string? challengeId, string? levelId);

    void OnChallengeFailed(string? challengeId, string? levelId);

    void OnBrokeChallengePlaying(string? challengeId, string? levelId);

    void OnBrokeChallengeEndGame(string? challengeId, string? levelId);
}

public interface IBannerAdsEvent : ITrackingEvent
{
    void OnBannerClick(string? adsId);
}

public interface ICustomGameEvent : ITrackingEvent
{
    void OnCollectedAchievement(string? achievementId);

    void OnProgressionStart(string progressionId);

    void OnProgressionComplete(string progressionId, int score);

    void OnProgressionFail(string progressionId, int score);
}

/// <summary>The one place through which the game reports what happens in it, without knowing how that is recorded.</summary>
public sealed class TrackingHub
{
    private static readonly PerRun<TrackingHub> Current = new(static () => new TrackingHub());

    private TrackingHub()
    {
    }

    public static TrackingHub Instance => Current.Value;

    public IChallengeEvent ChallengeTracker { get; set; } = new EventTrackerA();

    public IBannerAdsEvent BannerAdsTracker { get; set; } = new EventTrackerB();

    public ICustomGameEvent CustomGameTracker { get; set; } = new EventTrackerC();
}

public sealed class EventTrackerA : IChallengeEvent
{
    public void OnStartedChallenge(string? challengeId, string? levelId) => Report("OnStartedChallenge", challengeId, levelId);

    public void OnChallengeCollected(string? challengeId, string? levelId) => Report("OnChallengeCollected", challengeId, levelId);

    public void OnWatchAdsToGetOver(string? challengeId, string? levelId) => Report("OnWatchAdsToGetOver", challengeId, levelId);

    public void OnWatchAdsToPlay(string? challengeId, string? levelId) => Report("OnWatchAdsToPlay", challengeId, levelId);

    public void OnChallengeFailed(string? challengeId, string? levelId) => Report("OnChallengeFailed", challengeId, levelId);

    public void OnBrokeChallengePlaying(string? challengeId, string? levelId) => Report("OnBrokeChallenge", challengeId, levelId + ":playing");

    public void OnBrokeChallengeEndGame(string? challengeId, string? levelId) => Report("OnBrokeChallenge", challengeId, levelId + ":endGame");

    private static void Report(string fact, string? challengeId, string? levelId) =>
        Analytics.Design($"IChallengeEvent:{fact}:{challengeId}:{levelId}");
}

public sealed class EventTrackerB : IBannerAdsEvent
{
    public void OnBannerClick(string? adsId) => Analytics.Design("BannerAds:Click-" + adsId);
}

public sealed class EventTrackerC : ICustomGameEvent
{
    public void OnCollectedAchievement(string? achievementId) =>
        Analytics.Design("ICustomGameEvent:OnCollectedAchievement:" + achievementId);

    public void OnProgressionStart(string progressionId) => Analytics.Progression(ProgressionStatus.Start, progressionId);

    public void OnProgressionComplete(string progressionId, int score) =>
        Analytics.Progression(ProgressionStatus.Complete, progressionId, score);

    public void OnProgressionFail(string progressionId, int score) => Analytics.Progression(ProgressionStatus.Fail, progressionId, score);
}
