using System.Collections;

namespace Bopster;

public enum AudioClipType
{
    Background = 0,
    Voice = 1,
    SFX = 2,
}

/// <summary>Where sounds lie in the package, and the preferences that keep the player's volumes.</summary>
public static partial class AudioPrefKeys
{
    public const string BackgroundFolder = "Audio/";
    public const string SfxFolder = "Audio/";
    public const string VoiceFolder = "Audio/";
    public const string MusicVolume = "MUSIC_VOLUME_KEY";
    public const string SfxVolume = "SFX_VOLUME_KEY";
    public const string VoicesVolume = "VOICES_VOLUME_KEY";
    public const string BgmIsLoop = "BGM_ISLOOP_KEY";
}

/// <summary>Music, effects and voices of everything but the songs themselves. Off is a volume of 0.</summary>
public interface IAudioManager
{
    void StopBGM();

    void PauseBGM();

    void Mute(bool mute);

    void MusicOn(bool on);

    void EffectOn(bool on);

    /// <summary>Plays an effect once. A volume above 0 wins over the player's own.</summary>
    void PlaySFX(string name, string folder = "", float volume = -1);

    void PlayBGMusic(string name);

    void SetBGMLoop(bool isLoop);

    void SetAudioSourceSFXMax(int max);

    void SetAudioSourceVoiceMax(int max);

    void PlayVoiceClip(string name);

    void ChangeMasterVolume(float volume);

    void ChangeBGMusicVolume(float volume);

    void ChangeSFXVolume(float volume);

    void ChangeVoiceVolume(float volume);

    bool IsMute();

    AudioSource GetAudioSourceVoice();

    AudioSource GetAudioSourceSFX();
}

/// <summary>
/// The sound of menus, effects and voices: one source for music and two growing pools of sources for what sounds once.
/// The player's volumes are preferences that are read anew each time.
/// </summary>
[Requires(typeof(AudioSource))]
public sealed partial class AudioManager2 : SingletonComponent<AudioManager2>, IAudioManager
{
    public const float DEFAULT_MUSIC_VALUE = 0.3f;
    public const float DEFAULT_VOLUME_VALUE = 0.5f;

    /// <summary>Real seconds in which music fades out, and the next one in.</summary>
    private const float FadeSeconds = 0.3f;

    /// <summary>Scenes load while the music changes. A frame that took longer than this would be heard as a jump.</summary>
    private const float LongestFadeStep = 0.05f;

    /// <summary>
    /// The music of the menus lies at -10.3 LUFS in its files, because it is played softly. Songs lie at -14, and some 2.5 lower
    /// without their singers. So much has to be added before both are equally loud.
    /// </summary>
    private const float WholeSongGain = 1.53f;
    private const float BandGain = 2.04f;

    /// <summary>
    /// Effects of no more seconds return by the hundreds: a letter of a conversation, the tick of a button. Each time they are a little higher
    /// or lower than recorded, as in life.
    /// </summary>
    private const double ShortEffect = 0.6;
    private const float LowestPitch = 0.94f;
    private const float HighestPitch = 1.06f;

    public AudioSource audioSourceBGM = null!;
    public List<AudioSource> audioSourcesSFX = [];
    public List<AudioSource> audioSourcesVoices = [];
    public int audioSourceSFXMax = 6;
    public int audioSourceVoiceMax = 6;

    private Routine? fade;
    private AudioClip? fadesTo;

    // How far the music has faded in, from 0 to 1, and how much louder than its file it is played.
    private float fadedIn = 1;
    private float gain = 1;
    private (float Music, float Sfx, float Voice)? volumesBeforeMute;

    public float musicVolume
    {
        get => Prefs.GetFloat(AudioPrefKeys.MusicVolume, DEFAULT_MUSIC_VALUE);
        set => Prefs.SetFloat(AudioPrefKeys.MusicVolume, value);
    }

    public float sfxVolume
    {
        get => Prefs.GetFloat(AudioPrefKeys.SfxVolume, DEFAULT_VOLUME_VALUE);
        set => Prefs.SetFloat(AudioPrefKeys.SfxVolume, value);
    }

