namespace Bopster;

/// <summary>
/// Lays a told result out on paper. The text is told line by line and grows; here its first line is a heading, and what
/// stands between the dashes of the others has a place of its own each. The text itself is not drawn.
/// </summary>
public sealed class ToldCard : Component
{
    private const string Between = " - ";
    private const float OutlineShare = 0.13f;

    private readonly List<Text> shown = [];
    private string content = "";

    public Text told = null!;

    /// <summary>Where the pieces stand, in the order in which they are told.</summary>
    public Place[] places = [];

    protected override void OnWake() => told.Enabled = false;

    protected override void Update()
    {
        if (content == told.Content)
        {
            return;
        }

        content = told.Content;
        string[] lines = content.Split('\n');
        string[] pieces = [lines[0], .. lines.Skip(1).SelectMany(line => line.Split(Between))];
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
