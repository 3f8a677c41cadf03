namespace Bopster;

/// <summary>One condition of an achievement or a challenge level.</summary>
public interface IAchievementFilter
{
    AchievementProgress Progress { get; }

    /// <summary>Whether what has happened meets the condition. A condition that counts steps here, so each happening is shown to it once.</summary>
    bool Match(IActivityData? data);
}

/// <summary>A condition that a challenge level shows while its song is sung.</summary>
public interface IChallengeChecker
{
    /// <summary>However the song goes on, the condition can't be met any more.</summary>
    bool IsBroke(MatchRecorder matchRecorder);

    /// <summary>Its line beside the running song, green as long as the condition is met.</summary>
    string LiveUpdate(MatchRecorder matchRecorder);

    /// <summary>Its line on the result.</summary>
    string EndUpdate(FinishedSongContext context);
}

/// <summary>A condition that knows what keywords such as "~songName~" stand for.</summary>
public interface IKeywordFilter
{
    string ReplaceKeywords(string text);
}

/// <summary>A condition that can show whom it is about.</summary>
public interface IAvatarFilter
{
    Sprite? Icon { get; }
}

/// <summary>
/// The base of all conditions. Whoever lists one sets its own id on it before each <see cref="Match"/> and <see cref="Progress"/>,
/// and asks every condition of the list, also after one wasn't met: those that count have to see everything.
/// </summary>
public abstract class BaseAchievementFilter : IAchievementFilter
{
    protected string achievementId = "";

    public abstract AchievementProgress Progress { get; }

    /// <summary>One line that tells the player the condition.</summary>
    public abstract string Description { get; }

    public virtual bool IsAvatarAchievementFilter => this is IAvatarFilter;

    public abstract bool Match(IActivityData? data);

    public void SetAchievementId(string id) => achievementId = id;
}
