namespace Bopster;

/// <summary>
/// The song clock of a play. It loads chart and music, tells the song time, raises the beat in time with the music, and hands
/// out the rows of the chart as they fall due. All times are seconds of the song.
/// </summary>
public partial class MusicController : BPMTick
{
    /// <summary>No new notes come in the last second.</summary>
    private const float QuietEnd = 1;

    /// <summary>The song counts as over this long, and two frames, before its end: the music must not fall silent first.</summary>
    private const float EndMargin = 0.1f;

    /// <summary>Before the music has played this long, the beat follows the scene.</summary>
    private const float MusicHasBegun = 0.1f;

    /// <summary>A beat that is over by this many seconds, as after a jump in the music, is not shown: it would look like a wrong one.</summary>
    private const float LatestBeat = 0.12f;

    /// <summary>A change of tempo so close to a beat, in beats, falls on it: charts round times and tempos.</summary>
    private const double SameBeat = 0.1;

    /// <summary>Seconds of the silence before a song of the player's own that are kept.</summary>
    private const float Breath = 0.5f;

    private readonly List<TempoChange> tempoChanges = [];

    public GameController gameController = null!;
    public LevelChartData levelData = new();

    /// <summary>The row that comes out next.</summary>
    public int currentSegmentIndex;
    public int currentNoteIndex;

    /// <summary>The music is there.</summary>
    public bool canStartGame;
    public bool canGenerateNextNote;
    public float totalTimePlay;
    public Song currentSong = null!;
    public MusicPlayer musicPlayer = null!;

    /// <summary>The next beat counted on the music, and on the scene's own time.</summary>
    public int musicBeatIndex;
    public int levelBeatIndex;

    public delegate void BPMTickHandler(int bpm);

    /// <summary>The beat, for singers and everything else that isn't on the list.</summary>
    public event BPMTickHandler? onBPMTick;

    public virtual bool HasNotesLeft => NextRow() is not null;

    /// <summary>A song may begin and end within its sound. One of the player's own begins just before something can be heard.</summary>
    public float StartSeconds => LevelController.ins?.customSongData is { } own ? Math.Max(0, own.Silence - Breath) : currentSong.startTime;

    public virtual float SongSeconds => EndSeconds - StartSeconds;

    public virtual float ElapsedSeconds => GetCurrentTimePlay() - StartSeconds;

    private float EndSeconds => currentSong.endTime > 0 ? currentSong.endTime : musicPlayer.GetLength();

    /// <summary>Takes over a song: its chart, its tempo, and the player that suits the stage.</summary>
    public virtual void Init(Song song, GameController controller)
    {
        song.LogInfo();
        gameController = controller;
        currentSong = song;
        LoadLevelData(song);
        bpm = levelData.bpm;
        resetData();
        if (controller.mapData.videoPlayer is { } video)
        {
            musicPlayer = video.Get<YoutubeVideoPlayer>() ?? (MusicPlayer)Object.Add<MusicVideoPlayer>();
        }
    }

    public virtual void LoadLevelData(Song song) =>
        levelData = new LevelChartData(song.id, song.GetFileName() + LevelController.ins?.DifficultySuffix, gameController.mapData);

    /// <summary>Starts loading the music; the play starts when it is there.</summary>
    public virtual void LoadMusic(Song song)
    {
        Log.Info("StartLoadMusic :: " + Time.RealNow);
        musicPlayer.onLoadMusicCompleted += OnMusicLoaded;
        musicPlayer.onLoadMusicError += OnMusicLoadError;
        if (LevelController.ins?.customAudioClip is { } own)
        {
            musicPlayer.LoadSongAudio(song, own);
        }
        else
        {
            musicPlayer.LoadSongAudio(song, gameController.mapData);
        }
    }

    public virtual void OnMusicLoaded()
    {
        canStartGame = canGenerateNextNote = true;
        totalTimePlay = musicPlayer.GetLength();
        if (StartSeconds > 0)
        {
            gameController.SkipTime(StartSeconds);
        }

        Log.Info("SongAudioLoadFinished");
        Log.Info($"totalTime :: {totalTimePlay} -- startTime :: {musicPlayer.GetTime()}");
        gameController.startGame(1);
        musicBeatIndex = levelBeatIndex = 0;
    }

