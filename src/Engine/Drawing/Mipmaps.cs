using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// <summary>Makes the smaller copies of a picture that keep it calm when it is drawn small.</summary>
public static class Mipmaps
{
    /// <summary>The picture and all its smaller copies down to a single pixel.</summary>
    public static byte[][] Of(byte[] pixels, int width, int height)
    {
        List<byte[]> levels = [pixels];
        while (width > 1 || height > 1)
        {
            levels.Add(Halve(levels[^1], width, height));
            width = Math.Max(1, width / 2);
            height = Math.Max(1, height / 2);
        }

        return [.. levels];
    }

    /// <summary>The next smaller copy of premultiplied RGBA pixels.</summary>
    public static byte[] Halve(byte[] pixels, int width, int height)
    {
        byte[] half = new byte[Math.Max(1, width / 2) * Math.Max(1, height / 2) * 4];
        Halve(pixels, width, height, half);
        return half;
    }

    /// <summary>Each pixel becomes the mean of four.</summary>
    public static void Halve(ReadOnlySpan<byte> pixels, int width, int height, Span<byte> half)
    {
        var from = MemoryMarshal.Cast<byte, uint>(pixels);
        var to = MemoryMarshal.Cast<byte, uint>(half);
        int halfWidth = Math.Max(1, width / 2);
        int halfHeight = Math.Max(1, height / 2);
        int right = width > 1 ? 1 : 0;
        int below = height > 1 ? width : 0;
        for (int y = 0; y < halfHeight; y++)
        {
            for (int x = 0; x < halfWidth; x++)
            {
                int at = (y * 2 * width) + (x * 2);
                uint a = from[at], b = from[at + right], c = from[at + below], d = from[at + right + below];
                to[(y * halfWidth) + x] = Mean(a, b, c, d) | (Mean(a >> 8, b >> 8, c >> 8, d >> 8) << 8);
            }
        }

        // Of every second channel, two at once.
        static uint Mean(uint a, uint b, uint c, uint d)
        {
            const uint Two = 0x00FF00FF, Rounding = 0x00020002;
            return (((a & Two) + (b & Two) + (c & Two) + (d & Two) + Rounding) >> 2) & Two;
        }
    }
}
