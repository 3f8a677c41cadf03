using System.Text.Json;

namespace Bopster;

/// <summary>One timed event of a stage's chart event texts.</summary>
public sealed record ChartEventRecord(int noteId, string? tag, string? name, string? value1, string? value2, float time, bool mustHit)
{
    /// <summary>Sent or skipped; stays set.</summary>
    public bool fired { get; set; }
}

/// <summary>Holds a stage's timed chart events and hands each to the dispatcher once, when the song has passed its time.</summary>
public sealed class DataEventHandler : Component
{
    private static readonly PerRun<DataEventHandler?> Instance = new(static () => null);

    public static DataEventHandler? ins
    {
        get => Instance.Value;
        private set => Instance.Value = value;
    }

    /// <summary>Events by sections, each an entry among the notes.</summary>
    public TextAsset? asset;

    /// <summary>Events by times.</summary>
    public TextAsset? eventJsonV2;

    /// <summary>Gives the first form the tags of the second.</summary>
    public bool isConvertEventV1ToV2;

    public List<ChartEventRecord> listNoteEventsData = [];
    public List<ChartEventRecord> listNoteEventsDataV2 = [];

    /// <summary>The stage's reactions. While there are none, nothing is sent and the events wait.</summary>
    public List<Zorv.NoteEventItem> listNoteEvents = [];

    public bool isShakePostion = true;
    public bool isShakeRotation;
    public bool isShakeScale;

    /// <summary>Reads both texts anew. A broken first text also leaves out the second.</summary>
    public void PrepareListNoteEvents()
    {
        try
        {
            if (asset is not null)
            {
                listNoteEventsData.Clear();
                ChartEventText.ReadSections(asset.Text, isConvertEventV1ToV2, listNoteEventsData);
            }

            if (eventJsonV2 is not null)
            {
                listNoteEventsDataV2.Clear();
                ChartEventText.ReadGroups(eventJsonV2.Text, listNoteEventsDataV2);
            }
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            Log.Error($"The chart events of {Object} can be read only up to here: {e.Message}");
        }
    }

    /// <summary>Sends every event before this song time that was not sent yet.</summary>
    public void TriggerEvent(float time)
    {
        Pass(listNoteEventsData, time, isSent: true);
        Pass(listNoteEventsDataV2, time, isSent: true);
    }

    /// <summary>Passes over every event before this song time without sending it.</summary>
    public void SkipEventToTime(float time)
    {
        Pass(listNoteEventsData, time, isSent: false);
        Pass(listNoteEventsDataV2, time, isSent: false);
    }

    /// <summary>Lets every event from this song time on be sent once more.</summary>
    public void ReturnEvents(float time)
    {
        foreach (var record in listNoteEventsData.Concat(listNoteEventsDataV2))
        {
            record.fired = record.time < time;
        }
    }

    protected override void OnWake() => ins = this;

    protected override void Start() => PrepareListNoteEvents();

    protected override void Update()
    {
        if (GameController.THIS is { } game && Zorv.EventHandler.ins is not null && listNoteEvents.Count > 0)
        {
            TriggerEvent(game.musicController.GetCurrentTimePlay());
        }
    }

    private static void Pass(List<ChartEventRecord> records, float time, bool isSent)
    {
        for (int i = 0; i < records.Count; i++)
        {
            var record = records[i];
            if (record.fired || record.time >= time)
            {
                continue;
            }

            record.fired = true;
            if (isSent)
            {
                Zorv.EventHandler.ins?.HandleEvent(Zorv.ChartEventType.DATA_MUSIC_TRIGGER, new(record.noteId, record.tag, record.mustHit));
            }
        }
    }
}
