namespace Engine.Audio;

/// <summary>
/// Plays one clip at a time, and any number of one-shots beside it. All that is asked for in a frame takes effect together, to
/// the sample. It falls silent with its object.
/// </summary>
public sealed class AudioSource : Component
{
    private readonly List<Voice> oneShots = [];
    private readonly List<Voice> newOneShots = [];
    private readonly List<Voice> endedOneShots = [];
    private Voice? voice;
    private AudioClip? clip;
    private double position;
    private float volume = 1;
    private float pitch = 1;
    private bool loop;
    private bool isMuted;
    private string group = "";
    private string groupVolume = "";
    private bool isClipPlaying;
    private bool startsAnew;
    private double endsAt = double.PositiveInfinity;

    /// <summary>Setting another clip stops the source and puts the position at 0.</summary>
    public AudioClip? Clip
    {
        get => clip;
        set
        {
            if (clip != value)
            {
                Stop();
                clip = value;
                Prepare(value);

                // A song that was heard before has to be decoded from its beginning again.
                value?.Follow(0);
            }
        }
    }

    /// <summary>
    /// Seconds into the clip: smooth from frame to frame and the same all through one frame; at its natural end it
    /// stands at the length.
    /// </summary>
    public double Position
    {
        get => position;
        set
        {
            if (clip is not null && !double.IsNaN(value))
            {
                position = Math.Clamp(value, 0, clip.Seconds);
                startsAnew = isClipPlaying;
                clip.Follow(position);
                Change();
            }
        }
    }

    /// <summary>0 to 1.</summary>
    public float Volume
    {
        get => volume;
        set => Change(ref volume, value);
    }

    /// <summary>Speed and height together: 1 as recorded.</summary>
    public float Pitch
    {
        get => pitch;
        set => Change(ref pitch, Math.Max(0, value));
    }

    public bool Loop
    {
        get => loop;
        set => Change(ref loop, value);
    }

    public bool IsMuted
    {
        get => isMuted;
        set => Change(ref isMuted, value);
    }

    /// <summary>The mixer group by name, such as "Music"; "" goes straight to the output.</summary>
    public string Group
    {
        get => group;
        set
        {
            groupVolume = value.Length > 0 ? value + " Volume" : "";
            Change(ref group, value);
        }
    }

    /// <summary>False while paused; one-shots count.</summary>
    public bool IsPlaying => isClipPlaying || oneShots.Count + newOneShots.Count > 0;

    private AudioMixer? Mixer => Object.World?.Audio;

    private float Loudness =>
        isMuted ? 0 : volume * MathF.Pow(10, (groupVolume.Length > 0 ? Mixer?.GetParameter(groupVolume) ?? 0 : 0) / 20);

    /// <summary>Goes on from the position; after the natural end it starts over; does nothing while playing.</summary>
    public void Play()
    {
        if (clip is null || isClipPlaying || !Object.IsActive)
        {
            return;
        }

        if (position >= clip.Seconds)
        {
            position = 0;
        }

        Prepare(clip);
        (isClipPlaying, startsAnew, endsAt) = (true, true, double.PositiveInfinity);
        Change();
    }

    /// <summary>Holds the clip in its place and ends the one-shots.</summary>
    public void Pause()
    {
        isClipPlaying = false;
        endedOneShots.AddRange(oneShots);
        oneShots.Clear();
        newOneShots.Clear();
        Change();
    }

    /// <summary>Stops clip and one-shots and puts the position at 0.</summary>
    public void Stop()
    {
        Pause();
        position = 0;
    }

    /// <summary>Plays a clip once, beside the source's own. Its volume counts on top of the source's.</summary>
    public void PlayOneShot(AudioClip clip, float volume = 1)
    {
        if (Object.IsActive)
        {
            Prepare(clip);
            newOneShots.Add(new Voice(clip, 0, volume, isOneShot: true));
            Change();
        }
    }

    /// <summary>Stops at a time of <see cref="AudioMixer.OutputSeconds"/>.</summary>
    public void StopAt(double outputSeconds)
    {
        endsAt = outputSeconds;
        Change();
    }

    protected internal override void OnDisable() => Stop();

    /// <summary>Decodes what it plays, where somebody listens.</summary>
    internal void Prepare() => Prepare(clip);

    /// <summary>Makes the mixer's voices what the game has asked for. Runs within the mixer's lock.</summary>
    internal void HandOver(List<Voice> voices)
    {
        if (startsAnew || !isClipPlaying)
        {
            voice?.End();
            voice = null;
        }

        if (startsAnew && isClipPlaying)
        {
            voice = new Voice(clip!, position);
            voices.Add(voice);
        }

        startsAnew = false;
        float loudness = Loudness;
        voice?.Set(loudness, pitch, loop, endsAt);
        foreach (Voice shot in endedOneShots)
        {
            shot.End();
        }

        voices.AddRange(newOneShots);
        oneShots.AddRange(newOneShots);
        foreach (Voice shot in oneShots)
        {
            shot.Set(loudness, pitch, loop: false, double.PositiveInfinity);
        }

        endedOneShots.Clear();
        newOneShots.Clear();
    }

    /// <summary>Takes the position for this frame. False when nothing plays any more. Runs within the mixer's lock.</summary>
    internal bool Follow(double outputSeconds)
    {
        if (voice is not null && isClipPlaying && !startsAnew)
        {
            double now = voice.PositionAt(outputSeconds), length = clip!.Seconds;
            position = loop && length > 0 ? now % length : Math.Clamp(now, position, length);
            if (outputSeconds >= endsAt)
            {
                (isClipPlaying, position, voice) = (false, 0, null);
            }
            else if (!loop && now >= length)
            {
                (isClipPlaying, voice) = (false, null);
            }
        }

        oneShots.RemoveAll(static shot => shot.IsOver);
        return IsPlaying;
    }

    private void Prepare(AudioClip? sound)
    {
        if (Mixer is { IsHeard: true } && sound is { IsLoaded: false })
        {
            sound.Load();
        }
    }

    private void Change<T>(ref T field, T value)
    {
        if (!EqualityComparer<T>.Default.Equals(field, value))
        {
            field = value;
            Change();
        }
    }

    private void Change() => Mixer?.Changed(this);
}
