using System.Collections;

namespace Bopster;

/// <summary>
/// Sings notes by their numbers: 60 is middle C and a step is a semitone. Each note sounds on a source of its own, which
/// fades at the note's end and is used again.
/// </summary>
public sealed class PianoSoundController : SingletonComponent<PianoSoundController>
{
    public const int START_INDEX_NOTE = 21;
    public const int END_INDEX_NOTE = 108;

    private const float FadeSeconds = 0.3f;
    private const float SemitonesPerOctave = 12;

    /// <summary>Where the sample of a note outside the piano sounds at its own height, above <see cref="offsetInst"/>.</summary>
    private const int OutsideOffset = 45;

    /// <summary>How much softer a quiet piano note is.</summary>
    private const float QuietBy = 0.4f;

    /// <summary>Sings where nothing better is known.</summary>
    public AudioClip? Instrument1;

    /// <summary>One for each lane.</summary>
    public List<AudioClip?> customInstruments = [null, null, null, null];
    public int offsetInst = 60;
    public List<int> defaultInstOffsets = [60, 62, 64, 66];

    /// <summary>The note at which each lane's sample sounds at its own height.</summary>
    public List<int> InstOffsets = [48, 50, 52, 54];

    /// <summary>The mixer group that all notes go through.</summary>
    public string mixer = "";

    /// <summary>The samples of the notes 21 to 108.</summary>
    public AudioClip?[] listPianoNotes = [];
    public SpawnPool soundPool = new();
    public float noteVolume;
    public Text? offsetInstText;
    public Slider? offsetInstSlider;

    /// <summary>Nothing has to be loaded any more.</summary>
    public bool checkInit() => true;

    /// <summary>Sings a clip as a note.</summary>
    /// <param name="note">The note's number.</param>
    /// <param name="length">Scaled seconds until it fades.</param>
    /// <param name="instrument">Which of <see cref="InstOffsets"/> the clip belongs to.</param>
    public void PlaySound(int note, float length, float volume, AudioClip? clip, int instrument)
    {
        var source = TakeSource();
        source.Clip = clip;
        source.Volume = volume;
        source.Pitch = PitchOf(note - InstOffsets[instrument]);
        source.Play();
        StartRoutine(backSoundToCache(source, length));
    }

    /// <summary>Takes the note of each lane's sample; a list of another length than four gives the common one.</summary>
    public void SetInstOffsets(List<int> offsets) =>
        InstOffsets = offsets.Count == defaultInstOffsets.Count ? [.. offsets] : [.. defaultInstOffsets];

    /// <summary>Plays a piano note.</summary>
    public void playSound(int note, float length, bool isUnused = false, float volume = 0.85f)
    {
        noteVolume = volume;
        PlayPianoNote(note, length, isQuieter: false);
    }

    public void UpdateOffsetInst()
    {
        offsetInst = (int)(offsetInstSlider?.Value ?? offsetInst);
        ShowOffset();
    }

    protected override void OnWake()
    {
        if (!DestroyIfDuplicate())
        {
            return;
        }

        Setup();
        offsetInstSlider?.Value = offsetInst;
        ShowOffset();
    }

    private static float PitchOf(int semitones) => MathF.Pow(2, semitones / SemitonesPerOctave);

    private void Setup()
    {
        soundPool = new();
        mixer = "PianoSound/PianoMixer";
    }

    private void ShowOffset() => offsetInstText?.Content = "Offset: " + offsetInst;

    private void PlayPianoNote(int note, float length, bool isQuieter)
    {
        var source = TakeSource();
        if (note is < START_INDEX_NOTE or > END_INDEX_NOTE)
        {
            Log.Warning("PLAY UNWANT NOTE ID " + note);
            source.Clip = Instrument1;
            source.Pitch = PitchOf(note - offsetInst - OutsideOffset);
        }
        else
        {
            source.Clip = listPianoNotes[note - START_INDEX_NOTE];
            source.Pitch = 1;
        }

        source.Volume = isQuieter ? noteVolume - QuietBy : noteVolume;
        source.Play();
        StartRoutine(backSoundToCache(source, length));
    }

    private AudioSource TakeSource()
    {
        var source = soundPool.Get()?.Get<AudioSource>() ?? CreateSoundObject();
        source.Stop();
        return source;
    }

    private AudioSource CreateSoundObject()
    {
        var host = Object.AddChild("note");
        soundPool.AddUsed(host);
        return host.Add<AudioSource>(s =>
        {
            s.Clip = Instrument1;
            s.Group = mixer;
        });
    }

    private IEnumerator backSoundToCache(AudioSource source, float length)
    {
        yield return Wait.Seconds(length);
        Tween.To(() => source.Volume, v => source.Volume = v, 0, FadeSeconds)
            .On(source)
            .Then(() => soundPool.Release(source.Object));
    }
}
