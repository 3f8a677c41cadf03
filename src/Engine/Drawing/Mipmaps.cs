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
        int halfWidth = Math.Max(1, width / 2);
        int halfHeight = Math.Max(1, height / 2);
        byte[] half = new byte[halfWidth * halfHeight * 4];
        int right = width > 1 ? 4 : 0;
        int below = height > 1 ? width * 4 : 0;
        for (int y = 0; y < halfHeight; y++)
        {
            for (int x = 0; x < halfWidth; x++)
            {
                int from = ((y * 2 * width) + (x * 2)) * 4;
                int to = ((y * halfWidth) + x) * 4;
                for (int channel = 0; channel < 4; channel++, from++, to++)
                {
                    half[to] = (byte)((pixels[from] + pixels[from + right] + pixels[from + below] + pixels[from + right + below] + 2) / 4);
                }
            }
        }

        return half;
    }
}
