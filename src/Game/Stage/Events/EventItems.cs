namespace Bopster.Zorv;

/// <summary>What happened in a play, or what an item answers.</summary>
public enum ChartEventType
{
    GENERATE_NOTE = 0,
    TOUCHED_NOTE = 1,
    DATA_MUSIC_TRIGGER = 2,
    MISS_NOTE = 3,
}

/// <summary>What the play does when the song reaches a matched chart event.</summary>
public enum NoteEventTriggerType
{
    None = 0,
    Add_Camera_Zoom = 1,
    Play_Animation = 2,
    Change_Character = 3,
    Lyric = 4,
    Screen_Shake = 5,
    Change_Scroll_Speed = 6,
}

/// <summary>What an item is matched against: the note's or chart event's id, tag and side.</summary>
public readonly record struct ChartEventData(int NoteId, string? NoteTag, bool MustHitSection);

/// <summary>A reaction that a stage has ready for one type of happening.</summary>
public class EventItem
{
    public ChartEventType eventType;

    /// <summary>Runs when the item acts.</summary>
    public Action? onTrigger;

    /// <summary>Seconds between the happening and the reaction; 0 or less acts at once.</summary>
    public float delayTime;
}

/// <summary>A reaction to notes or chart events with a certain id, tag and side.</summary>
public sealed class NoteEventItem : EventItem
{
    public int noteID;
    public string? noteTag;
    public string? eventName;
    public string? eventData1;
    public string? eventData2;
    public string? mappingEventData1;
    public string? mappingEventData2;
    public bool mustHitSection;
    public NoteEventTriggerType triggerType;

    /// <summary>The note that matches is not made.</summary>
    public bool ignoreGenerateNote;

    public NoteEventItem()
    {
    }

    public NoteEventItem(int noteID, string? noteTag, string? eventName, string? eventData1, string? eventData2, bool mustHitSection, ChartEventType eventType)
    {
        this.noteID = noteID;
        this.noteTag = noteTag;
        this.eventName = eventName;
        this.eventData1 = mappingEventData1 = eventData1;
        this.eventData2 = mappingEventData2 = eventData2;
        this.mustHitSection = mustHitSection;
        this.eventType = eventType;
        triggerType = TriggerOf(eventName);
    }

    // Enum.TryParse would take numbers and lists of names as well.
    private static NoteEventTriggerType TriggerOf(string? eventName)
    {
        string wanted = eventName?.Replace(' ', '_') ?? "";
        return Enum.GetValues<NoteEventTriggerType>().FirstOrDefault(t => t.ToString() == wanted);
    }
}