    public float voiceVolume
    {
        get => Prefs.GetFloat(AudioPrefKeys.VoicesVolume, DEFAULT_VOLUME_VALUE);
        set => Prefs.SetFloat(AudioPrefKeys.VoicesVolume, value);
    }

    public bool bgmISLOOP
    {
        get => Prefs.GetFloat(AudioPrefKeys.BgmIsLoop, 1) == 1;
        set => Prefs.SetFloat(AudioPrefKeys.BgmIsLoop, value ? 1 : 0);
    }

    public void StopBGM()
    {
        // A fade under way would start its music after all.
        fade?.Stop();
        audioSourceBGM.Stop();
    }

    public void PauseBGM() => audioSourceBGM.Pause();

    public void Mute(bool mute)
    {
        if (mute)
        {
            if (!IsMute())
            {
                volumesBeforeMute = (musicVolume, sfxVolume, voiceVolume);
            }

            ChangeMasterVolume(0);
            return;
        }

        var (music, sfx, voice) = !IsMute()
            ? (musicVolume, sfxVolume, voiceVolume)
            : volumesBeforeMute ?? (DEFAULT_MUSIC_VALUE, DEFAULT_VOLUME_VALUE, DEFAULT_VOLUME_VALUE);
        ChangeBGMusicVolume(music);
        ChangeSFXVolume(sfx);
        ChangeVoiceVolume(voice);
    }

    public bool IsMute() => musicVolume == 0 && voiceVolume == 0 && sfxVolume == 0;

    public void MusicOn(bool on) => ChangeBGMusicVolume(on ? DEFAULT_MUSIC_VALUE : 0);

    public void EffectOn(bool on) => ChangeSFXVolume(on ? DEFAULT_VOLUME_VALUE : 0);

    public void ChangeMasterVolume(float volume)
    {
        ChangeBGMusicVolume(volume);
        ChangeSFXVolume(volume);
        ChangeVoiceVolume(volume);
    }

    public void ChangeBGMusicVolume(float volume)
    {
        musicVolume = volume;
        ShowMusicVolume();
    }

    public void ChangeSFXVolume(float volume)
    {
        sfxVolume = volume;
        SetVolume(audioSourcesSFX, volume);
    }

    public void ChangeVoiceVolume(float volume)
    {
        voiceVolume = volume;
        SetVolume(audioSourcesVoices, volume);
    }

    public void PlaySFX(string name, string folder = "", float volume = -1)
    {
        if (LoadClip(AudioClipType.SFX, name, folder) is not { } clip)
        {
            Log.Info("Not found");
            return;
        }

        PlayOnce(GetAudioSourceSFX(), clip, volume > 0 ? volume : sfxVolume);
    }

    public void PlaySFX(AudioClip? clip, string folder = "")
    {
        if (clip is null)
        {
            Log.Info("Not found");
            return;
        }

        PlayOnce(GetAudioSourceSFX(), clip, sfxVolume);
    }

    public void PlayVoiceClip(string name)
    {
        if (LoadClip(AudioClipType.Voice, name) is not { } clip)
        {
            Log.Info("Not found");
            return;
        }

        PlayOnce(GetAudioSourceVoice(), clip, voiceVolume);
    }

    public AudioSource GetAudioSourceSFX() => TakeSource(audioSourcesSFX, audioSourceSFXMax, sfxVolume);

    public AudioSource GetAudioSourceVoice() => TakeSource(audioSourcesVoices, audioSourceVoiceMax, voiceVolume);

    public void SetAudioSourceSFXMax(int max) => audioSourceSFXMax = max;

    public void SetAudioSourceVoiceMax(int max) => audioSourceVoiceMax = max;

    public void PlayBGMusic(string name)
    {
        if (LoadClip(AudioClipType.Background, name) is { } clip)
        {
            PlayBGMusic(clip);
        }
        else
        {
            Log.Info("Not found BGMusic: " + name);
        }
    }

    /// <summary>Changes the music; none ends it. The one that already plays goes on.</summary>
    public void PlayBGMusic(AudioClip? clip, bool isFade = true) => PlayBGMusic(clip, isFade, 1);

