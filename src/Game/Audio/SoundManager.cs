namespace Bopster;

/// <summary>The master switch of all music, in the songs too, and a sound that alternates: one blip, then three blops.</summary>
public sealed partial class SoundManager : SingletonComponent<SoundManager>
{
    /// <summary>The mixer group of every source that plays music or a song.</summary>
    public const string MusicGroup = "Music";

    private const string MusicVolume = MusicGroup + " Volume";
    private const float Silence = -80;

    public AudioSource SFX = null!;
    public AudioMixer? mainMixer;

    /// <summary>Music may be heard at all, as the player has set it.</summary>
    public static bool IsMusicOn => Prefs.GetInt("Sound", 1) == 1;

    public void Sounds(bool on) => mainMixer?.SetParameter(MusicVolume, on ? 0 : Silence);

    protected override void OnWake()
    {
        if (DestroyIfDuplicate())
        {
            SFX = Object.Add<AudioSource>();
            mainMixer ??= AudioMixer.Shared;
        }
    }

    protected override void Start() => Sounds(IsMusicOn);
}
