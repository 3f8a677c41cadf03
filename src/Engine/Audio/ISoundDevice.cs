namespace Engine.Audio;

/// <summary>An open sound device. It takes samples, from a thread of its own, until it is gone or closed.</summary>
internal interface ISoundDevice : IDisposable
{
    /// <summary>It was pulled out, or its server has ended, and it takes nothing more.</summary>
    bool IsGone { get; }
}

/// <summary>Fills stereo samples, of which the first is heard so many seconds from now.</summary>
internal delegate void DevicePull(Span<float> samples, double secondsAhead);
