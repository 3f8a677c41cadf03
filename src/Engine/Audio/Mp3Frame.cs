using System.Buffers.Binary;
using NLayer;

namespace Engine.Audio;

/// <summary>
/// One frame of an MP3 file after another: tells the decoder what its header says, and hands out its bits. A frame may borrow bits from
/// the ends of those before it. The decoder gets them together, since it loses its way where it has to collect them itself.
/// </summary>
internal sealed class Mp3Frame(byte[] file) : IMpegFrame
{
    private const int HeaderBytes = 4, CheckBytes = 2;

    /// <summary>Thousand bits a second by their index in a header; 0 for what is no number.</summary>
    private static readonly int[] rates = [0, 32, 40, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320, 0];
    private static readonly int[] lowRates = [0, 8, 16, 24, 32, 40, 48, 56, 64, 80, 96, 112, 128, 144, 160, 0];

    /// <summary>What follows the header, with everything borrowed in its place.</summary>
    private readonly List<byte> body = [];

    private int start;
    private uint header;
    private int at;
    private ulong bits;
    private int bitCount;

    public MpegVersion Version => (header >> 19 & 3) switch
    {
        3 => MpegVersion.Version1,
        2 => MpegVersion.Version2,
        0 => MpegVersion.Version25,
        _ => MpegVersion.Unknown,
    };

    public MpegLayer Layer => MpegLayer.LayerIII;

    public bool HasCrc => (header >> 16 & 1) == 0;

    public int BitRateIndex => (int)(header >> 12 & 15);

    public int BitRate => 1000 * (Version == MpegVersion.Version1 ? rates : lowRates)[BitRateIndex];

    public int SampleRateIndex => (int)(header >> 10 & 3);

    public int SampleRate => (SampleRateIndex switch { 0 => 44100, 1 => 48000, _ => 32000 })
        / (Version switch { MpegVersion.Version1 => 1, MpegVersion.Version2 => 2, _ => 4 });

    public MpegChannelMode ChannelMode => (MpegChannelMode)(header >> 6 & 3);

    public int ChannelModeExtension => (int)(header >> 4 & 3);

    public int Channels => ChannelMode == MpegChannelMode.Mono ? 1 : 2;

    public bool IsCopyrighted => (header >> 3 & 1) == 1;

    public bool IsCorrupted => false;

    public int SampleCount => Version == MpegVersion.Version1 ? 1152 : 576;

    int IMpegFrame.FrameLength => HeaderBytes + (HasCrc ? CheckBytes : 0) + body.Count;

    /// <summary>In bytes, with the header.</summary>
    private int FrameLength => (SampleCount / 8 * BitRate / SampleRate) + (int)(header >> 9 & 1);

    /// <summary>Bytes that say how the sound is packed.</summary>
    private int GuideBytes => (Version == MpegVersion.Version1, Channels) switch { (true, 2) => 32, (false, 1) => 9, _ => 17 };

    private int GuideStart => start + HeaderBytes + (HasCrc ? CheckBytes : 0);

    private ReadOnlySpan<byte> Sound => file.AsSpan((GuideStart + GuideBytes)..(start + FrameLength));

    private bool IsFrame => header >> 21 == 0x7FF && (header >> 17 & 3) == 1 && Version != MpegVersion.Unknown && SampleRateIndex != 3 && BitRate > 0;

    /// <summary>What all frames of a file have in common.</summary>
    private (uint, int) Kind => (header & 0xFFFE0C00, Channels);

    /// <summary>Some files begin with a frame that holds no sound but a table of the others.</summary>
    private bool IsTable
    {
        get
        {
            var beginning = file.AsSpan(start, Math.Min(FrameLength, 40));
            return beginning.IndexOf("Xing"u8) >= 0 || beginning.IndexOf("Info"u8) >= 0 || beginning.IndexOf("VBRI"u8) >= 0;
        }
    }

    /// <summary>Where the frames with sound begin. What else the file holds, such as a picture of the cover, is passed over.</summary>
    public List<int> FindAll()
    {
        List<int> starts = [];
        (uint, int)? kind = null;
        int place = EndOfTag(), expected = -1;
        while (MoveTo(place))
        {
            var found = Kind;
            int end = IsFrame && found == (kind ?? found) ? place + FrameLength : int.MaxValue;

            // Anything can look like a frame by chance, but not with another one right behind it.
            if (end > file.Length || (place != expected && !(MoveTo(end) && IsFrame && Kind == found)))
            {
                place = NextSync(place + 1);
                continue;
            }

            MoveTo(place);
            if (kind is not null || !IsTable)
            {
                starts.Add(place);
            }

            (kind, place, expected) = (found, end, end);
        }

        return starts;
    }

    /// <summary>Every header begins with this byte; the end of the file when there is none left.</summary>
    private int NextSync(int from)
    {
        int found = file.AsSpan(from).IndexOf((byte)0xFF);
        return found < 0 ? file.Length : from + found;
    }

    /// <summary>False when no header has room there.</summary>
    public bool MoveTo(int place)
    {
        if (place > file.Length - HeaderBytes)
        {
            return false;
        }

        start = place;
        header = BinaryPrimitives.ReadUInt32BigEndian(file.AsSpan(place));
        return true;
    }

    /// <summary>Puts a frame together for the decoder. False when something that it borrows is missing.</summary>
    public bool Take(List<int> starts, int number)
    {
        MoveTo(starts[number]);
        body.Clear();
        body.AddRange(file.AsSpan(GuideStart, GuideBytes));
        body.AddRange(Sound);

        // The first 9 bits, in the later versions 8, tell how many bytes are borrowed. To the decoder there are none.
        int borrowed = Version == MpegVersion.Version1 ? (body[0] << 1) | (body[1] >> 7) : body[0];
        body[0] = 0;
        body[1] &= (byte)(Version == MpegVersion.Version1 ? 0x7F : 0xFF);
        for (int before = number - 1; borrowed > 0 && before >= 0; before--)
        {
            MoveTo(starts[before]);
            var lent = Sound[^Math.Min(borrowed, Sound.Length)..];
            body.InsertRange(GuideBytes, lent);
            borrowed -= lent.Length;
        }

        MoveTo(starts[number]);
        return borrowed == 0;
    }

    public void Reset() => (at, bits, bitCount) = (0, 0, 0);

    public int ReadBits(int count)
    {
        for (; bitCount < count; bitCount += 8)
        {
            bits = (bits << 8) | body[at++];
        }

        bitCount -= count;
        return (int)(bits >> bitCount & ((1UL << count) - 1));
    }

    /// <summary>Behind the names and pictures that may stand at the beginning; their length is written in sevens of bits.</summary>
    private int EndOfTag() => file is [(byte)'I', (byte)'D', (byte)'3', _, _, _, var a, var b, var c, var d, ..]
        ? 10 + (a << 21 | b << 14 | c << 7 | d)
        : 0;
}
