namespace Engine.Audio;

/// <summary>
/// One clip on its way to the loudspeaker, from one start to one end: whoever seeks or goes on after a pause gets a new voice.
/// It belongs to the mixer's lock.
/// </summary>
internal sealed class Voice(AudioClip clip, double startSeconds, float ownVolume = 1, bool isOneShot = false)
{
    /// <summary>Samples in which a volume changes. At once, it would click.</summary>
    private const int RampFrames = 220;

    private double position = startSeconds * clip.SampleRate;
    private float level = -1;
    private double blockBegan = double.NaN;
    private double blockPosition = startSeconds;
    private double lowest = startSeconds;
    private float volume;
    private float pitch = 1;
    private bool loop;
    private double endsAt = double.PositiveInfinity;

    /// <summary>True when nothing more will come from it.</summary>
    public bool IsOver { get; private set; }

    public double SecondsLeft => (clip.Frames - position) / clip.SampleRate;

    /// <summary>What its source wants; it falls silent at the given moment of the output clock.</summary>
    public void Set(float volume, float pitch, bool loop, double endsAt) =>
        (this.volume, this.pitch, this.loop, this.endsAt) = (ownVolume * volume, pitch, loop, endsAt);

    /// <summary>Falls silent with the next samples.</summary>
    public void End() => endsAt = 0;

    /// <summary>
    /// Where in the clip the ear is at a moment of the output clock, in seconds and without regard to loops. It stands at the
    /// start until the device has come to it.
    /// </summary>
    public double PositionAt(double outputSeconds) =>
        double.IsNaN(blockBegan) ? lowest : Math.Max(blockPosition + ((outputSeconds - blockBegan) * pitch), lowest);

    /// <summary>Adds the next samples, which begin at a moment of the output clock.</summary>
    public void Mix(Span<float> samples, double now, int rate, bool isHeard)
    {
        int frames = samples.Length / 2;
        double step = (double)pitch * clip.SampleRate / rate;
        bool hasBegun = !double.IsNaN(blockBegan);
        if ((endsAt <= now && !hasBegun) || clip.Frames == 0)
        {
            IsOver = true;
            return;
        }

        if (isOneShot && isHeard && !clip.IsReady)
        {
            return;
        }

        (blockBegan, blockPosition) = (now, position / clip.SampleRate);
        if (isHeard)
        {
            if (endsAt > now)
            {
                clip.Follow(blockPosition);
            }

            Add(samples, step, (endsAt - now) * rate);
        }
        else
        {
            position += step * frames;
        }

        if (loop && position >= clip.Frames)
        {
            position %= clip.Frames;
            lowest = 0;
        }

        bool isEnding = now + ((double)frames / rate) >= endsAt;
        IsOver = position >= clip.Frames || (isEnding && level <= 0);
    }

    private void Add(Span<float> samples, double step, double end)
    {
        // A drum at the very start of a clip must not be softened; anywhere else a sudden start clicks.
        if (level < 0)
        {
            level = position == 0 ? volume : 0;
        }

        for (int i = 0; i < samples.Length; i += 2)
        {
            float wanted = i / 2 < end ? volume : 0;
            if (level != wanted)
            {
                level += Math.Clamp(wanted - level, -1f / RampFrames, 1f / RampFrames);
            }

            clip.Read(position, loop, out float left, out float right);
            samples[i] += level * left;
            samples[i + 1] += level * right;
            position += step;
            if (loop && position >= clip.Frames)
            {
                position -= clip.Frames;
                lowest = 0;
            }
        }
    }
}
