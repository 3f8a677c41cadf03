using Engine.Drawing;

namespace Engine.Platform;

/// <summary>Grows a letter by some pixels all round, with round corners and soft edges.</summary>
internal static class GlyphOutline
{
    private const float Far = 1e9f;

    public static GlyphBitmap Around(in GlyphBitmap letter, float width)
    {
        if (letter.Width == 0)
        {
            return letter;
        }

        int margin = (int)MathF.Ceiling(width) + 1;
        int wide = letter.Width + (margin * 2);
        int high = letter.Height + (margin * 2);

        // Squared distances to the letter, first of the edge pixels by how much they are covered, then of all the others.
        float[] distances = new float[wide * high];
        Array.Fill(distances, Far);
        for (int y = 0; y < letter.Height; y++)
        {
            for (int x = 0; x < letter.Width; x++)
            {
                float missing = 1 - (letter.Cover[(y * letter.Width) + x] / 255f);
                if (missing < 1)
                {
                    distances[((y + margin) * wide) + x + margin] = missing * missing;
                }
            }
        }

        for (int x = 0; x < wide; x++)
        {
            Spread(distances, x, wide, high);
        }

        for (int y = 0; y < high; y++)
        {
            Spread(distances, y * wide, 1, wide);
        }

        byte[] cover = new byte[distances.Length];
        for (int i = 0; i < cover.Length; i++)
        {
            cover[i] = (byte)(Math.Clamp(width + 1 - MathF.Sqrt(distances[i]), 0, 1) * 255);
        }

        return new(letter.Left - margin, letter.Top - margin, wide, high, cover);
    }

    // The lower envelope of the parabolas that stand on each pixel of a row or column: exact distances in one pass.
    private static void Spread(float[] values, int start, int step, int count)
    {
        Span<float> heights = count <= 512 ? stackalloc float[count] : new float[count];
        Span<int> roots = count <= 512 ? stackalloc int[count] : new int[count];
        Span<float> borders = count <= 512 ? stackalloc float[count + 1] : new float[count + 1];
        for (int i = 0; i < count; i++)
        {
            heights[i] = values[start + (i * step)];
        }

        int last = 0;
        roots[0] = 0;
        borders[0] = -Far;
        borders[1] = Far;
        for (int i = 1; i < count; i++)
        {
            float border;
            do
            {
                int root = roots[last];
                border = (heights[i] - heights[root] + (i * i) - (root * root)) / (2f * (i - root));
            }
            while (border <= borders[last] && --last >= 0);

            last++;
            roots[last] = i;
            borders[last] = border;
            borders[last + 1] = Far;
        }

        for (int i = 0, at = 0; i < count; i++)
        {
            while (borders[at + 1] < i)
            {
                at++;
            }

            int away = i - roots[at];
            values[start + (i * step)] = (away * away) + heights[roots[at]];
        }
    }
}
