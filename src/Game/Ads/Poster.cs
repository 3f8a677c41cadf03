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

    private SceneObject frame = null!;
    private Image border = null!;
    private bool isWide;
    private (Texture? Picture, Texture? Ground) arranged = (Texture.White, null);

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
        var under = Ui.Make<Mask>(inside, "Ground").Stretch();
        poster.Ground = Ui.RawImage(under, null);
        poster.frame = Ui.Holder(inside, "Frame");
        poster.border = Ui.Fill(poster.frame, Palette.Ink, "Border").Stretch(-Border, -Border, -Border, -Border);
        poster.Picture = Ui.RawImage(Ui.Make<Mask>(poster.frame, "Window").Stretch(), null);
        poster.Words = Ui.Text(inside, "", size, Palette.Ink, "Words");
        (poster.Words.Wraps, poster.Words.ShrinksToFit) = (true, true);
        (poster.Ground.IsTouchable, poster.Picture.IsTouchable, poster.border.IsTouchable) = (false, false, false);
        inside.Add(poster);
        return poster;
    }

    protected override void OnEnable() => Update();

    protected override void Update()
    {
        var now = (Shown(Picture), Shown(Ground));
        if (now != arranged)
        {
            arranged = now;
            Arrange(now.Item1 is not null, now.Item2 is not null);
        }
    }

    private static Texture? Shown(RawImage image) => image.Object.ActiveSelf ? image.Texture : null;

    private static void Cover(RawImage image, Vector2 window)
    {
        Vector2 size = new(image.Texture!.Width, image.Texture.Height);
        size *= Math.Max(window.X / size.X, window.Y / size.Y);
        image.Place(Anchor.Center, 0, 0, size.X, size.Y);
    }

    private void Arrange(bool hasPicture, bool hasGround)
    {
        var room = Object.Rect().Size;
        Vector2 window = isWide ? new(room.Y) : new(room.X, room.Y * PictureShare);
        (Picture.Enabled, border.Enabled, Ground.Enabled) = (hasPicture, hasPicture, hasGround);
        if (hasPicture)
        {
            frame.Place(Anchor.TopLeft, 0, 0, window.X, window.Y);
            Cover(Picture, window);
        }

        if (hasGround)
        {
            Cover(Ground, room);
        }

        Words.Stretch(hasPicture && isWide ? window.X + Gap : 0, 0, 0, hasPicture && !isWide ? window.Y + Gap : 0);
        (Words.Color, Words.OutlineWidth) = hasGround ? (Palette.Paper, 5) : (Palette.Ink, 0);
    }
}
