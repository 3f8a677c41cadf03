namespace Engine.Audio;

/// <summary>Decodes a sound file from its start to its end. What kind it is, the first bytes say.</summary>
internal abstract class SoundReader : IDisposable
{
    public abstract int SampleRate { get; }

    public abstract int Channels { get; }

    /// <summary>Samples of each channel.</summary>
    public abstract long Frames { get; }

    /// <summary>The next samples, channel by channel in turn; 0 at the end.</summary>
    public abstract int Read(Span<float> samples);

    /// <summary>Goes on at a sample of each channel, with the very sound that reading up to it would give.</summary>
    public abstract void SeekTo(long frame);

    public abstract void Dispose();

    /// <summary>Whether a file that begins like this may be one. An MP3 file may begin with a picture of its cover, which is all that is seen then.</summary>
    public static bool IsSound(byte[] head) =>
        head.AsSpan().StartsWith("OggS"u8) || head.AsSpan().StartsWith("RIFF"u8) || head.AsSpan().StartsWith("ID3"u8) || new Mp3Frame(head).FindAll().Count > 0;

    /// <summary>Throws <see cref="InvalidDataException"/> or an error of the decoder when the file is none that it can read.</summary>
    public static SoundReader Open(byte[] file) =>
        file.AsSpan().StartsWith("OggS"u8) ? new OggReader(file)
        : file.AsSpan().StartsWith("RIFF"u8) ? new WaveReader(file)
        : new Mp3Reader(file);
}
