namespace Bopster;

/// <summary>One note of a chart. Its first entry of a row remembers whether the row was handed out.</summary>
public sealed class NoteInfo(int id, float volume, float time, float length, int offsetTime, float subSizeY)
{
    /// <summary>Seconds of song time.</summary>
    public float time = time;
    public int id = id;
    public float volume = volume;

    /// <summary>Seconds.</summary>
    public float length = length;
    public int offsetTime = offsetTime;
    public float subSizeY = subSizeY;
    public bool isSpawned;

    public void Reset() => isSpawned = false;
}

/// <summary>
/// What one lane does at one moment of a chart. The members have the names of the chart's keys.
/// </summary>
public sealed class NoteGroup
{
    public int num;

    /// <summary>The lane is this number modulo 4; a negative one makes no note.</summary>
    public int note_id;

    /// <summary>True for the player's side, before sides are swapped.</summary>
    public bool mustHitSection;

    /// <summary>Selects a special kind of note; "" for a plain one.</summary>
    public string note_tag = "";

    /// <summary>Seconds for which the note is held; 0 for a tap.</summary>
    public float length;
    public float size_y;

    /// <summary>Seconds of song time.</summary>
    public float start_time;
    public float speed;
    public List<NoteInfo> notes = new(1);
    public List<NoteInfo> extra_notes = [];

    /// <summary>Above 0: the tempo from here on.</summary>
    public int bpm = -1;
    public int midi;
}

/// <summary>A part of a chart: rows in the order of time, each with the groups that fall due together.</summary>
public sealed class ChartSegment
{
    public int start_time;
    public int end_time;
    public float speed;
    public int offset_time;
    public object? segment_name;
    public List<List<NoteGroup>> notes = [];
}

/// <summary>How many notes a chart has for each side; a long note counts for several units.</summary>
public sealed record SongNoteSummary(int PlayerNoteUnits, int OpponentNoteUnits, int PlayerNoteCount, int OpponentNoteCount);
