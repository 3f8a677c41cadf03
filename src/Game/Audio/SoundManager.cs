namespace Bopster;

/// <summary>The master switch of all music, in the songs too, and a sound that alternates: one blip, then three blops.</summary>
public sealed class SoundManager : SingletonComponent<SoundManager>
{
    /// <summary>The mixer group of every source that plays music or a song.</summary>
    public const string MusicGroup = "Music";

    private const string MusicVolume = MusicGroup + " Volume";
    private const float Silence = -80;
    private const int BlipEvery = 4;

    public AudioSource SFX = null!;
    public AudioMixer? mainMixer;
    public AudioClip? blip;
    public AudioClip? blop;
    public int blipCounter;

    /// <summary>Music may be heard at all, as the player has set it.</summary>
    public static bool IsMusicOn => Prefs.GetInt("Sound", 1) == 1;

    public void Sounds(bool on) => mainMixer?.SetParameter(MusicVolume, on ? 0 : Silence);

    public void BitSound()
    {
        if ((blipCounter == 0 ? blip ??= Effect("blip") : blop ??= Effect("blop")) is { } clip)
        {
            SFX.PlayOneShot(clip);
        }

        blipCounter = (blipCounter + 1) % BlipEvery;
    }

    protected override void OnWake()
    {
        if (DestroyIfDuplicate())
        {
            SFX = Object.Add<AudioSource>();
            mainMixer ??= AudioMixer.Shared;
        }
    }

    protected override void Start() => Sounds(IsMusicOn);

    private static AudioClip? Effect(string name) => Resources.Load<AudioClip>(AudioPrefKeys.SfxFolder + name);
}
