namespace Engine.Motion;

/// <summary>Plays one clip on its object, from the moment it is switched on unless told otherwise.</summary>
public sealed class ClipPlayer : Component, IAnimated
{
    private ClipRun? run;

    public Clip? Clip { get; set; }

    public bool PlaysOnEnable { get; set; } = true;

    public float Speed { get; set; } = 1;

    public bool IsPlaying { get; private set; }

    /// <summary>Raised when a clip that does not loop has come to its end.</summary>
    public event Action? Ended;

    /// <summary>Plays from the start, or from a moment of the clip.</summary>
    public void Play(float seconds = 0)
    {
        if (Clip is null)
        {
            return;
        }

        Find(Clip).Start(seconds);
        IsPlaying = true;
    }

    /// <summary>Stays as it is now.</summary>
    public void Stop() => IsPlaying = false;

    void IAnimated.Animate(float seconds)
    {
        if (!IsPlaying || run is not { } playing)
        {
            return;
        }

        playing.Step(seconds * Speed, stopsAtEnd: false);
        if (playing.HasEnded && ReferenceEquals(run, playing))
        {
            IsPlaying = false;
            Ended.Raise();
        }
    }

    protected internal override void OnEnable()
    {
        Object.World!.Animations.Add(this);
        if (PlaysOnEnable)
        {
            Play();
        }
    }

    protected internal override void OnDisable()
    {
        Object.World!.Animations.Remove(this);
        IsPlaying = false;
    }

    // What the clip moves is found before it has to begin in the middle of a song.
    protected internal override void Start()
    {
        if (Clip is not null)
        {
            Find(Clip);
        }
    }

    private ClipRun Find(Clip clip) => run?.Clip == clip ? run : run = new ClipRun(clip, Object);
}
