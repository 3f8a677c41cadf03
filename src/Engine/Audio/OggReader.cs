using NVorbis;

namespace Engine.Audio;

/// <summary>
/// Decodes an Ogg Vorbis file. As with MP3 its packets are found here: the decoder's library, left to itself, waits for ever at
/// some places of whole files and at the end of some that were cut or joined.
/// </summary>
internal sealed class OggReader : PacketReader
{
    private readonly OggPackets packets;
    private readonly StreamDecoder decoder;

    public OggReader(byte[] file)
    {
        packets = new OggPackets(file);
        decoder = new StreamDecoder(packets);

        // Only the decoder can tell how long the packets are, and does so when it is sent to one.
        decoder.SeekTo(0);
    }

    public override int SampleRate => decoder.SampleRate;

    public override int Channels => decoder.Channels;

    public override long Frames => packets.Starts[^1];

    public override void Dispose() => decoder.Dispose();

    protected override int PacketAt(long frame)
    {
        int found = Array.BinarySearch(packets.Starts, (int)frame);
        return found >= 0 ? found : ~found - 1;
    }

    protected override long StartOf(int packet) => packets.Starts[packet];

    protected override int Decode(int packet, float[] into)
    {
        try
        {
            if (!packets.IsNext(packet))
            {
                decoder.SeekTo(packet);
            }

            int samples = (packets.Starts[packet + 1] - packets.Starts[packet]) * Channels;
            return decoder.Read(into, 0, samples);
        }
        catch (Exception)
        {
            // It throws whatever the damage leads it to, and has to begin anew.
            packets.Lose();
            return 0;
        }
    }
}
