namespace Bopster;

/// <summary>
/// Lays a result out on paper while it is told row by row: the first row is a heading, and each piece of the others has a place of
/// its own.
/// </summary>
public sealed class ResultTable : Component
{
    private const string Between = " - ";
    private const float OutlineShare = 0.13f;

    private readonly List<Text> shown = [];

    /// <summary>Where the pieces stand, in the order in which they are told.</summary>
    public Place[] places = [];

    /// <summary>The result as one text, a line for each row.</summary>
    public string Content { get; private set; } = "";

    /// <summary>Shows these rows and no others. An empty piece keeps its place free.</summary>
    public void Show(params ReadOnlySpan<string[]> rows)
    {
        Content = string.Join('\n', rows.ToArray().Select(static row => string.Join(Between, row.Where(static piece => piece.Length > 0))));
        string[] pieces = rows.Length == 0 ? [] : [string.Join(Between, rows[0]), .. rows[1..].ToArray().SelectMany(static row => row)];
        for (int i = 0; i < places.Length; i++)
        {
            Show(i, i < pieces.Length ? pieces[i] : "");
        }
    }

    private void Show(int number, string piece)
    {
        if (number == shown.Count)
        {
            shown.Add(Make(places[number]));
        }

        var text = shown[number];
        if (text.Content != piece)
        {
            // Coloured words are drawn like stickers, the others written in ink.
            bool isSticker = piece.StartsWith('<') || places[number].Accent is not null;
            text.Content = piece;
            text.OutlineWidth = isSticker ? text.Size * OutlineShare : 0;
            text.Color = isSticker ? places[number].Accent ?? Color.White : Palette.Ink;
            text.Object.SetActive(false);
            text.Object.SetActive(piece.Length > 0);
        }
    }

    private Text Make(Place place)
    {
        var text = Ui.Text(Object, "", place.Size).Place(Anchor.Center, place.X, place.Y, place.Width, place.Size * 1.2f);
        (text.Font, text.ShrinksToFit, text.FitsContent) = ("black", true, false);
        text.Object.Add<PopIn>(p => p.from = 1.25f);
        return text;
    }

    /// <summary>The middle of a piece on the card, and its letters.</summary>
    /// <param name="Accent">Drawn like a sticker of this colour.</param>
    public readonly record struct Place(float X, float Y, float Width, float Size, Color? Accent = null);
}
