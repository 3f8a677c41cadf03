using SkiaSharp;

namespace Band.Check;

/// <summary>A canvas for diagrams, saved as PNG.</summary>
internal sealed class Picture(int width, int height) : IDisposable
{
    private readonly SKSurface surface = SKSurface.Create(new SKImageInfo(width, height));
    private readonly SKPaint paint = new();

    public void Fill(double x, double y, double w, double h, uint colour)
    {
        paint.Color = new SKColor(colour | 0xFF000000);
        surface.Canvas.DrawRect((int)Math.Round(x), (int)Math.Round(y), (int)Math.Round(w), (int)Math.Round(h), paint);
    }

    /// <summary>Letters of three by five dots, each dot <paramref name="size"/> pixels wide.</summary>
    public void Write(double x, double y, string text, uint colour, int size = 2)
    {
        foreach (char letter in text.ToUpperInvariant())
        {
            if (Letters.TryGetValue(letter, out string? dots))
            {
                for (int i = 0; i < 15; i++)
                {
                    if (dots[i] == '#')
                    {
                        Fill(x + i % 3 * size, y + i / 3 * size, size, size, colour);
                    }
                }
            }

            x += 4 * size;
        }
    }

    public void Dispose()
    {
        surface.Dispose();
        paint.Dispose();
    }

    public void Save(string path)
    {
        using SKImage image = surface.Snapshot();
        using FileStream file = File.Create(path);
        image.Encode(SKEncodedImageFormat.Png, 100).SaveTo(file);
    }

    private static readonly Dictionary<char, string> Letters = new()
    {
        ['0'] = "####.##.##.####",
        ['1'] = ".#.##..#..#.###",
        ['2'] = "###..#####..###",
        ['3'] = "###..#.##..####",
        ['4'] = "#.##.####..#..#",
        ['5'] = "####..###..####",
        ['6'] = "####..####.####",
        ['7'] = "###..#..#.#..#.",
        ['8'] = "####.#####.####",
        ['9'] = "####.####..####",
        ['A'] = ".#.#.#####.##.#",
        ['B'] = "##.#.###.#.###.",
        ['C'] = ".###..#..#...##",
        ['D'] = "##.#.##.##.###.",
        ['E'] = "####..##.#..###",
        ['F'] = "####..##.#..#..",
        ['G'] = ".###..#.##.#.##",
        ['H'] = "#.##.#####.##.#",
        ['I'] = "###.#..#..#.###",
        ['J'] = "..#..#..##.#.#.",
        ['K'] = "#.##.###.#.##.#",
        ['L'] = "#..#..#..#..###",
        ['M'] = "#.#####.##.##.#",
        ['N'] = "##.#.##.##.##.#",
        ['O'] = ".#.#.##.##.#.#.",
        ['P'] = "##.#.###.#..#..",
        ['Q'] = ".#.#.##.#.#..##",
        ['R'] = "##.#.###.#.##.#",
        ['S'] = ".###...#...###.",
        ['T'] = "###.#..#..#..#.",
        ['U'] = "#.##.##.##.####",
        ['V'] = "#.##.##.##.#.#.",
        ['W'] = "#.##.##.#####.#",
        ['X'] = "#.##.#.#.#.##.#",
        ['Y'] = "#.##.#.#..#..#.",
        ['Z'] = "###..#.#.#..###",
        ['.'] = ".............#.",
        ['-'] = "......###......",
        ['#'] = "#.#####.#####.#",
        [':'] = "....#.....#....",
        ['/'] = "..#..#.#.#..#..",
        ['%'] = "#.#..#.#.#..#.#",
        ['+'] = "....#.###.#....",
    };
}
