namespace Engine.Audio;

/// <summary>
/// The samples of a sound file: all of them, or of a song only the seconds around the place where it is heard. Other threads
/// decode what is needed next; what is not there yet is silence.
/// </summary>
internal sealed class DecodedSound
{
    /// <summary>Samples of each channel that are kept of a song: 12 seconds. A power of 2, because they are written round and round.</summary>
    private const int SongRoom = 1 << 19;

    /// <summary>So many of them are over already: whoever pauses or jumps back a little finds them.</summary>
    private const int Behind = SongRoom / 4;

    /// <summary>A piece of so many fits in for <see cref="Decode"/>.</summary>
    public const int LongestPiece = SongRoom / 2;

    /// <summary>When fewer lie ahead, it is time to decode more.</summary>
    private const int LeastAhead = SongRoom / 2;

    private readonly string name;
    private readonly short[] samples;
    private readonly int channels;
    private readonly int frames;
    private readonly int mask;
    private readonly byte[]? song;
    private readonly float[] some = [];
    private SoundReader? reader;

    // What is there reaches from the first frame up to the end.
    private int first;
    private int end;
    private int wanted;
    private int isDecoding;

    /// <summary>Has room for a whole sound.</summary>
    public DecodedSound(string name, short[] samples, int channels)
    {
        (this.name, this.samples, this.channels, frames, mask) = (name, samples, channels, samples.Length / channels, int.MaxValue);
    }

    /// <summary>A song, of whose file this is the content. A part of its samples is kept.</summary>
    public DecodedSound(string name, byte[] file, int frames, int channels)
    {
        (this.name, song, this.frames, this.channels, mask) = (name, file, frames, channels, SongRoom - 1);
        samples = new short[SongRoom * channels];
        some = new float[1 << 14];
    }

    /// <summary>False for a song that is decoded while it is heard.</summary>
    public bool IsWhole => song is null;

    /// <summary>What was wrong with the file; null when it is sound.</summary>
    public string? Error { get; private set; }

    /// <summary>A sound that was made in code.</summary>
    public static DecodedSound Of(string name, short[] samples, int channels)
    {
        DecodedSound made = new(name, samples, channels);
        made.end = made.frames;
        return made;
    }

    /// <summary>Another place in the same song; a whole sound is everywhere.</summary>
    public DecodedSound View() => song is null ? this : new(name, song, frames, channels);

    /// <summary>Whether so many frames from the wanted place on are there.</summary>
    public bool HasAhead(int count) => Volatile.Read(ref first) <= wanted && Volatile.Read(ref end) >= Math.Min(frames, wanted + count);

    public float At(int frame, int channel) =>
        frame >= Volatile.Read(ref first) && frame < Volatile.Read(ref end) ? samples[((frame & mask) * channels) + channel] / 32768f : 0;

    /// <summary>Every n-th point from a frame on, each the mean of all that it stands for.</summary>
    public void ReadMono(int from, int thin, Span<float> into)
    {
        int low = Volatile.Read(ref first), high = Volatile.Read(ref end);
        for (int i = 0; i < into.Length; i++)
        {
            int sum = 0, start = from + (i * thin), stop = Math.Min(start + thin, high);
            for (int frame = Math.Max(start, low); frame < stop; frame++)
            {
                for (int channel = 0; channel < channels; channel++)
                {
                    sum += samples[((frame & mask) * channels) + channel];
                }
            }

            into[i] = sum / (32768f * thin * channels);
        }
    }

    /// <summary>The sound is heard here now, or will be as soon as it goes on.</summary>
    public void Follow(int frame)
    {
        if (IsWhole)
        {
            return;
        }

        wanted = Math.Clamp(frame, 0, frames - 1);
        if (!HasAhead(LeastAhead) && Interlocked.Exchange(ref isDecoding, 1) == 0)
        {
            Task.Run(DecodeAhead);
        }
    }

    /// <summary>Decodes a piece of a song on the thread of the caller, which reads it without playing it. Throws what a damaged file leads to.</summary>
    public void Decode(int from, int to)
    {
        if (IsWhole)
        {
            return;
        }

        reader ??= SoundReader.Open(song!);
        GoTo(Math.Clamp(from, 0, frames), reader);
        while (end < Math.Min(to, frames))
        {
            DecodeSome(reader);
        }
    }

    /// <summary>Decodes the whole sound.</summary>
    public void DecodeAll(string path)
    {
        try
        {
            using SoundReader all = SoundReader.Open(File.ReadAllBytes(path));
            float[] read = new float[1 << 14];
            int at = 0;
            for (int count; at < samples.Length && (count = all.Read(read)) > 0; Volatile.Write(ref end, at / channels))
            {
                foreach (float sample in read.AsSpan(0, Math.Min(count, samples.Length - at)))
                {
                    samples[at++] = ToShort(sample);
                }
            }
        }
        catch (Exception e)
        {
            Report(e);
        }

        // What is missing at the end of a damaged file is silence.
        Volatile.Write(ref end, frames);
    }

    private static short ToShort(float sample) => (short)Math.Clamp(MathF.Round(sample * 32767), short.MinValue, short.MaxValue);

    private void Report(Exception e)
    {
        Error = e.Message;
        Log.Error($"The sound \"{name}\" breaks off: {Error}");
    }

    private void DecodeAhead()
    {
        try
        {
            reader ??= SoundReader.Open(song!);
            while (Error is null && !HasAhead(SongRoom - Behind))
            {
                GoTo(wanted, reader);
                DecodeSome(reader);
            }
        }
        catch (Exception e)
        {
            // The decoders throw whatever the damage leads them to. The rest is silence.
            Report(e);
            Array.Clear(samples);
            (first, end) = (0, frames);
        }

        Volatile.Write(ref isDecoding, 0);
    }

    // What is there already stays, as far as the place lies in it or at its end.
    private void GoTo(int at, SoundReader from)
    {
        if (at < first || at > end)
        {
            from.SeekTo(at);
            Volatile.Write(ref end, 0);
            Volatile.Write(ref first, at);
            Volatile.Write(ref end, at);
        }
    }

    private void DecodeSome(SoundReader from)
    {
        int count = from.Read(some) / channels;
        if (count == 0)
        {
            // The file is shorter than it says.
            some.AsSpan().Clear();
            count = some.Length / channels;
        }

        count = Math.Min(count, frames - end);
        Volatile.Write(ref first, Math.Max(first, end + count - SongRoom));
        for (int i = 0; i < count * channels; i++)
        {
            samples[(((end + (i / channels)) & mask) * channels) + (i % channels)] = ToShort(some[i]);
        }

        Volatile.Write(ref end, end + count);
    }
}
