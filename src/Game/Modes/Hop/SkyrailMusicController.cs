namespace Bopster.Skyrail;

/// <summary>
/// The song clock of the hop mode. Its chart is one list of tile notes, on which two walks go: one hands out the player's notes as
/// fast as platforms are wanted, the other the opponent's when the music has come to them.
/// </summary>
public sealed class SkyrailMusicController : MusicController
{
    /// <summary>The opponent's note that was handed out last.</summary>
    public int currentOpNoteIndex;

    /// <summary>
    /// Seconds by which the ball lands, and the opponent sings, after a note's time in the chart: then it is heard. Players whose sound
    /// comes late have set how much.
    /// </summary>
    public static float ArrivalDelay => SkyrailTuning.PLATFORM_TIME_OFFSET + (SettingController.timeNoteDelay / 1000);

    public SkyrailLevelChartData Chart => (SkyrailLevelChartData)levelData;

    public override bool HasNotesLeft =>
        Chart.tileNotes is [.., var last] && GetCurrentTimePlay() <= last.time + ArrivalDelay;

    public override void Init(Song song, GameController controller)
    {
        base.Init(song, controller);
        foreach (var group in Chart.tempoChanges)
        {
            ChangeBPM(group.bpm, group.start_time);
        }
    }

    public override void LoadLevelData(Song song)
    {
        levelData = new SkyrailLevelChartData(song.id, song.GetFileName() + LevelController.ins?.DifficultySuffix);
    }

    /// <summary>Puts music and walks back to the beginning. Whether there is music to play at all doesn't change.</summary>
    public override void resetData()
    {
        currentOpNoteIndex = 0;
        canGenerateNextNote = true;
        SetTimePlayMusic(levelData.startTime);
        currentNoteIndex = -1;
        foreach (var note in Chart.tileNotes)
        {
            note.used = false;
            if (note.time < levelData.startTime)
            {
                currentNoteIndex = note.index;
            }
        }
    }

    /// <summary>When the music goes back, the walks stay: the ball returns to its platform, and the road ahead of it is laid already.</summary>
    public override int ReturnNotes(float time) => 0;

    /// <summary>The next note of a side, whenever it falls due; null when there is none left.</summary>
    public SkyrailTileNote? GetNextNote(bool side)
    {
        if (GetNextNoteTemp(side) is not { } note)
        {
            return null;
        }

        note.used = true;
        currentNoteIndex = note.index;
        return note;
    }

    /// <summary>The same note, which then still comes.</summary>
    public SkyrailTileNote? GetNextNoteTemp(bool side)
    {
        var notes = Chart.tileNotes;
        for (int i = currentNoteIndex + 1; i < notes.Count; i++)
        {
            if (notes[i].mustHitSection == side && !notes[i].used)
            {
                return notes[i];
            }
        }

        return null;
    }

    /// <summary>The next note of the other side that lies before a time, at most one in a call.</summary>
    public SkyrailTileNote? GetOpNoteByTime(float time, bool side)
    {
        var notes = Chart.tileNotes;
        for (int i = currentOpNoteIndex; i < notes.Count && notes[i].time < time; i++)
        {
            if (notes[i].mustHitSection != side && !notes[i].used)
            {
                notes[i].used = true;
                currentOpNoteIndex = i;
                return notes[i];
            }
        }

        return null;
    }
}
