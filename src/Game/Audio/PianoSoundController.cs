using System.Collections;

namespace Bopster;

/// <summary>
/// Sings notes by their numbers: 60 is middle C and a step is a semitone. Each note sounds on a source of its own, which
/// fades at the note's end and is used again.
/// </summary>
public sealed partial class PianoSoundController : SingletonComponent<PianoSoundController>
{
    private const float FadeSeconds = 0.3f;
    private const float SemitonesPerOctave = 12;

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
    public SpawnPool soundPool = new();
    public Text? offsetInstText;
    public Slider? offsetInstSlider;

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
