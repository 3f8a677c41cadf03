using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Drawing;

namespace Engine.UI;

/// <summary>A part of one line in one colour; null is the text's own. Places are in canvas units from the start of the line.</summary>
internal readonly record struct TextPiece(string Text, int First, int Line, float X, float LineWidth, Color? Color);

/// <summary>Breaks a text with colour tags into lines and those into pieces of one colour.</summary>
internal sealed class TextLines
{
    private const string Opening = "<color=#";
    private const string Closing = "</color>";

    private readonly List<TextPiece> pieces = [];
    private readonly List<(int First, Color? Color)> colors = [];
    private string plain = "";
    private string font = "";
    private float size;
    private (string Whole, int Length, string Part) cut = ("", 0, "");

    public List<TextPiece> Pieces => pieces;

    public Vector2 Extent { get; private set; }

    public int CharacterCount => plain.Length;

    public static Vector2 Measure(string content, string font, float size, float width)
    {
        TextLines lines = new();
        lines.Set(content, font, size, width);
        return lines.Extent;
    }

    public void Set(string content, string fontName, float lineHeight, float width)
    {
        font = fontName;
        size = lineHeight;
        pieces.Clear();
        ReadTags(TextMeasure.Join(content));
        float widest = 0;
        int count = 0;
        int at = 0;
        int end = -1;
        while (plain.Length > 0 && at <= plain.Length)
        {
            if (at > end)
            {
                end = plain.IndexOf('\n', at);
                end = end < 0 ? plain.Length : end;
            }

            int length = LineLength(plain.AsSpan(at, end - at), width, out int next);
            widest = Math.Max(widest, AddLine(at, length, count));
            count++;
            at += next;
        }

        Extent = new(widest, count * size);
    }

    /// <summary>What is shown of a piece when only so many characters of the whole text are.</summary>
    public string Visible(in TextPiece piece, int characters)
    {
        int length = characters - piece.First;
        if (length >= piece.Text.Length)
        {
            return piece.Text;
        }

        if (length <= 0)
        {
            return "";
        }

        // While a text is typed, each part is drawn in several frames.
        if (cut.Length != length || !ReferenceEquals(cut.Whole, piece.Text))
        {
            cut = (piece.Text, length, piece.Text[..length]);
        }

        return cut.Part;
    }

    public (float X, int Line) PenAfter(int characters)
    {
        for (int i = pieces.Count - 1; i >= 0; i--)
        {
            if (characters >= pieces[i].First)
            {
                int length = Math.Min(characters - pieces[i].First, pieces[i].Text.Length);
                return (pieces[i].X + TextMeasure.Width(pieces[i].Text.AsSpan(0, length), font, size), pieces[i].Line);
            }
        }

        return (0, 0);
    }

    /// <summary>The character whose left edge is nearest to a place; before the first line is the start, after the last the end.</summary>
    public int CharacterAt(float x, int line)
    {
        if (line < 0 || pieces.Count == 0)
        {
            return 0;
        }

        int i = pieces.FindLastIndex(p => p.Line == line && p.X <= Math.Max(0, x));
        return i < 0 ? plain.Length : pieces[i].First + TextMeasure.Fit(pieces[i].Text, font, size, x - pieces[i].X + (size / 5));
    }

    // The characters of the next line of a paragraph, and how many to go on by: past the end when this line is the last.
    private int LineLength(ReadOnlySpan<char> rest, float width, out int next)
    {
        next = rest.Length + 1;
        if (float.IsInfinity(width))
        {
            return rest.Length;
        }

        // A hair more than the width, so that a text whose rectangle was fitted to it stays on its line.
        var words = rest.TrimEnd(' ');
        int fitting = TextMeasure.Fit(words, font, size, width + 0.01f);
        if (fitting >= words.Length)
        {
            return rest.Length;
        }

        int space = rest[..(fitting + 1)].LastIndexOf(' ');
        if (space > 0)
        {
            next = space + 1;
            return space;
        }

        // A word longer than the line is cut.
        next = Math.Max(1, fitting);
        return next;
    }

    private float AddLine(int first, int length, int line)
    {
        float width = TextMeasure.Width(plain.AsSpan(first, length), font, size);
        if (colors.Count == 0)
        {
            pieces.Add(new(first == 0 && length == plain.Length ? plain : plain.Substring(first, length), first, line, 0, width, null));
            return width;
        }

        int at = first;
        int run = -1;
        while (at < first + length)
        {
            while (run + 1 < colors.Count && colors[run + 1].First <= at)
            {
                run++;
            }

            int end = run + 1 < colors.Count ? Math.Min(first + length, colors[run + 1].First) : first + length;
            float x = TextMeasure.Width(plain.AsSpan(first, at - first), font, size);
            pieces.Add(new(plain[at..end], at, line, x, width, run < 0 ? null : colors[run].Color));
            at = end;
        }

        return width;
    }

    private void ReadTags(string content)
    {
        colors.Clear();
        plain = content;
        if (!content.Contains(Opening, StringComparison.Ordinal) && !content.Contains(Closing, StringComparison.Ordinal))
        {
            return;
        }

        var shown = ListPool<char>.Take();
        var outer = ListPool<Color?>.Take();
        int at = 0;
        while (at < content.Length)
        {
            var rest = content.AsSpan(at);
            int hex = Opening.Length;
            if (rest.StartsWith(Opening) && rest.Length > hex + 6 && rest[hex + 6] == '>' && Color.TryHex(rest.Slice(hex, 6), out var color))
            {
                outer.Add(color);
                at += hex + 7;
                colors.Add((shown.Count, color));
            }
            else if (rest.StartsWith(Closing))
            {
                if (outer.Count > 0)
                {
                    outer.RemoveAt(outer.Count - 1);
                }

                at += Closing.Length;
                colors.Add((shown.Count, outer.LastOrDefault()));
            }
            else
            {
                shown.Add(content[at++]);
            }
        }

        plain = new string(CollectionsMarshal.AsSpan(shown));
        ListPool<char>.Return(shown);
        ListPool<Color?>.Return(outer);
    }
}
