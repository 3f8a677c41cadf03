using OggVorbisEncoder;

namespace Band.Sound;

/// <summary>Writes Ogg Vorbis files: stereo, 44.1 kHz.</summary>
internal static class OggFile
{
    /// <summary>From 0 to 1; this is about 160 kilobits a second, where trained ears stop hearing a difference.</summary>
    private const float Quality = 0.5f;

    /// <summary>The encoder keeps all that it was given and has not written yet, so it gets a little at a time.</summary>
    private const int Stretch = 1 << 13;

    /// <summary>The encoder swallows so many samples at the start; they are given to it beforehand, or all music would come early.</summary>
    private const int Swallowed = 1024;

    /// <summary>Numbers a stream within a file. It is the same for all, so that the same song gives the same bytes.</summary>
    private const int Serial = 1;

    public static void Write(string path, Stereo sound)
    {
        using FileStream file = File.Create(path);
        var info = VorbisInfo.InitVariableBitRate(2, Stereo.Rate, Quality);
        var stream = new OggStream(Serial);
        stream.PacketIn(HeaderPacketBuilder.BuildInfoPacket(info));
        stream.PacketIn(HeaderPacketBuilder.BuildCommentsPacket(new Comments()));
        stream.PacketIn(HeaderPacketBuilder.BuildBooksPacket(info));
        WritePages(stream, file, force: true);

        var encoder = ProcessingState.Create(info);
        encoder.WriteData([new float[Swallowed], new float[Swallowed]], Swallowed, 0);
        float[][] channels = [sound.Left, sound.Right];
        for (int at = 0; at < sound.Length; at += Stretch)
        {
            encoder.WriteData(channels, Math.Min(Stretch, sound.Length - at), at);
            WritePackets(encoder, stream, file);
        }

        encoder.WriteEndOfStream();
        WritePackets(encoder, stream, file);
        WritePages(stream, file, force: true);
    }

    private static void WritePackets(ProcessingState encoder, OggStream stream, Stream file)
    {
        while (!stream.Finished && encoder.PacketOut(out OggPacket packet))
        {
            stream.PacketIn(packet);
            WritePages(stream, file, force: false);
        }
    }

    private static void WritePages(OggStream stream, Stream file, bool force)
    {
        while (stream.PageOut(out OggPage page, force))
        {
            file.Write(page.Header);
            file.Write(page.Body);
        }
    }
}
