namespace ContentBuilder.Art;

/// <summary>Lays rectangles out on texture pages, each as low and as far left as it fits.</summary>
internal static class Atlas
{
    public const int PageSide = 2048;

    /// <summary>Pixels around every sprite in which its picture goes on, or repeats its edge.</summary>
    public const int Border = 2;

    // The game also draws copies of half, a quarter and an eighth the size. On this grid none of them mixes two sprites.
    private const int Grid = 8;

    /// <summary>What comes first: the highest, the widest, the largest or the longest. None is best for all pages.</summary>
    private static readonly Func<(int Width, int Height), int>[] Orders = [s => s.Height, s => s.Width, s => s.Width * s.Height, s => Math.Max(s.Width, s.Height)];

    /// <summary>The longest side that still fits a page.</summary>
    public const int LargestSprite = PageSide - (2 * Grid);

    /// <returns>For each size the page and the place of its own top left pixel; and the sizes of the pages.</returns>
    public static (Placement[] Places, IReadOnlyList<(int Width, int Height)> Pages) Pack(IReadOnlyList<(int Width, int Height)> sizes)
    {
        // Narrow pages waste less for a handful of sprites; the first layout that needs the fewest pixels wins.
        (Placement[] Places, IReadOnlyList<(int Width, int Height)> Pages)? best = null;
        long fewest = long.MaxValue;
        for (int side = PageSide / 8; side <= PageSide; side += PageSide / 32)
        {
            foreach (var order in sizes.All(s => Cell(s.Width) <= side) ? Orders : [])
            {
                var layout = Pack(sizes, side, order);
                long pixels = layout.Pages.Sum(p => (long)p.Width * p.Height);
                if (pixels < fewest)
                {
                    (best, fewest) = (layout, pixels);
                }
            }
        }

        return best ?? throw new InvalidOperationException("a sprite is wider than a texture page");
    }

    private static (Placement[] Places, IReadOnlyList<(int Width, int Height)> Pages) Pack(IReadOnlyList<(int Width, int Height)> sizes, int pageWidth, Func<(int Width, int Height), int> order)
    {
        var places = new Placement[sizes.Count];
        var floors = new List<int[]>();
        foreach (int i in Enumerable.Range(0, sizes.Count).OrderByDescending(i => order(sizes[i])).ThenByDescending(i => sizes[i].Width))
        {
            int width = Cell(sizes[i].Width), height = Cell(sizes[i].Height);
            for (int page = 0; ; page++)
            {
                if (page == floors.Count)
                {
                    floors.Add(new int[pageWidth / Grid]);
                }

                if (LowestFit(floors[page], width, height) is var (x, y))
                {
                    Array.Fill(floors[page], y + height, x / Grid, width / Grid);
                    places[i] = new Placement(page, x + Grid, y + Grid);
                    break;
                }
            }
        }

        return (places, [.. floors.Select(f => (pageWidth, f.Max()))]);
    }

    // The border needs room before the sprite, and the sprite starts on the grid: one step before it, the rest behind it.
    private static int Cell(int side) => (Grid + side + Border + Grid - 1) / Grid * Grid;

    private static (int X, int Y)? LowestFit(int[] floor, int width, int height)
    {
        (int X, int Y)? best = null;
        int steps = width / Grid;
        for (int first = 0; first + steps <= floor.Length; first++)
        {
            int y = floor.AsSpan(first, steps).ToArray().Max();
            if (y + height <= PageSide && (best is null || y < best.Value.Y))
            {
                best = (first * Grid, y);
            }
        }

        return best;
    }
}

/// <summary>Where a sprite lies: the page and its top left pixel there.</summary>
internal readonly record struct Placement(int Page, int X, int Y);