    /// <summary>Plays a song between the songs, as loud as the music of the menus.</summary>
    /// <param name="isBand">The singers are not on this track.</param>
    public void PlayPreview(AudioClip song, bool isBand) => PlayBGMusic(song, isFade: true, isBand ? BandGain : WholeSongGain);

    private void PlayBGMusic(AudioClip? clip, bool isFade, float newGain)
    {
        var last = fade is { IsDone: false } ? fadesTo : audioSourceBGM.Clip;
        if (last == clip && audioSourceBGM.IsPlaying)
        {
            return;
        }

        fade?.Stop();
        if (isFade)
        {
            fadesTo = clip;
            fade = StartRoutine(FadeToClip(clip, newGain));
            return;
        }

        audioSourceBGM.Clip = clip;
        audioSourceBGM.Play();
        (fadedIn, gain) = (1, newGain);
        ShowMusicVolume();
        audioSourceBGM.Loop = bgmISLOOP;
    }

    public void SetBGMLoop(bool isLoop)
    {
        bgmISLOOP = isLoop;
        audioSourceBGM.Loop = bgmISLOOP;
    }

    protected override void OnWake()
    {
        if (!DestroyIfDuplicate())
        {
            return;
        }

        audioSourceBGM = Get<AudioSource>()!;
        audioSourceBGM.Group = SoundManager.MusicGroup;
        ChangeBGMusicVolume(musicVolume);
        ChangeSFXVolume(sfxVolume);
        ChangeVoiceVolume(voiceVolume);
    }

    private static AudioClip? LoadClip(AudioClipType type, string name, string folder = "") =>
        Resources.Load<AudioClip>((folder.Length == 0 ? GetFolder(type) : folder) + name);

    private static string GetFolder(AudioClipType type) => type switch
    {
        AudioClipType.Background => AudioPrefKeys.BackgroundFolder,
        AudioClipType.SFX => AudioPrefKeys.SfxFolder,
        AudioClipType.Voice => AudioPrefKeys.VoiceFolder,
        _ => "",
    };

    private static void PlayOnce(AudioSource source, AudioClip clip, float volume)
    {
        source.Volume = volume;
        source.Pitch = clip.Seconds <= ShortEffect ? Chance.Shared.Range(LowestPitch, HighestPitch) : 1;
        source.PlayOneShot(clip);
    }

    private static void SetVolume(List<AudioSource> sources, float volume)
    {
        foreach (var source in sources)
        {
            source.Volume = volume;
        }
    }

    // A full pool always gives up its first source, so that the others sound to their end.
    private AudioSource TakeSource(List<AudioSource> pool, int max, float volume)
    {
        foreach (var source in pool)
        {
            if (!source.IsPlaying)
            {
                return source;
            }
        }

        if (pool.Count >= Math.Max(1, max))
        {
            pool[0].Stop();
            return pool[0];
        }

        var added = Object.Add<AudioSource>(s => s.Volume = volume);
        pool.Add(added);
        return added;
    }

    private IEnumerator FadeToClip(AudioClip? clip, float newGain)
    {
        if (audioSourceBGM.IsPlaying)
        {
            yield return Fade(0);
        }

        audioSourceBGM.Clip = clip;
        if (clip is null)
        {
            audioSourceBGM.Stop();
            yield break;
        }

        (fadedIn, gain) = (0, newGain);
        ShowMusicVolume();
        audioSourceBGM.Loop = bgmISLOOP;
        audioSourceBGM.Play();
        yield return Fade(1);
    }

    // From where the last fade has come to. The time scale does not reach it: music also changes while the game is paused.
    private IEnumerator Fade(float goal)
    {
        while (fadedIn != goal)
        {
            yield return null;
            float step = Math.Min(Time.RealFrameSeconds, LongestFadeStep) / FadeSeconds;
            fadedIn += Math.Clamp(goal - fadedIn, -step, step);
            ShowMusicVolume();
        }
    }

    private void ShowMusicVolume() => audioSourceBGM.Volume = fadedIn * gain * musicVolume;
}
