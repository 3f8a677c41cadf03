using System.Numerics;
using Engine.Drawing;
using Microsoft.Xna.Framework.Graphics;
using Xna = Microsoft.Xna.Framework;

namespace Engine.Platform;

/// <summary>A letter on a page: where it lies there, and its size and place from the pen in pixels. Without a page it is empty.</summary>
internal readonly record struct Glyph(Texture2D? Page, int Left, int Top, int Width, int Height, (Vector2 TopLeft, Vector2 BottomRight) Source);

/// <summary>The letters of one font drawn at one size, with and without their outline.</summary>
internal sealed class GlyphSet(FontFace face, float pixels, float outline)
{
    public FontFace Face { get; } = face;

    /// <summary>The height of a line.</summary>
    public float Pixels { get; } = pixels;

    public float Outline { get; } = outline;

    public Dictionary<int, Glyph> Glyphs { get; } = [];

    /// <summary>In how many pictures in a row this size was asked for.</summary>
    public int Pictures { get; set; }

    public int LastPicture { get; set; }

    public bool Fits(float size) => Math.Abs(size - Pixels) <= GlyphCache.SizeStep;
}

/// <summary>
/// Draws letters once and keeps them on pages of the graphics device. Every size gets letters of its own, so that text is
/// sharp; a text that grows or shrinks borrows those of a size nearby until it comes to rest.
/// </summary>
internal sealed class GlyphCache(GraphicsDevice device, Action flush) : IDisposable
{
    /// <summary>Sizes closer together than this many pixels share their letters.</summary>
    public const float SizeStep = 0.25f;

    private const int PageSize = 1024;
    private const int MostPages = 6;

    /// <summary>A size that is asked for in as many pictures one after another is no longer changing.</summary>
    private const int PicturesAtRest = 3;

    /// <summary>Letters larger than this are drawn at this size and stretched.</summary>
    private const float LargestSize = 300;

    /// <summary>Small letters are drawn at each quarter of a pixel, so that they stand evenly.</summary>
    private const float LargestShifted = 48;

    private readonly Dictionary<(FontFace Face, int Size, int Outline), GlyphSet> sets = [];
    private readonly List<Page> pages = [];
    private readonly uint[] uploaded = new uint[PageSize * 128];
    private int picture = 1;
    private bool isStill;

    public void BeginPicture(bool isStill)
    {
        picture++;
        this.isStill = isStill;
    }

    /// <summary>The letters that suit a line of this height best; null when it is too small to see.</summary>
    public GlyphSet? Find(FontFace face, float pixels, float outline)
    {
        if (!(pixels >= 1))
        {
            return null;
        }

        if (pixels > LargestSize)
        {
            outline *= LargestSize / pixels;
            pixels = LargestSize;
        }

        var key = (face, Step(pixels), Step(outline));
        if (!sets.TryGetValue(key, out var exact))
        {
            sets[key] = exact = new(face, key.Item2 * SizeStep, key.Item3 * SizeStep);
        }

        if (exact.LastPicture != picture)
        {
            exact.Pictures = exact.LastPicture == picture - 1 ? exact.Pictures + 1 : 1;
            exact.LastPicture = picture;
        }

        return exact.Glyphs.Count > 0 || exact.Pictures >= PicturesAtRest || isStill ? exact : Nearby(exact) ?? exact;
    }

    /// <summary>In how many places between two pixels the letters of a set are drawn.</summary>
    public static int ShiftsOf(GlyphSet set) => set.Pixels <= LargestShifted ? 4 : 1;

    /// <param name="quarter">How many quarters of a pixel the letter is moved to the right.</param>
    public Glyph Get(GlyphSet set, int glyph, int quarter, bool isOutline)
    {
        int key = (glyph << 3) | (quarter << 1) | (isOutline ? 1 : 0);
        if (!set.Glyphs.TryGetValue(key, out var known))
        {
            var bitmap = set.Face.Draw(glyph, set.Pixels, quarter / 4f);
            set.Glyphs[key] = known = Keep(isOutline ? GlyphOutline.Around(bitmap, set.Outline) : bitmap);
        }

        return known;
    }

    /// <summary>Brings new letters to the device; called before it draws.</summary>
    public void Upload()
    {
        foreach (var page in pages)
        {
            page.Upload(uploaded);
        }
    }

    public void Dispose()
    {
        foreach (var page in pages)
        {
            page.Texture.Dispose();
        }
    }

    private static int Step(float pixels) => (int)MathF.Round(pixels / SizeStep);

