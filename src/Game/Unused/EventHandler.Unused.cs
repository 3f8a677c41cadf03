namespace Bopster.Zorv;

/// <content>What the game's design names and nothing needs.</content>
public sealed partial class EventHandler
{
    public List<EventItem> events = [];

    public EventItem? GetEvent(ChartEventType type, in ChartEventData data) => Find(type, data);

    public void AppendEventListener(IReadOnlyList<EventItem> items) => events.AddRange(items);

    public void SampleEvent() => Log.Info("Trigger Sample Event");
}
