namespace Bopster;

/// <summary>A buoy of the road: some levels, and the buoys that one won level opens.</summary>
public abstract class BaseChallenge : IChallenge
{
    private static readonly PerRun<BaseChallenge?> LastChallenge = new(static () => null);
    private static readonly PerRun<ChallengeAchievement?> LastLevel = new(static () => null);
    private static readonly PerRun<float> LastScroll = new(static () => 0);

    public string id = "";
    public ChallengeAchievement[] challengeAchievements = [];
    public BaseChallenge?[] nextChallenges = [];

    /// <summary>The buoy and the level that were started last; null until one was.</summary>
    public static BaseChallenge? PlayingChallenge => LastChallenge.Value;

    public static ChallengeAchievement? PlayingChallengeAchievement => LastLevel.Value;

    /// <summary>Where the road stood when a level was looked at last: 1 at its start, 0 at its end.</summary>
    public static float VerticalMapScrollValue
    {
        get => LastScroll.Value;
        set => LastScroll.Value = value;
    }

    public string Id => id;

    public ChallengeAchievement[] ChallengeAchievements => challengeAchievements;

    public BaseChallenge[] NextChallenges => [.. nextChallenges.OfType<BaseChallenge>()];

    public bool HasNextChallenge => Array.Exists(nextChallenges, static next => next is not null);

    /// <summary>The way here is open. The road writes it whenever it is built.</summary>
    public bool CanPlay { get; set; }

    public bool Locked => !CanPlay && !IsGotOver;

    public bool IsGotOver => Array.Exists(challengeAchievements, level => level.IsLevelGotOver(id)) || StorageRegistry.Instance.GetChallengeStore().IsAllUnlocked();

    public virtual void SetPlaying(ChallengeAchievement level) => (LastChallenge.Value, LastLevel.Value) = (this, level);

    /// <summary>Asks the level that is being played, and keeps it as won when the play has met it.</summary>
    public virtual bool Match(IActivity? activity)
    {
        if (PlayingChallengeAchievement is not { } level || !level.Match(activity))
        {
            return false;
        }

        level.MarkGotOver(id);
        TrackingHub.Instance.ChallengeTracker.OnChallengeCollected(PlayingChallenge?.Id, level.Id);
        return true;
    }

    public virtual bool IsBroke(MatchRecorder matchRecorder) => PlayingChallengeAchievement?.IsBroke(matchRecorder) ?? false;
}

public sealed class GeneralChallenge : BaseChallenge;
