namespace Engine.Audio;

/// <summary>
/// Fills stereo samples (left, right, left, ...) at the output's rate; called from the device's own thread, or by the frame
/// where there is no device.
/// </summary>
public delegate void AudioPull(Span<float> samples);

/// <summary>Where the finished sound goes.</summary>
public interface IAudioOutput : IDisposable
{
    int SampleRate { get; }

    /// <summary>False where nobody listens: sounds then only run on, and nothing is decoded or mixed.</summary>
    bool IsHeard => true;

    /// <summary>The device is gone, and there is no other for now. The sound runs on unheard.</summary>
    bool IsLost => false;

    /// <summary>Seconds of sound that are through by now. Between two pulls it runs on.</summary>
    double Seconds { get; }

    void Start(AudioPull pull);

    /// <summary>Called once a frame with the real seconds that passed: an output without a device pulls that much then.</summary>
    void Advance(double seconds);
}

/// <summary>Takes the sound and drops it, in step with the frames; for tests, tools and machines without sound.</summary>
public sealed class SilentOutput : IAudioOutput
{
    private readonly float[] buffer = new float[4096];
    private AudioPull? pull;
    private long taken;

    public int SampleRate => 44100;

    public bool IsHeard => false;

    public double Seconds { get; private set; }

    public void Start(AudioPull pull) => this.pull = pull;

    public void Advance(double seconds)
    {
        Seconds += seconds;
        for (long due = (long)(Seconds * SampleRate) - taken; due > 0;)
        {
            int count = (int)Math.Min(due, buffer.Length / 2);
            pull?.Invoke(buffer.AsSpan(0, count * 2));
            taken += count;
            due -= count;
        }
    }

    public void Dispose() => pull = null;
}
