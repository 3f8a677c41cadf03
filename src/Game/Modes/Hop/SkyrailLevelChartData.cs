namespace Bopster;

/// <summary>One note of the hop mode: a tile on which the ball lands, or a note that the opponent sings.</summary>
public sealed class SkyrailTileNote
{
    /// <summary>The place in the chart's list.</summary>
    public int index;

    /// <summary>Seconds of song time.</summary>
    public float time;

    /// <summary>Already handed out.</summary>
    public bool used;

    public int lane;
    public bool mustHitSection;

    /// <summary>Which of its side's singers sing it; "" for the main one.</summary>
    public string noteTag = "";

    /// <summary>Seconds; each part of a long note has the length of the whole.</summary>
    public float length;

    /// <summary>The second or a later part of a long note.</summary>
    public bool isContinuation;
    public bool isLastPart;
    public SkyrailTileNote? previous;
    public SkyrailTileNote? next;

    /// <summary>The tile has reached the perfect line.</summary>
    public bool passed;
}

/// <summary>A chart as the hop mode needs it: one flat list in the order of time, with long notes cut into chains of tiles.</summary>
public sealed class SkyrailLevelChartData : LevelChartData
{
    public List<SkyrailTileNote> tileNotes = [];

    /// <summary>The groups of the chart with which another tempo begins.</summary>
    public List<NoteGroup> tempoChanges = [];

    public SkyrailLevelChartData(string songId, string fileName)
    {
        Log.Info("Load file name " + fileName);
        Read(songId, FindDownloaded(fileName) ?? FindPackaged("Level/" + fileName) ?? "");
        foreach (var group in segments.SelectMany(s => s.notes).SelectMany(row => row))
        {
            if (group.bpm > 0)
            {
                tempoChanges.Add(group);
            }

            if (group.note_id >= 0)
            {
                AddTiles(group);
            }
        }

        segments = [];

        // While a long note lasts, others begin.
        tileNotes = [.. tileNotes.OrderBy(static tile => tile.time)];
        for (int i = 0; i < tileNotes.Count; i++)
        {
            tileNotes[i].index = i;
            tileNotes[i].previous = i > 0 ? tileNotes[i - 1] : null;
            tileNotes[i].next = i + 1 < tileNotes.Count ? tileNotes[i + 1] : null;
        }
    }

    /// <summary>Gives every tile to the other side.</summary>
    public void SwapSides()
    {
        foreach (var tile in tileNotes)
        {
            tile.mustHitSection = !tile.mustHitSection;
        }
    }

    // All in floats: with doubles a hold of 0.6 s gives two tiles instead of three.
    private void AddTiles(NoteGroup group)
    {
        const float Step = SkyrailTuning.LONG_NOTE_STEP;
        int parts = group.length < 2 * Step ? 1 : (int)(group.length / Step);
        for (int i = 0; i < parts; i++)
        {
            tileNotes.Add(new SkyrailTileNote
            {
                time = group.start_time + (Step * i),
                lane = group.note_id,
                mustHitSection = group.mustHitSection,
                noteTag = group.note_tag.Replace("\"", "", StringComparison.Ordinal),
                length = group.length,
                isContinuation = i > 0,
                isLastPart = parts > 1 && i == parts - 1,
            });
        }
    }
}
