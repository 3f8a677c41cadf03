namespace Engine.Motion;

/// <summary>Something that moves once a frame, after the tweens.</summary>
internal interface IAnimated
{
    /// <param name="seconds">Scaled length of the frame.</param>
    void Animate(float seconds);
}

/// <summary>Advances everything that plays clips, and the particles, in the order in which they were switched on.</summary>
internal sealed class AnimationRunner(FrameClock clock)
{
    private readonly List<IAnimated?> playing = [];
    private int gone;
    private int seeds;

    public void Add(IAnimated animated) => playing.Add(animated);

    public void Remove(IAnimated animated)
    {
        // Its place stays empty until the end of the run, which may have called this.
        int at = playing.IndexOf(animated);
        if (at >= 0)
        {
            playing[at] = null;
            gone++;
        }
    }

    /// <summary>The seed of one more effect, the same in every run.</summary>
    public int NextSeed() => ++seeds;

    public void Run()
    {
        int count = playing.Count;
        for (int i = 0; i < count; i++)
        {
            try
            {
                playing[i]?.Animate(clock.FrameSeconds);
            }
            catch (Exception e)
            {
                Log.Exception(e, playing[i]);
            }
        }

        if (gone > 0)
        {
            playing.RemoveAll(static a => a is null);
            gone = 0;
        }
    }
}
