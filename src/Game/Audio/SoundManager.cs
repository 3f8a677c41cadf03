namespace Bopster;

/// <summary>The master switch of the music, and a sound that alternates: one blip, then three blops.</summary>
public sealed class SoundManager : SingletonComponent<SoundManager>
{
    private const float Silence = -80;
    private const int BlipEvery = 4;

    public AudioSource SFX = null!;
    public AudioMixer? mainMixer;
    public AudioClip? blip;
    public AudioClip? blop;
    public int blipCounter;

    public void Sounds(bool on) => mainMixer?.SetParameter("Music Volume", on ? 0 : Silence);

    public void BitSound()
    {
        if ((blipCounter == 0 ? blip : blop) is { } clip)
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
        }
    }

    protected override void Start() => Sounds(Prefs.GetInt("Sound", 1) == 1);
}
