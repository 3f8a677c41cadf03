using System.Text;

namespace Engine.Drawing;

/// <summary>
/// Sizes of texts, without a window and exactly as they are drawn. The size of a text is the height of its line; all
/// results are in the same unit.
/// </summary>
public static class TextMeasure
{
    /// <summary>The width of a single line.</summary>
    public static float Width(ReadOnlySpan<char> text, string font, float size)
    {
        float width = 0;
        foreach (var letter in new TextLine(text, FontFace.Of(font)))
        {
            width = letter.X + letter.Advance;
        }

        return width * size;
    }

    /// <summary>How many characters from the start fit into a width. A letter is never cut in two.</summary>
    public static int Fit(ReadOnlySpan<char> text, string font, float size, float width)
    {
        foreach (var letter in new TextLine(text, FontFace.Of(font)))
        {
            if ((letter.X + letter.Advance) * size > width)
            {
                return letter.Start;
            }
        }

        return text.Length;
    }

    /// <summary>
    /// The text with accents and letters joined, as the fonts have them: "e" + "^" becomes "ê". Joined texts are measured
    /// and drawn faster, and every letter of them is one character.
    /// </summary>
    public static string Join(string text) => HasLooseAccents(text) ? text.Normalize(NormalizationForm.FormC) : text;

    internal static bool HasLooseAccents(ReadOnlySpan<char> text)
    {
        // The library's own search takes memory until it has run often.
        foreach (char c in text)
        {
            if (IsLooseAccent(c))
            {
                return true;
            }
        }

        return false;
    }

    internal static bool IsLooseAccent(char c) => c is >= '\u0300' and <= '\u036F';
}

/// <summary>One letter of a line: its place and step for a line 1 unit high, and where it starts in the text.</summary>
public readonly record struct Letter(int Glyph, float X, float Advance, int Start);

/// <summary>Walks through the letters of a line and places them one after another.</summary>
public ref struct TextLine(ReadOnlySpan<char> text, FontFace face)
{
    private readonly ReadOnlySpan<char> text = text;
    private int next = -1;
    private int nextStart;
    private int nextEnd;

    public Letter Current { get; private set; }

    public readonly TextLine GetEnumerator() => this;

    public bool MoveNext()
    {
        if (next < 0)
        {
            ReadNext();
        }

        if (next < 0)
        {
            return false;
        }

        float x = Current.X + Current.Advance;
        int glyph = next;
        int start = nextStart;
        ReadNext();
        Current = new(glyph, x, face.Advance(glyph, next), start);
        return true;
    }

    // Leaves -1 at the end of the text.
    private void ReadNext()
    {
        next = -1;
        nextStart = nextEnd;
        if (nextEnd >= text.Length)
        {
            return;
        }

        Rune.DecodeFromUtf16(text[nextEnd..], out var letter, out int length);
        nextEnd += length;
        int accents = nextEnd;
        while (accents < text.Length && TextMeasure.IsLooseAccent(text[accents]))
        {
            accents++;
        }

        if (accents > nextEnd)
        {
            string joined = new string(text[nextStart..accents]).Normalize(NormalizationForm.FormC);
            Rune.DecodeFromUtf16(joined, out letter, out _);
            nextEnd = accents;
        }

        next = face.GlyphOf(letter);
    }
}
