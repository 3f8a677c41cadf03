namespace Bopster.Zorv;

/// <summary>
/// Brings what happens in a play together with the reactions that the stage has ready. The first item that matches
/// answers, also when it acts later.
/// </summary>
public sealed partial class EventHandler : Component
{
    /// <summary>As an item's note id: any note.</summary>
    public const int ID_FOR_ALL_NOTE = -2;

    private static readonly PerRun<EventHandler?> Instance = new(static () => null);

    public static EventHandler? ins
    {
        get => Instance.Value;
        private set => Instance.Value = value;
    }
    public List<NoteEventItem> noteEvents = [];

    /// <summary>
    /// True when an item has taken the happening over, also when it acts later. For a note about to be made: whether it
    /// shall not be made.
    /// </summary>
    public bool HandleEvent(ChartEventType type, in ChartEventData data)
    {
        if (Find(type, data) is not { } item)
        {
            return false;
        }

        Act(item);
        return type != ChartEventType.GENERATE_NOTE || item.ignoreGenerateNote;
    }

    /// <summary>Lets the running play do what the item asks for.</summary>
    public void HandleEvent(NoteEventItem item) => GameController.THIS?.HandleEvent(item);

    public void AppendNoteEventListener(IReadOnlyList<NoteEventItem> items) => noteEvents.AddRange(items);

    /// <summary>
    /// For modes in which nobody could tell who has hit or missed a tagged note: what the stage answers to it happens by itself, and the
    /// note is not made.
    /// </summary>
    public void AnswerForTaggedNotes()
    {
        foreach (var item in noteEvents)
        {
            if (item.eventType is ChartEventType.TOUCHED_NOTE or ChartEventType.MISS_NOTE && !string.IsNullOrEmpty(item.noteTag))
            {
                (item.eventType, item.ignoreGenerateNote) = (ChartEventType.GENERATE_NOTE, true);
            }
        }
    }

    protected override void OnWake() => ins = this;

    private void Act(NoteEventItem item)
    {
        if (item.delayTime > 0)
        {
            ActLater(item);
        }
        else
        {
            Answer(item);
        }
    }

    // Apart from the above, so that only what waits takes memory for its action.
    private void ActLater(NoteEventItem item) => StartRoutine(DelayedCall.WaitAndRun(item.delayTime, () => Answer(item)));

    private void Answer(NoteEventItem item)
    {
        if (item.eventType == ChartEventType.DATA_MUSIC_TRIGGER)
        {
            HandleEvent(item);
        }
        else
        {
            item.onTrigger.Raise();
        }
    }

    private NoteEventItem? Find(ChartEventType type, in ChartEventData data)
    {
        foreach (var item in noteEvents)
        {
            if (item.eventType == type
                && (item.noteID == ID_FOR_ALL_NOTE || item.noteID == data.NoteId)
                && item.noteTag == data.NoteTag
                && item.mustHitSection == data.MustHitSection)
            {
                return item;
            }
        }

        return null;
    }
}