    private GlyphSet? Nearby(GlyphSet wanted)
    {
        GlyphSet? best = null;
        float bestDistance = 0.5f;
        foreach (var set in sets.Values)
        {
            if (set.Face != wanted.Face || set.Glyphs.Count == 0)
            {
                continue;
            }

            // The outline has to keep its share of the letter too.
            float growth = wanted.Pixels / set.Pixels;
            float distance = MathF.Abs(MathF.Log2(growth)) + (MathF.Abs((set.Outline * growth) - wanted.Outline) / wanted.Pixels * 10);
            if (distance < bestDistance)
            {
                best = set;
                bestDistance = distance;
            }
        }

        return best;
    }

    private Glyph Keep(in GlyphBitmap bitmap)
    {
        if (bitmap.Width == 0)
        {
            return default;
        }

        Page? page = null;
        int x = 0;
        int y = 0;
        foreach (var p in pages)
        {
            if (p.TryPlace(bitmap.Width, bitmap.Height, out x, out y))
            {
                page = p;
                break;
            }
        }

        if (page is null)
        {
            page = AddPage();
            page.TryPlace(bitmap.Width, bitmap.Height, out x, out y);
        }

        page.Write(bitmap, x, y);
        return new(
            page.Texture, bitmap.Left, bitmap.Top, bitmap.Width, bitmap.Height,
            (new Vector2(x, y) / PageSize, new Vector2(x + bitmap.Width, y + bitmap.Height) / PageSize));
    }

    private Page AddPage()
    {
        if (pages.Count == MostPages)
        {
            // Many sizes came and went: what is still in use is drawn anew.
            flush();
            sets.Clear();
            foreach (var page in pages)
            {
                page.Clear();
            }

            return pages[0];
        }

        Page added = new(new Texture2D(device, PageSize, PageSize, mipmap: false, SurfaceFormat.Color));
        pages.Add(added);
        return added;
    }

    /// <summary>Fills a texture with shelves of letters of like height.</summary>
    private sealed class Page(Texture2D texture)
    {
        /// <summary>Keeps letters from bleeding into each other when they are stretched.</summary>
        private const int Gap = 2;

        private readonly List<(int Top, int Height, int Used)> shelves = [];

        // The device stops for every upload, so new letters are collected here and go there together.
        private readonly byte[] cover = new byte[PageSize * PageSize];
        private int firstChanged;
        private int endChanged = PageSize;

        public Texture2D Texture { get; } = texture;

        public void Clear()
        {
            shelves.Clear();
            Array.Clear(cover);
            (firstChanged, endChanged) = (0, PageSize);
        }

        public void Write(in GlyphBitmap bitmap, int x, int y)
        {
            for (int row = 0; row < bitmap.Height; row++)
            {
                bitmap.Cover.AsSpan(row * bitmap.Width, bitmap.Width).CopyTo(cover.AsSpan(((y + row) * PageSize) + x));
            }

            firstChanged = Math.Min(firstChanged, y);
            endChanged = Math.Max(endChanged, y + bitmap.Height);
        }

        /// <param name="part">Room for some rows on their way to the device.</param>
        public void Upload(uint[] part)
        {
            for (int row = firstChanged; row < endChanged; row += part.Length / PageSize)
            {
                int rows = Math.Min(part.Length / PageSize, endChanged - row);
                for (int i = 0; i < rows * PageSize; i++)
                {
                    // Premultiplied white: the colour comes with each text.
                    part[i] = cover[(row * PageSize) + i] * 0x01010101u;
                }

                Texture.SetData(0, new Xna.Rectangle(0, row, PageSize, rows), part, 0, rows * PageSize);
            }

            (firstChanged, endChanged) = (PageSize, 0);
        }

        public bool TryPlace(int width, int height, out int x, out int y)
        {
            int top = 0;
            for (int i = 0; i < shelves.Count; i++)
            {
                var shelf = shelves[i];
                if (height <= shelf.Height && height > shelf.Height * 3 / 4 && shelf.Used + width + Gap <= PageSize)
                {
                    (x, y) = (shelf.Used, shelf.Top);
                    shelves[i] = shelf with { Used = shelf.Used + width + Gap };
                    return true;
                }

                top = shelf.Top + shelf.Height + Gap;
            }

            (x, y) = (0, top);
            if (top + height > PageSize || width > PageSize)
            {
                return false;
            }

            shelves.Add((top, height, width + Gap));
            return true;
        }
    }
}
