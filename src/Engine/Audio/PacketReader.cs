namespace Engine.Audio;

/// <summary>
/// Reads a file whose sound comes in packets of some hundredths of a second. Where each of them lies is known from the start, and
/// one that is damaged is silence of its length: so all the others stay in their places.
/// </summary>
internal abstract class PacketReader : SoundReader
{
    private float[] decoded = [];
    private int taken;
    private int filled;
    private int next;

    public override int Read(Span<float> samples)
    {
        int done = 0;
        while (done < samples.Length && (taken < filled || DecodeNext()))
        {
            int count = Math.Min(samples.Length - done, filled - taken);
            decoded.AsSpan(taken, count).CopyTo(samples[done..]);
            done += count;
            taken += count;
        }

        return done;
    }

    public override void SeekTo(long frame)
    {
        next = PacketAt(frame);
        long start = StartOf(next);
        taken = DecodeNext() ? (int)(frame - start) * Channels : 0;
    }

    /// <summary>The packet in which a sample of each channel lies; behind the last one there is one without sound.</summary>
    protected abstract int PacketAt(long frame);

    /// <summary>Its first sample of each channel.</summary>
    protected abstract long StartOf(int packet);

    /// <summary>Decodes one packet as if all before it had been decoded. Answers how many samples it got; those that are missing are silence.</summary>
    protected abstract int Decode(int packet, float[] into);

    private bool DecodeNext()
    {
        long start = StartOf(next);
        (taken, filled) = (0, 0);
        if (start >= Frames)
        {
            return false;
        }

        filled = (int)(StartOf(next + 1) - start) * Channels;
        if (decoded.Length < filled)
        {
            decoded = new float[filled];
        }

        int count = Decode(next++, decoded);
        decoded.AsSpan(count).Clear();
        return true;
    }
}
