using System.Buffers.Binary;
using System.Text;

namespace Engine.Audio;

/// <summary>Reads a wave file of whole numbers of 8 to 32 bits, or of floats.</summary>
internal sealed class WaveReader : SoundReader
{
    private const int Floats = 3, Extensible = 0xFFFE;

    private readonly ReadOnlyMemory<byte> data;
    private readonly int kind;
    private readonly int bits;
    private int at;

    public WaveReader(ReadOnlyMemory<byte> file)
    {
        var rest = file[12..];
        while (rest.Length >= 8)
        {
            int length = (int)Math.Min(BinaryPrimitives.ReadUInt32LittleEndian(rest.Span[4..]), (uint)rest.Length - 8);
            var chunk = rest.Slice(8, length).Span;
            switch (Encoding.ASCII.GetString(rest.Span[..4]))
            {
                case "fmt " when length >= 16:
                    kind = BinaryPrimitives.ReadUInt16LittleEndian(chunk);
                    Channels = BinaryPrimitives.ReadUInt16LittleEndian(chunk[2..]);
                    SampleRate = BinaryPrimitives.ReadInt32LittleEndian(chunk[4..]);
                    bits = BinaryPrimitives.ReadUInt16LittleEndian(chunk[14..]);
                    kind = kind == Extensible && length >= 26 ? BinaryPrimitives.ReadUInt16LittleEndian(chunk[24..]) : kind;
                    break;
                case "data":
                    data = rest.Slice(8, length);
                    break;
            }

            // A chunk of odd length is followed by one byte of nothing.
            rest = rest[Math.Min(rest.Length, 8 + length + (length & 1))..];
        }

        if (Channels == 0 || SampleRate <= 0 || bits is not (8 or 16 or 24 or 32) || kind is not (1 or Floats))
        {
            throw new InvalidDataException("this kind of wave file is not known");
        }
    }

    public override int SampleRate { get; }

    public override int Channels { get; }

    public override long Frames => data.Length / (bits / 8) / Channels;

    public override int Read(Span<float> samples)
    {
        int size = bits / 8, count = Math.Min(samples.Length, (data.Length - at) / size);
        for (int i = 0; i < count; i++, at += size)
        {
            var sample = data.Span.Slice(at, size);
            samples[i] = size switch
            {
                1 => (sample[0] - 128) / 128f,
                2 => BinaryPrimitives.ReadInt16LittleEndian(sample) / 32768f,
                3 => ((sample[0] << 8) | (sample[1] << 16) | (sample[2] << 24)) / 2147483648f,
                _ when kind == Floats => BinaryPrimitives.ReadSingleLittleEndian(sample),
                _ => BinaryPrimitives.ReadInt32LittleEndian(sample) / 2147483648f,
            };
        }

        return count;
    }

    public override void SeekTo(long frame) => at = (int)(frame * Channels * (bits / 8));

    public override void Dispose()
    {
    }
}
