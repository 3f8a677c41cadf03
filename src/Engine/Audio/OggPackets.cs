using System.Buffers.Binary;
using NVorbis;
using NVorbis.Contracts;
using IPacketProvider = NVorbis.Contracts.IPacketProvider;

namespace Engine.Audio;

/// <summary>
/// The packets of the first sound in an Ogg file. The decoder takes one after another, and is sent to a place by the number of a
/// packet instead of a time.
/// </summary>
internal sealed class OggPackets : IPacketProvider
{
    /// <summary>Packets in front of the sound: what it is, its names, and the tables to decode it.</summary>
    private const int Headers = 3;

    private const int PageHeaderBytes = 27;
    private const int ChecksumPlace = 22;

    private readonly byte[] file;

    // A packet that has no room on its page goes on on the next one. Each packet has the pieces up to its end.
    private readonly List<(int Start, int Length)> pieces = [];
    private readonly List<int> ends = [];

    // When the last page ends and when the one before it did, in samples, and how many packets had ended by then.
    private long lastTime;
    private long timeBefore;
    private int packetsBefore;
    private int nextPage;
    private int next;

    public OggPackets(byte[] file)
    {
        this.file = file;
        FindAll();
        if (ends.Count < Headers + 2)
        {
            throw new InvalidDataException("there is no sound in it");
        }
    }

    /// <summary>
    /// The first sample of each packet, and the end of the last one. As every packet fades into the next, the first two in the file
    /// make packet 0 together.
    /// </summary>
    public int[] Starts { get; private set; } = [];

    /// <summary>How many pieces belong to whole packets.</summary>
    private int Finished => ends.Count > 0 ? ends[^1] : 0;

    bool IPacketProvider.CanSeek => true;

    int IPacketProvider.StreamSerial => 0;

    /// <summary>Whether the decoder has come to this packet by itself.</summary>
    public bool IsNext(int packet) => next == Headers + packet + 1;

    /// <summary>The decoder has to be sent to its next packet.</summary>
    public void Lose() => next = 0;

    IPacket? IPacketProvider.PeekNextPacket() => next < ends.Count ? new Packet(this, next) : null;

    IPacket? IPacketProvider.GetNextPacket() => next < ends.Count ? new Packet(this, next++) : null;

    long IPacketProvider.GetGranuleCount() => Starts.Length;

    long IPacketProvider.SeekTo(long granulePos, int preRoll, GetPacketGranuleCount getPacketGranuleCount)
    {
        if (Starts.Length == 0)
        {
            Measure(getPacketGranuleCount);
        }

        next = Headers + (int)granulePos;
        return granulePos;
    }

    /// <summary>The sum that a page carries; its own place counts as empty.</summary>
    internal static uint Checksum(ReadOnlySpan<byte> page)
    {
        const uint Polynomial = 0x04C11DB7;
        uint sum = 0;
        for (int i = 0; i < page.Length; i++)
        {
            sum ^= (i is >= ChecksumPlace and < ChecksumPlace + 4 ? 0u : page[i]) << 24;
            for (int bit = 0; bit < 8; bit++)
            {
                sum = (sum << 1) ^ ((sum >> 31) * Polynomial);
            }
        }

        return sum;
    }

    private void Measure(GetPacketGranuleCount lengthOf)
    {
        Starts = new int[ends.Count - Headers];
        for (int i = 1; i < Starts.Length; i++)
        {
            Starts[i] = Starts[i - 1] + lengthOf(new Packet(this, Headers + i));
        }

        // The last page may end before its packets do.
        int lastPage = Starts[Math.Max(0, packetsBefore - Headers - 1)];
        int end = (int)Math.Clamp(lastPage + lastTime - timeBefore, lastPage, Starts[^1]);
        for (int i = Starts.Length - 1; Starts[i] > end; i--)
        {
            Starts[i] = end;
        }
    }

