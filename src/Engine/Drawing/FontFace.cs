using System.Collections.Concurrent;
using System.Text;
using StbTrueTypeSharp;

namespace Engine.Drawing;

/// <summary>
/// One of the fonts that travel with the engine: "regular", "bold" or "black". It knows the shapes and widths of its
/// letters; any thread may ask. Widths are for a line 1 unit high.
/// </summary>
public sealed class FontFace
{
    // Latin with all Vietnamese letters, Greek and Cyrillic are looked up once; what lies beyond is rare.
    private const int KnownCharacters = 0x2100;

    private const int KnownPairs = 4096;

    private static readonly ConcurrentDictionary<string, FontFace> Faces = new();

    private readonly StbTrueType.stbtt_fontinfo font;
    // Pairs of letters with their kerning. Each pair has a place, which it may lose to another, so that nothing grows while a
    // song runs.
    private readonly long[] kernings = new long[KnownPairs];
    private readonly ushort[] glyphs = new ushort[KnownCharacters];
    private readonly float[] advances;
    private readonly float unit;

    private unsafe FontFace(string name)
    {
        using var file = typeof(FontFace).Assembly.GetManifestResourceStream($"font-{name}")
            ?? throw new ArgumentException($"There is no font \"{name}\".");
        byte[] bytes = new byte[file.Length];
        file.ReadExactly(bytes);
        font = StbTrueType.CreateFont(bytes, 0);
        int ascent, descent, gap;
        StbTrueType.stbtt_GetFontVMetrics(font, &ascent, &descent, &gap);
        unit = 1f / (ascent - descent);
        Baseline = ascent * unit;
        for (int i = 0; i < KnownCharacters; i++)
        {
            glyphs[i] = (ushort)StbTrueType.stbtt_FindGlyphIndex(font, i);
        }

        advances = new float[font.numGlyphs];
        for (int i = 0; i < advances.Length; i++)
        {
            int advance, left;
            StbTrueType.stbtt_GetGlyphHMetrics(font, i, &advance, &left);
            advances[i] = advance * unit;
        }
    }

    /// <summary>How far below the top of a line the letters stand.</summary>
    public float Baseline { get; }

    /// <summary>The font of that name; an unknown one is "regular".</summary>
    public static FontFace Of(string name) =>
        Faces.GetOrAdd(name is "regular" or "bold" or "black" ? name : "regular", static n => new FontFace(n));

    public int GlyphOf(Rune letter) =>
        letter.Value < KnownCharacters ? glyphs[letter.Value] : StbTrueType.stbtt_FindGlyphIndex(font, letter.Value);

    /// <summary>The step from one letter to the next, pulled together or apart to suit both.</summary>
    public float Advance(int glyph, int next)
    {
        if (next <= 0)
        {
            return advances[glyph];
        }

        int pair = (glyph << 16) | next;
        ref long place = ref kernings[(glyph * 67 + next) % KnownPairs];
        long known = Volatile.Read(ref place);
        if ((int)(known >> 32) != pair)
        {
            float kerning = StbTrueType.stbtt_GetGlyphKernAdvance(font, glyph, next) * unit;
            known = ((long)pair << 32) | BitConverter.SingleToUInt32Bits(kerning);
            Volatile.Write(ref place, known);
        }

        return advances[glyph] + BitConverter.UInt32BitsToSingle((uint)known);
    }

    /// <summary>
    /// Draws a letter for a line of that many pixels, shifted to the right by a part of a pixel. The result is how much
    /// of each pixel it covers, and where its top left corner lies from the pen.
    /// </summary>
    public unsafe GlyphBitmap Draw(int glyph, float pixels, float shift)
    {
        float scale = pixels * unit;
        int left, top, right, bottom;
        StbTrueType.stbtt_GetGlyphBitmapBoxSubpixel(font, glyph, scale, scale, shift, 0, &left, &top, &right, &bottom);
        int width = right - left;
        int height = bottom - top;
        if (width <= 0 || height <= 0)
        {
            return new(0, 0, 0, 0, []);
        }

        byte[] cover = new byte[width * height];
        fixed (byte* target = cover)
        {
            StbTrueType.stbtt_MakeGlyphBitmapSubpixel(font, target, width, height, width, scale, scale, shift, 0, glyph);
        }

        return new(left, top, width, height, cover);
    }
}

/// <summary>How much of each pixel a letter covers, row by row from the top.</summary>
public readonly record struct GlyphBitmap(int Left, int Top, int Width, int Height, byte[] Cover);
