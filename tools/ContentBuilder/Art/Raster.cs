using System.Security.Cryptography;

namespace ContentBuilder.Art;

/// <summary>Premultiplied RGBA pixels, row after row from the top.</summary>
internal sealed class Raster(int width, int height)
{
    public const int PixelBytes = 4;

    public int Width { get; } = width;

    public int Height { get; } = height;

    public byte[] Pixels { get; } = new byte[width * height * PixelBytes];

    /// <summary>The smallest rectangle inside the given one that holds all that is visible there, or null where nothing is.</summary>
    public PixelBox? VisibleIn(PixelBox box)
    {
        int left = box.Right, top = box.Bottom, right = box.Left, bottom = box.Top;
        for (int y = box.Top; y < box.Bottom; y++)
        {
            for (int x = box.Left; x < box.Right; x++)
            {
                if (Pixels[((y * Width) + x) * PixelBytes + 3] != 0)
                {
                    left = Math.Min(left, x);
                    right = Math.Max(right, x + 1);
                    top = Math.Min(top, y);
                    bottom = y + 1;
                }
            }
        }

        return right > left ? new PixelBox(left, top, right, bottom) : null;
    }

    /// <summary>Tells rectangles with different pixels apart.</summary>
    public string Fingerprint(PixelBox box)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        for (int y = box.Top; y < box.Bottom; y++)
        {
            hash.AppendData(Pixels.AsSpan(((y * Width) + box.Left) * PixelBytes, box.Width * PixelBytes));
        }

        return $"{box.Width}x{box.Height} {Convert.ToHexString(hash.GetHashAndReset())}";
    }

    /// <summary>A picture half as wide and high: each pixel is the mean of four. An odd last row or column stands for itself.</summary>
    public Raster Half()
    {
        var half = new Raster((Width + 1) / 2, (Height + 1) / 2);
        for (int y = 0; y < half.Height; y++)
        {
            int upper = 2 * y * Width, lower = Math.Min((2 * y) + 1, Height - 1) * Width;
            for (int x = 0; x < half.Width; x++)
            {
                int left = 2 * x, right = Math.Min(left + 1, Width - 1);
                int a = (upper + left) * PixelBytes, b = (upper + right) * PixelBytes;
                int c = (lower + left) * PixelBytes, d = (lower + right) * PixelBytes;
                int to = ((y * half.Width) + x) * PixelBytes;
                for (int channel = 0; channel < PixelBytes; channel++)
                {
                    half.Pixels[to + channel] = (byte)((Pixels[a + channel] + Pixels[b + channel] + Pixels[c + channel] + Pixels[d + channel] + 2) / 4);
                }
            }
        }

        return half;
    }

    /// <summary>
    /// Copies a rectangle of another picture here, with a border around it. The border shows what lies beside the
    /// rectangle in that picture, and repeats its last pixels beyond the edge, so that smoothing never draws in a neighbour.
    /// </summary>
    public void Paste(Raster from, PixelBox box, int x, int y, int border)
    {
        for (int row = -border; row < box.Height + border; row++)
        {
            int source = Math.Clamp(box.Top + row, 0, from.Height - 1) * from.Width;
            int target = (((y + row) * Width) + x) * PixelBytes;
            Buffer.BlockCopy(from.Pixels, (source + box.Left) * PixelBytes, Pixels, target, box.Width * PixelBytes);
            for (int side = 1; side <= border; side++)
            {
                int before = (source + Math.Max(box.Left - side, 0)) * PixelBytes;
                int after = (source + Math.Min(box.Right - 1 + side, from.Width - 1)) * PixelBytes;
                Buffer.BlockCopy(from.Pixels, before, Pixels, target - (side * PixelBytes), PixelBytes);
                Buffer.BlockCopy(from.Pixels, after, Pixels, target + ((box.Width - 1 + side) * PixelBytes), PixelBytes);
            }
        }
    }
}

/// <summary>A rectangle of whole pixels; right and bottom lie just outside.</summary>
internal readonly record struct PixelBox(int Left, int Top, int Right, int Bottom)
{
    public int Width => Right - Left;

    public int Height => Bottom - Top;

    public static PixelBox operator /(PixelBox box, int divisor) => new(box.Left / divisor, box.Top / divisor, box.Right / divisor, box.Bottom / divisor);
}