    private void FindAll()
    {
        int? sound = null;
        int following;
        for (int page = FindPage(0); page < file.Length; page = following)
        {
            int end = EndOfPage(page), stream = BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(page + 14));

            // What lies on a whole page, such as a picture of the cover, can look like the beginning of another one.
            following = end == file.Length || IsPage(end) ? end : FindPage(page + 1);
            bool isFirst = (file[page + 5] & 2) != 0;
            if (isFirst && stream == sound)
            {
                // The same file stands behind itself once more.
                break;
            }

            if (end > following)
            {
                // A part of the page is missing.
                continue;
            }

            if (isFirst && sound is null && file.AsSpan(page..end).IndexOf("\x01vorbis"u8) >= 0)
            {
                sound = stream;
            }

            if (stream == sound)
            {
                // From damaged tables the decoder makes others of many gigabytes, or never comes to an end.
                if (ends.Count < Headers && Checksum(file.AsSpan(page..end)) != BinaryPrimitives.ReadUInt32LittleEndian(file.AsSpan(page + ChecksumPlace)))
                {
                    throw new InvalidDataException("its beginning is damaged");
                }

                TakePage(page);
            }
        }
    }

    private bool IsPage(int place) => place <= file.Length - PageHeaderBytes && file.AsSpan(place).StartsWith("OggS"u8);

    /// <summary>Where the next page begins; the end of the file behind the last one.</summary>
    private int FindPage(int from)
    {
        int found = file.AsSpan(from).IndexOf("OggS"u8);
        return found < 0 || from + found + PageHeaderBytes > file.Length ? file.Length : from + found;
    }

    /// <summary>A page says how many lengths follow its header, and they how many bytes follow them.</summary>
    private int EndOfPage(int page)
    {
        int start = page + PageHeaderBytes, end = start + file[start - 1];
        for (int i = start; i < Math.Min(start + file[start - 1], file.Length); i++)
        {
            end += file[i];
        }

        return end;
    }

    private void TakePage(int page)
    {
        int number = BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(page + 18));
        long time = BinaryPrimitives.ReadInt64LittleEndian(file.AsSpan(page + 6));
        if (time >= 0)
        {
            (timeBefore, lastTime, packetsBefore) = (lastTime, time, ends.Count);
        }

        // A packet that has lost a part is dropped.
        bool goesOn = (file[page + 5] & 1) != 0, isLost = goesOn && number != nextPage;
        nextPage = number + 1;
        if (isLost || !goesOn)
        {
            DropUnfinished();
        }

        int first = page + PageHeaderBytes, at = first + file[first - 1], length = 0;
        for (int i = first; i < first + file[first - 1]; i++)
        {
            // A packet is as long as its lengths together; one below 255 is its last.
            length += file[i];
            bool isEnd = file[i] < 255;
            if (isEnd || i == first + file[first - 1] - 1)
            {
                pieces.Add((at, length));
                (at, length) = (at + length, 0);
            }

            if (isEnd && !isLost && IsWanted(pieces[Finished]))
            {
                ends.Add(pieces.Count);
            }
            else if (isEnd)
            {
                DropUnfinished();
                isLost = false;
            }
        }
    }

    private void DropUnfinished() => pieces.RemoveRange(Finished, pieces.Count - Finished);

    /// <summary>Behind the headers only sound counts; its packets begin with a 0.</summary>
    private bool IsWanted((int Start, int Length) beginning) =>
        beginning.Length > 0 && (ends.Count < Headers || (file[beginning.Start] & 1) == 0);

    private sealed class Packet(OggPackets all, int number) : DataPacket
    {
        private readonly int first = number == 0 ? 0 : all.ends[number - 1];
        private readonly int end = all.ends[number];
        private int piece = number == 0 ? 0 : all.ends[number - 1];
        private int at;

        protected override int TotalBits
        {
            get
            {
                int bytes = 0;
                for (int i = first; i < end; i++)
                {
                    bytes += all.pieces[i].Length;
                }

                return bytes * 8;
            }
        }

        public override void Reset()
        {
            (piece, at) = (first, 0);
            base.Reset();
        }

        protected override int ReadNextByte()
        {
            while (piece < end && at == all.pieces[piece].Length)
            {
                (piece, at) = (piece + 1, 0);
            }

            return piece < end ? all.file[all.pieces[piece].Start + at++] : -1;
        }
    }
}
