namespace Bopster;

/// <summary>
/// Writes a result on its card while it is told row by row: each thing told has a place of its own there, where its value stands in
/// ink beside or below what it is called.
/// </summary>
public sealed class ResultTable : Component
{
    private const float NameSize = 23;

    private readonly List<(SceneObject Entry, Text Value)> entries = [];

    /// <summary>Where the things stand, in the order in which they are told.</summary>
    public Place[] places = [];

    /// <summary>Shows the values of these rows and no others; an empty one keeps its place free.</summary>
    public void Show(params ReadOnlySpan<string[]> rows)
    {
        string[] values = [.. rows.ToArray().SelectMany(static row => row)];
        for (int i = 0; i < places.Length; i++)
        {
            if (i == entries.Count)
            {
                entries.Add(Make(places[i]));
            }

            var (entry, value) = entries[i];
            value.Content = i < values.Length ? values[i] : "";
            entry.SetActive(value.Content.Length > 0);
        }
    }

    private (SceneObject Entry, Text Value) Make(Place place)
    {
        var entry = Ui.Holder(Object, "entry").Place(Anchor.Center, place.X, place.Y, place.Width, 0);
        entry.Add<PopIn>(p => p.from = 1.15f);
        entry.SetActive(false);
        var value = Line("", place.Size, place.Name.Length == 0 ? Palette.SoftInk : Palette.Ink, 0).Heavy();
        if (place.IsLine)
        {
            value.Horizontal = Align.End;
            Line(place.Name, NameSize + 3, Palette.SoftInk, 0).Horizontal = Align.Start;
        }
        else if (place.Name.Contains('/', StringComparison.Ordinal))
        {
            const float Scale = 0.42f;
            var word = Ui.Image(entry, place.Name).Place(Anchor.Center, 0, place.Size);
            word.Rect.SizeDelta *= Scale;
        }
        else
        {
            Line(place.Name, NameSize, Palette.SoftInk, place.Size);
        }

        return (entry, value);

        Text Line(string words, float size, Color color, float y)
        {
            var line = Ui.Text(entry, words, size, color).Place(Anchor.Center, 0, y, place.Width, size * 1.2f);
            (line.ShrinksToFit, line.FitsContent) = (true, false);
            return line;
        }
    }

    /// <summary>The middle of a value on the card, and the height of its letters.</summary>
    /// <param name="Name">What it is called, or the picture of that word.</param>
    /// <param name="IsLine">The name stands at the left of the place and the value at its right, not below.</param>
    public readonly record struct Place(float X, float Y, float Width, float Size, string Name = "", bool IsLine = false);
}
