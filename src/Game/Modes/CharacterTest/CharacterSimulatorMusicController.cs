namespace Bopster;

/// <summary>The clock of a song without music: it counts the frames for as long as it runs, and can be moved to any time.</summary>
public sealed class CharacterSimulatorMusicController : MusicController
{
    /// <summary>What still sounds when the last note is over.</summary>
    private const float RingSeconds = 1;

    public float currentTimePlay;
    public bool isPlaying;

    public override float SongSeconds => totalTimePlay;

    public override float ElapsedSeconds => currentTimePlay;

    public override void Init(Song song, GameController controller)
    {
        base.Init(song, controller);
        totalTimePlay = EndOfChart();
    }

    public override void LoadMusic(Song song)
    {
        canStartGame = canGenerateNextNote = true;
        Log.Info("SongAudioLoadFinished");
        gameController.startGame(1);
        musicBeatIndex = levelBeatIndex = 0;
    }

    public override float GetCurrentTimePlay() => currentTimePlay;

    public override void SetTimePlayMusic(float time) => currentTimePlay = time;

    public override void PlayMusic() => isPlaying = true;

    public override void PauseMusic() => isPlaying = false;

    public override bool CheckEndSong() => currentTimePlay > totalTimePlay;

    protected override void Update()
    {
        base.Update();
        if (isPlaying)
        {
            currentTimePlay += Time.FrameSeconds;
        }
    }

    // A chart may end with rows that only change the tempo.
    private float EndOfChart()
    {
        var notes = levelData.segments.SelectMany(static s => s.notes).Select(static row => row.Find(static g => g.note_id >= 0)).OfType<NoteGroup>();
        if (notes.LastOrDefault() is { } last)
        {
            return last.start_time + last.length + RingSeconds;
        }

        Log.Error($"The chart of \"{currentSong.id}\" has no notes.");
        return 0;
    }
}