    /// <summary>Puts the chart back to its first row.</summary>
    public virtual void resetData()
    {
        ReturnAllNotes();
        canStartGame = false;
        canGenerateNextNote = true;
        Log.Info("Reset music controller");
    }

    /// <summary>
    /// The next row when it is due, at most one in a call. Rows are handed out once, as they lie in the chart.
    /// </summary>
    /// <param name="isBonus">Meant for rows outside the song; there are none.</param>
    public virtual List<NoteGroup>? getNextNotes(bool isBonus, float time)
    {
        if (isBonus || NextRow() is not { } row || row[0].notes is [{ isSpawned: true }, ..] || time < row[0].start_time)
        {
            return null;
        }

        PassRow(row);
        return row;
    }

    /// <summary>Passes over every row that is due by a time.</summary>
    public void SkipNoteToTime(float time)
    {
        while (NextRow() is { } row && time >= row[0].start_time)
        {
            PassRow(row);
        }
    }

    /// <summary>Lets every row that comes after a time fall due again, and tells how many notes that gives back.</summary>
    public virtual int ReturnNotes(float time)
    {
        int passed = CountPassedNotes();
        ReturnAllNotes();
        SkipNoteToTime(time);
        canGenerateNextNote = true;
        return passed - CountPassedNotes();
    }

    /// <summary>True when the song is over; the music is paused then.</summary>
    public virtual bool CheckEndSong()
    {
        float end = EndSeconds - (2 * Time.FrameSeconds) - EndMargin;
        float now = musicPlayer.GetTime();
        if (now > end - QuietEnd)
        {
            canGenerateNextNote = false;
        }

        if (now < end)
        {
            return false;
        }

        PauseMusic();
        return true;
    }

    public virtual float GetCurrentTimePlay() => musicPlayer.GetTime();

    /// <summary>Moves the music alone; the rows between still come out.</summary>
    public virtual void SetTimePlayMusic(float time) => musicPlayer.ChangeTime(time);

    public virtual void PlayMusic() => musicPlayer.Play();

    public virtual void PauseMusic() => musicPlayer.Pause();

    public virtual bool CanStartGame() => canStartGame;

    public virtual void SetCanStartGame(bool can) => canStartGame = can;

    public virtual bool CanGenerateNextNote() => canGenerateNextNote;

    public virtual void SetCanGenerateNextNote(bool can) => canGenerateNextNote = can;

    /// <summary>From a time of the chart on, the beats count on in another tempo. Changes are named in the order of their times.</summary>
    public void ChangeBPM(int bpm, float time)
    {
        if (tempoChanges.Count == 0)
        {
            tempoChanges.Add(new(0, 0, this.bpm));
        }

        if (tempoChanges[^1].Bpm != bpm)
        {
            double beat = BeatAt(time), whole = Math.Round(beat);
            tempoChanges.Add(new(time, Math.Abs(beat - whole) < SameBeat ? whole : beat, bpm));
        }
    }

    /// <summary>Counts the chart's plain notes by side, long ones by their length at a speed.</summary>
    public SongNoteSummary GetSongDetail(bool swapSides, float speed)
    {
        int playerUnits = 0, opponentUnits = 0, playerCount = 0, opponentCount = 0;
        foreach (var group in GetAllNoteGroups().Where(g => g.note_tag.Trim('"').Length == 0))
        {
            int units = BoxBase.CountUnits(group.length, speed);
            if (group.mustHitSection ^ swapSides)
            {
                playerCount++;
                playerUnits += units;
            }
            else
            {
                opponentCount++;
                opponentUnits += units;
            }
        }

        return new(playerUnits, opponentUnits, playerCount, opponentCount);
    }

    public void Dispose()
    {
        if (musicPlayer.IsAlive())
        {
            musicPlayer.onLoadMusicCompleted -= OnMusicLoaded;
            musicPlayer.onLoadMusicError -= OnMusicLoadError;
            musicPlayer.Dispose();
        }
    }

