using NLayer;

namespace Engine.Audio;

/// <summary>
/// Decodes an MP3 file. Its frames are found here and not by the decoder's library, because only who knows where they all
/// are can begin in the middle and be exact to the sample.
/// </summary>
internal sealed class Mp3Reader : PacketReader
{
    /// <summary>Frames that fade into the next one.</summary>
    private const int LeadIn = 2;

    private readonly List<int> starts;
    private readonly Mp3Frame frame;
    private readonly MpegFrameDecoder decoder = new();
    private readonly int samples;
    private int following;

    public Mp3Reader(byte[] file)
    {
        frame = new Mp3Frame(file);
        starts = frame.FindAll();
        if (starts.Count == 0)
        {
            throw new InvalidDataException("there is no sound in it");
        }

        frame.MoveTo(starts[0]);
        (SampleRate, Channels, samples) = (frame.SampleRate, frame.Channels, frame.SampleCount);
    }

    public override int SampleRate { get; }

    public override int Channels { get; }

    public override long Frames => StartOf(starts.Count);

    public override void Dispose()
    {
    }

    protected override int PacketAt(long frame) => (int)(frame / samples);

    protected override long StartOf(int packet) => (long)packet * samples;

    protected override int Decode(int packet, float[] into)
    {
        if (packet != following)
        {
            decoder.Reset();
            for (int before = Math.Max(0, packet - LeadIn); before < packet; before++)
            {
                DecodeFrame(before, into);
            }
        }

        following = packet + 1;
        return DecodeFrame(packet, into);
    }

    private int DecodeFrame(int packet, float[] into)
    {
        try
        {
            if (frame.Take(starts, packet))
            {
                return decoder.DecodeFrame(frame, into, 0);
            }
        }
        catch (Exception)
        {
            // It throws whatever the damage leads it to.
        }

        decoder.Reset();
        return 0;
    }
}
