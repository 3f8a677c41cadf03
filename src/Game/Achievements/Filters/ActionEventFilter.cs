namespace Bopster;

/// <summary>A stage animation reaches the moment of this name.</summary>
public sealed class ActionEventFilter : BaseAchievementFilter
{
    public string eventId = "";

    public override AchievementProgress Progress => AchievementProgress.CreateEmpty();

    public override string Description => "Hit " + eventId;

    public override bool Match(IActivityData? data) => data is ActionEventContext context && context.Event.EventId == eventId;
}
