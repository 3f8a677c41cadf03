namespace Bopster;

/// <summary>A condition on a play that has ended, won or lost, and that nothing else can meet.</summary>
public abstract class PlayFilter : BaseAchievementFilter
{
    public override AchievementProgress Progress => AchievementProgress.CreateEmpty();

    public sealed override bool Match(IActivityData? data) => data is FinishedSongContext context && IsMetBy(context.MatchRecorder);

    protected abstract bool IsMetBy(MatchRecorder record);
}

/// <summary>A condition on how well a song is sung. Beside a running song it shows its state, and may find out that it can't be met any more.</summary>
public abstract class CheckerFilter : PlayFilter, IChallengeChecker
{
    public virtual bool IsBroke(MatchRecorder matchRecorder) => false;

    public abstract string LiveUpdate(MatchRecorder matchRecorder);

    public virtual string EndUpdate(FinishedSongContext context) => LiveUpdate(context.MatchRecorder);

    protected static string Line(bool isMet, string text) => $"<color={(isMet ? TextColors.Green : TextColors.Red)}>{text}</color>";
}
