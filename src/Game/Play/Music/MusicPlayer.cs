using System.Collections;

namespace Bopster;

/// <summary>
/// Plays one song: its instrumental track and, if it has one, its vocal track. Both are started, paused, moved and sped up
/// in the same call, so they stay in step; the song time is the instrumental track's position.
/// </summary>
public class MusicPlayer : Component
{
    private const string PlayersMusic = "MusicData/";
    private const string PackagedMusic = "Audio/";

    public AudioSource instSource = null!;
    public AudioSource voiceSource = null!;
    public Song? song;
    public bool isLoadCompleted;

    /// <summary>The clips were read for this song alone and go with it.</summary>
    public bool isLoadedFromFile;

    private bool hasFailed;

    public delegate void LoadMusicHandler();

    /// <summary>Everything that the song needs is there.</summary>
    public event LoadMusicHandler? onLoadMusicCompleted;

    /// <summary>The song can't be played; told once for a load.</summary>
    public event LoadMusicHandler? onLoadMusicError;

    /// <summary>The song sings with a vocal track of its own in this play. The catalogue entry is not asked again: it may be shared.</summary>
    protected bool HasVocal { get; private set; }

    public AudioSource GetAudioSource() => instSource;

    public virtual void ChangeTime(float seconds)
    {
        instSource.Position = Math.Max(0, seconds);
        if (HasVocal)
        {
            voiceSource.Position = instSource.Position;
        }
    }

    public virtual void SetVolume(bool isVoice, float volume) => (isVoice ? voiceSource : instSource).Volume = volume;

    /// <summary>Loads the song's clips from the stage, or else from its files; <see cref="onLoadMusicCompleted"/> tells when they are there.</summary>
    public virtual void LoadSongAudio(Song song, MapData? stage)
    {
        Begin(song, song.hasVocal);
        isLoadedFromFile = false;
        if (stage.Live()?.musicInst is { } inst)
        {
            HasVocal &= stage!.musicVoice is not null;
            StartRoutine(UseClip(instSource, inst, CheckLoadCompleted));
            if (HasVocal)
            {
                StartRoutine(UseClip(voiceSource, stage!.musicVoice!, CheckLoadCompleted));
            }

            return;
        }

        StartRoutine(LoadAudioFromFile(instSource, song.GetInstFileName(), CheckLoadCompleted));
        if (song.hasVocal)
        {
            StartRoutine(LoadAudioFromFile(voiceSource, song.GetVoicesFileName(), CheckLoadCompleted));
        }
    }

    /// <summary>Plays one clip that belongs to the caller; it is ready when this returns.</summary>
    public virtual void LoadSongAudio(Song song, AudioClip clip)
    {
        Begin(song, hasVocal: false);
        isLoadedFromFile = false;
        instSource.Clip = clip;
        ReportCompleted();
    }

    public virtual bool IsReadyToPlay() =>
        song is not null && instSource.Clip is not null && (!HasVocal || (voiceSource.Clip is not null && !isLoadCompleted));

    public virtual void Play()
    {
        instSource.Play();
        if (HasVocal)
        {
            voiceSource.Play();
        }
    }

    public virtual void Pause()
    {
        instSource.Pause();
        if (HasVocal)
        {
            voiceSource.Pause();
        }
    }

    public virtual void ChangePlaybackSpeed(float speed)
    {
        instSource.Pitch = speed;
        voiceSource.Pitch = speed;
    }

    public virtual float GetTime() => (float)instSource.Position;

    public virtual float GetLength() => (float)(instSource.Clip?.Seconds ?? 0);

    public virtual void CheckLoadCompleted()
    {
        Log.Info($"Load song complete {(instSource.Clip is null ? " " : " audio 1 ")}{(voiceSource.Clip is null ? "" : " audio 2")}");
        if (!isLoadCompleted && IsReadyToPlay())
        {
            ReportCompleted();
        }
    }

    /// <summary>Lets go of clips that were read from files.</summary>
    public void Dispose()
    {
        if (!instSource.IsAlive() || !isLoadedFromFile)
        {
            return;
        }

        Free(instSource);
        Free(voiceSource);
    }

    protected override void OnWake()
    {
        instSource = Object.AddChild("instrumental").Add<AudioSource>(static s => s.Group = SoundManager.MusicGroup);
        voiceSource = Object.AddChild("voices").Add<AudioSource>(static s => s.Group = SoundManager.MusicGroup);
        Log.Info("Init audio source");
    }

    protected override void OnError()
    {
        if (!isLoadCompleted)
        {
            ReportError();
        }
    }

    /// <summary>The song can't be played. Who waits for it hears so once.</summary>
    protected void ReportError()
    {
        if (!hasFailed)
        {
            hasFailed = true;
            onLoadMusicError?.Invoke();
        }
    }

    private static bool IsComing(AudioClip? clip) => clip is { IsReady: false, Error: null };

    private static void Free(AudioSource source)
    {
        source.Stop();
        source.Clip?.Unload();
        source.Clip = null;
    }

    private void Begin(Song song, bool hasVocal)
    {
        this.song = song;
        HasVocal = hasVocal;
        isLoadCompleted = false;
        hasFailed = false;
        instSource.Clip = null;
        voiceSource.Clip = null;
        voiceSource.Volume = 1;
    }

    private void ReportCompleted()
    {
        onLoadMusicCompleted?.Invoke();
        isLoadCompleted = true;
    }

    // The player's own files come before those of the package.
    private IEnumerator LoadAudioFromFile(AudioSource audioSource, string fileID, Action onComplete)
    {
        Log.Info("load from directory :: path :: " + fileID);
        var sources = World.Current.Sources;
        var clip = AudioClip.Open(sources.Data, PlayersMusic + fileID) ?? AudioClip.Open(sources.Package, PackagedMusic + fileID);
        isLoadedFromFile |= clip is not null;
        return UseClip(audioSource, clip, onComplete);
    }

    /// <summary>Puts a clip on its source when it can be heard. A voice that is missing or broken is left out.</summary>
    private IEnumerator UseClip(AudioSource audioSource, AudioClip? clip, Action onComplete)
    {
        // The report always comes after the call that started the load.
        yield return Wait.FixedStep;
        clip?.LoadAsSong();
        if (World.Current.Sources.RunsInline)
        {
            SpinWait.SpinUntil(() => !IsComing(clip));
        }

        while (IsComing(clip))
        {
            yield return null;
        }

        if (clip is null or { Error: not null })
        {
            string reason = clip?.Error ?? "there is no such file";
            if (audioSource == instSource)
            {
                Log.Error($"The music of \"{song?.id}\" can't be played: {reason}");
                ReportError();
                yield break;
            }

            Log.Warning($"\"{song?.id}\" is played without its voices: {reason}");
            HasVocal = false;
        }
        else
        {
            audioSource.Clip = clip;
        }

        onComplete();
    }
}