    protected override void Update()
    {
        if (!musicPlayer.IsAlive() || bpm <= 0)
        {
            return;
        }

        float music = musicPlayer.GetTime();
        if (music < MusicHasBegun || music >= musicPlayer.GetLength() - GameSettings.MUSIC_START_DELAY)
        {
            timePerBeat = 60f / bpm;
            float now = (float)Time.SceneNow;
            if (now - GameSettings.ChartDelay > timePerBeat * levelBeatIndex)
            {
                levelBeatIndex = (int)(now / timePerBeat) + 1;
                RaiseBeat();
            }
        }
        else if (canStartGame)
        {
            CountMusicBeat(music);
        }
    }

    private void CountMusicBeat(float music)
    {
        float time = music - GameSettings.ChartDelay;
        bpm = TempoAt(time).Bpm;
        timePerBeat = 60f / bpm;
        double beat = BeatAt(time);
        int next = (int)Math.Ceiling(beat);
        if (beat > musicBeatIndex && (beat - Math.Floor(beat)) * timePerBeat < LatestBeat)
        {
            musicBeatIndex = (int)BeatAt(music) + 1;
            RaiseBeat();
        }
        else if (beat > musicBeatIndex || musicBeatIndex > next + 1)
        {
            // The music has jumped, ahead or back.
            musicBeatIndex = next;
        }
    }

    private void RaiseBeat()
    {
        onBPMTick?.Invoke(bpm);
        RaiseTick(bpm);
    }

    /// <summary>How many beats have passed at a time of the chart.</summary>
    private double BeatAt(float time)
    {
        var from = TempoAt(time);
        return from.Beat + ((time - from.Time) * from.Bpm / 60.0);
    }

    private TempoChange TempoAt(float time)
    {
        for (int i = tempoChanges.Count - 1; i >= 0; i--)
        {
            if (time >= tempoChanges[i].Time || i == 0)
            {
                return tempoChanges[i];
            }
        }

        return new(0, 0, bpm);
    }

    private void OnMusicLoadError()
    {
        Log.Error("SongAudioLoadError");
        gameController.ShowLoadFailure();
    }

    private IEnumerable<NoteGroup> GetAllNoteGroups() => levelData.segments.SelectMany(s => s.notes).SelectMany(row => row);

    private void ReturnAllNotes()
    {
        currentSegmentIndex = currentNoteIndex = 0;
        foreach (var group in GetAllNoteGroups())
        {
            group.notes.ForEach(static n => n.Reset());
            group.extra_notes.ForEach(static n => n.Reset());
        }

        if (tempoChanges.Count > 0)
        {
            bpm = tempoChanges[0].Bpm;
            tempoChanges.Clear();
        }

        // In a song of the player's own every beat stands where it was heard.
        if (LevelController.ins?.customSongData is { Beats: { Count: > 0 } heard })
        {
            tempoChanges.AddRange(heard.Select(static (beat, i) => new TempoChange(beat.Time, i, (int)MathF.Round(beat.Tempo))));
            bpm = tempoChanges[0].Bpm;
        }
    }

    private int CountPassedNotes() => levelData.segments.SelectMany(s => s.notes)
        .Where(row => row is [{ notes: [{ isSpawned: true }, ..] }, ..]).Sum(row => row.Count(g => g.note_id >= 0));

    // Rows and segments without notes are passed over.
    private List<NoteGroup>? NextRow()
    {
        for (; currentSegmentIndex < levelData.segments.Count; currentSegmentIndex++, currentNoteIndex = 0)
        {
            var rows = levelData.segments[currentSegmentIndex].notes;
            for (; currentNoteIndex < rows.Count; currentNoteIndex++)
            {
                if (rows[currentNoteIndex].Count > 0)
                {
                    return rows[currentNoteIndex];
                }
            }
        }

        return null;
    }

    private void PassRow(List<NoteGroup> row)
    {
        if (row[0].notes is [var first, ..])
        {
            first.isSpawned = true;
        }

        foreach (var group in row)
        {
            if (group.bpm > 0)
            {
                ChangeBPM(group.bpm, group.start_time);
            }
        }

        currentNoteIndex++;
    }

    /// <summary>From a time of the chart and a beat on, the music has this tempo.</summary>
    private readonly record struct TempoChange(float Time, double Beat, int Bpm);
}
