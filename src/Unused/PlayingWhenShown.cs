namespace Bopster;

/// <summary>Plays the object's particles and an effect each time it is shown.</summary>
public sealed class PlayOnEnable : Component
{
    public string soundFx = "";

    protected override void OnEnable()
    {
        Get<ParticleSystem>()?.Play();
        if (soundFx.Length > 0)
        {
            AudioManager2.Instance.PlaySFX(soundFx);
        }
    }
}

/// <summary>Plays clips each time the object is shown.</summary>
public sealed class PlaySoundOnEnable : Component
{
    public List<AudioClip?> listAudioClip = [];

    protected override void OnEnable()
    {
        foreach (var clip in listAudioClip)
        {
            AudioManager2.Instance.PlaySFX(clip);
        }
    }
}

/// <summary>Plays clips each time the object is hidden or goes.</summary>
public sealed class PlaySoundOnDisable : Component
{
    public List<AudioClip?> listAudioClip = [];

    protected override void OnDisable()
    {
        foreach (var clip in listAudioClip)
        {
            AudioManager2.Instance.PlaySFX(clip);
        }
    }
}
