using System.Buffers.Binary;
using System.IO.Compression;
using StbImageSharp;

namespace Engine.Drawing;

/// <summary>Reads and writes pictures as files: PNG and JPEG in, PNG out.</summary>
public static class PictureFile
{
    /// <summary>Pixels of a side, and of all: those of a screen of 1920 x 1080. Pictures come from outside, and a damaged one may claim gigabytes.</summary>
    private const int LongestSide = 4096;
    private const int MostPixels = 2 << 20;

    private static ReadOnlySpan<byte> PngTag => [0x89, (byte)'P', (byte)'N', (byte)'G', 0x0D, 0x0A, 0x1A, 0x0A];

    /// <summary>The picture as a texture, or null when the bytes are no picture.</summary>
    public static Texture? Decode(ReadOnlySpan<byte> bytes, string name)
    {
        ImageResult image;
        try
        {
            using EndingFile file = new(bytes.ToArray());
            if (ImageInfo.FromStream(file) is not { Width: > 0 and <= LongestSide, Height: > 0 and <= LongestSide } size
                || size.Width * size.Height > MostPixels)
            {
                throw new InvalidDataException("its kind is not known, or it is larger than any banner");
            }

            if (bytes.StartsWith(PngTag))
            {
                CheckPixels(bytes, size.Width, size.Height);
            }

            image = ImageResult.FromStream(file, ColorComponents.RedGreenBlueAlpha);
        }
        catch (Exception e)
        {
            // The decoder throws whatever the damage leads it to.
            Log.Warning($"\"{name}\" is no picture: {e.Message}");
            return null;
        }

        byte[] pixels = image.Data;
        for (int i = 0; i < pixels.Length; i += 4)
        {
            int alpha = pixels[i + 3];
            pixels[i] = (byte)(((pixels[i] * alpha) + 127) / 255);
            pixels[i + 1] = (byte)(((pixels[i + 1] * alpha) + 127) / 255);
            pixels[i + 2] = (byte)(((pixels[i + 2] * alpha) + 127) / 255);
        }

        return new Texture(name, image.Width, image.Height, Mipmaps.Of(pixels, image.Width, image.Height));
    }

    /// <summary>A PNG file of premultiplied RGBA pixels.</summary>
    public static byte[] EncodePng(ReadOnlySpan<byte> pixels, int width, int height)
    {
        using MemoryStream file = new();
        file.Write(PngTag);
        byte[] header = new byte[13];
        BinaryPrimitives.WriteInt32BigEndian(header, width);
        BinaryPrimitives.WriteInt32BigEndian(header.AsSpan(4), height);
        header[8] = 8; // bits a channel
        header[9] = 6; // RGB with alpha
        WriteChunk(file, "IHDR"u8, header);

        using MemoryStream body = new();
        using (ZLibStream packed = new(body, CompressionLevel.Fastest, leaveOpen: true))
        {
            byte[] row = new byte[1 + (width * 4)];
            for (int y = 0; y < height; y++)
            {
                WriteRow(pixels.Slice(y * width * 4, width * 4), row);
                packed.Write(row);
            }
        }

        WriteChunk(file, "IDAT"u8, body.GetBuffer().AsSpan(0, (int)body.Length));
        WriteChunk(file, "IEND"u8, []);
        return file.ToArray();
    }

    // The decoder unpacks whatever there is before it looks at the size, and a megabyte may hold a thousand.
    private static void CheckPixels(ReadOnlySpan<byte> file, int width, int height)
    {
        const int ChunkHead = 8, ChunkEnd = 4, PackedHead = 2, MostBytesOfPixel = 8, MostRowsOfRow = 2;
        using MemoryStream packed = new();
        for (var rest = file[PngTag.Length..]; rest.Length > ChunkHead;)
        {
            int length = (int)Math.Min(BinaryPrimitives.ReadUInt32BigEndian(rest), (uint)(rest.Length - ChunkHead));
            if (rest[4..ChunkHead].SequenceEqual("IDAT"u8))
            {
                packed.Write(rest.Slice(ChunkHead, length));
            }

            rest = rest[Math.Min(rest.Length, ChunkHead + length + ChunkEnd)..];
        }

        packed.Position = PackedHead;
        using DeflateStream pixels = new(packed, CompressionMode.Decompress);
        byte[] part = new byte[1 << 16];
        long left = ((long)width * height * MostBytesOfPixel) + (height * MostRowsOfRow);
        for (int read; (read = pixels.Read(part)) > 0;)
        {
            left -= read;
            if (left < 0)
            {
                throw new InvalidDataException("it holds more than its pixels");
            }
        }
    }

    // Each pixel is written as its difference to the one on its left, which packs flat drawings well.
    private static void WriteRow(ReadOnlySpan<byte> pixels, Span<byte> row)
    {
        row[0] = 1;
        Span<byte> left = stackalloc byte[4];
        left.Clear();
        for (int i = 0; i < pixels.Length; i += 4)
        {
            int alpha = pixels[i + 3];
            for (int channel = 0; channel < 4; channel++)
            {
                int value = pixels[i + channel];
                if (channel < 3 && alpha is > 0 and < 255)
                {
                    value = Math.Min(255, ((value * 255) + (alpha / 2)) / alpha);
                }

                row[1 + i + channel] = (byte)(value - left[channel]);
                left[channel] = (byte)value;
            }
        }
    }

    private static void WriteChunk(MemoryStream file, ReadOnlySpan<byte> kind, ReadOnlySpan<byte> content)
    {
        Span<byte> number = stackalloc byte[4];
        BinaryPrimitives.WriteInt32BigEndian(number, content.Length);
        file.Write(number);
        file.Write(kind);
        file.Write(content);
        BinaryPrimitives.WriteUInt32BigEndian(number, ~Checksum(Checksum(uint.MaxValue, kind), content));
        file.Write(number);
    }

    private static uint Checksum(uint sum, ReadOnlySpan<byte> bytes)
    {
        foreach (byte b in bytes)
        {
            sum = ChecksumTable[(sum ^ b) & 0xFF] ^ (sum >> 8);
        }

        return sum;
    }

    private static readonly uint[] ChecksumTable = [.. Enumerable.Range(0, 256).Select(static n =>
    {
        uint value = (uint)n;
        for (int bit = 0; bit < 8; bit++)
        {
            value = (value & 1) != 0 ? 0xEDB88320 ^ (value >> 1) : value >> 1;
        }

        return value;
    })];

    /// <summary>To the decoder a file goes on for ever with zeros, and in some damaged ones it looks for the end for ever.</summary>
    private sealed class EndingFile(byte[] bytes) : MemoryStream(bytes)
    {
        private const int MostBeyondEnd = 4096;

        private int beyondEnd;

        public override int ReadByte()
        {
            int read = base.ReadByte();
            return read >= 0 || ++beyondEnd < MostBeyondEnd ? read : throw new EndOfStreamException("it breaks off");
        }
    }
}
