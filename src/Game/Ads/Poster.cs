namespace Bopster;

/// <summary>
/// Words and pictures from outside on a sheet of our own. A picture is cut to fill its place, whatever its shape; as long as there is
/// none, its place belongs to the words.
/// </summary>
internal sealed class Poster : Component
{
    private const float Border = 5;
    private const float Gap = 14;

    /// <summary>Of an upright sheet, the share that a picture takes.</summary>
    private const float PictureShare = 0.66f;

    private Image edge = null!;
    private Image border = null!;
    private bool isWide;

    // What the sheet was last arranged for; null before the first time.
    private (Texture? Picture, Texture? Ground)? arranged;

    public RawImage Picture { get; private set; } = null!;

    /// <summary>Lies under everything else.</summary>
    public RawImage Ground { get; private set; } = null!;

    public Text Words { get; private set; } = null!;

    /// <summary>Fills a sheet but for its margins: left, bottom, right, top.</summary>
    /// <param name="isWide">The picture stands beside the words, not above them.</param>
    public static Poster On(SceneObject sheet, Vector4 margins, float size, bool isWide = false)
    {
        var inside = Ui.Holder(sheet, "Poster").Stretch(margins.X, margins.Y, margins.Z, margins.W);
        Poster poster = new() { isWide = isWide };
        (poster.edge, poster.Ground) = Framed(inside, "Ground");
        (poster.border, poster.Picture) = Framed(inside, "Picture");
        poster.Words = Ui.Text(inside, "", size, Palette.Ink, "Words");
        (poster.Words.Wraps, poster.Words.ShrinksToFit) = (true, true);
        inside.Add(poster);
        return poster;
    }

    protected override void OnEnable() => Update();

    protected override void Update()
    {
        var (picture, ground) = (Shown(Picture), Shown(Ground));
        if (arranged != (picture, ground))
        {
            arranged = (picture, ground);
            Arrange(picture is not null, ground is not null);
        }
    }

    private static Texture? Shown(RawImage image) => image.Object.ActiveSelf ? image.Texture : null;

    private static (Image Border, RawImage Picture) Framed(SceneObject inside, string name)
    {
        var border = Ui.Fill(inside, Palette.Ink, name + "Border");
        var picture = Ui.RawImage(inside, null, name);
        (picture.IsCutToFit, picture.IsTouchable, border.IsTouchable) = (true, false, false);
        return (border, picture);
    }

    private void Arrange(bool hasPicture, bool hasGround)
    {
        var room = Object.Rect().Size;
        Vector2 window = isWide ? new(room.Y) : new(room.X, room.Y * PictureShare);
        Picture.Enabled = border.Enabled = hasPicture;
        Ground.Enabled = edge.Enabled = hasGround;
        Picture.Place(Anchor.TopLeft, 0, 0, window.X, window.Y);
        border.Place(Anchor.TopLeft, -Border, Border, window.X + (2 * Border), window.Y + (2 * Border));
        Ground.Stretch();
        edge.Stretch(-Border, -Border, -Border, -Border);

        // Over a picture that fills the sheet they stand at its foot.
        Words.Stretch(hasPicture && isWide ? window.X + Gap : 0, hasGround ? Gap : 0, 0, hasPicture && !isWide ? window.Y + Gap : 0);
        Words.Vertical = hasGround && !hasPicture ? Align.Start : Align.Middle;
        (Words.Color, Words.OutlineWidth) = hasGround ? (Palette.Paper, 5) : (Palette.Ink, 0);
    }
}
