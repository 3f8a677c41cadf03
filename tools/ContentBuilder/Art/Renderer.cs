using System.Globalization;
using System.Runtime.InteropServices;
using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;

namespace ContentBuilder.Art;

/// <summary>Draws pieces with Skia and trims them. A piece too large for one texture becomes several sprites side by side.</summary>
internal static class Renderer
{
    /// <summary>Texture pixels for each design pixel at full density: a view of 1070 design pixels fills 2560.</summary>
    public const double FullScale = 2.4;

    // Nearly half the side of a texture page: most tiles are a little smaller, and then two of them fit beside each other.
    private const int TileSide = 1016;

    // Tiles are drawn so much larger, a hundredth of a pixel, that no gap can open between them where places are rounded.
    private const double TileOverlap = 0.00001;

    // The first look at a piece, for finding where it lies, is this much coarser.
    private const int CoarseStep = 8;

    public static IReadOnlyList<Sprite> Render(Piece piece)
    {
        double scale = FullScale * piece.Density;
        double pixelsPerUnit = scale * piece.Drawing.DesignPerUnit;
        piece = piece.Frame is not null ? piece : OnPivotGrid(piece, pixelsPerUnit);
        int width = (int)Math.Ceiling(piece.Area.Width * pixelsPerUnit);
        int height = (int)Math.Ceiling(piece.Area.Height * pixelsPerUnit);
        using SKSvg svg = Read(piece);
        var coarse = Draw(svg, pixelsPerUnit / CoarseStep, new PixelBox(0, 0, (width / CoarseStep) + 1, (height / CoarseStep) + 1));
        if (coarse.VisibleIn(new PixelBox(0, 0, coarse.Width, coarse.Height)) is not { } found)
        {
            throw new ContentException(piece.Drawing.File, piece.Name, "nothing of it can be seen");
        }

        // One coarse pixel more on each side: what covers a tiny part of a pixel may have been lost.
        var place = new PixelBox(
            Math.Max((found.Left - 1) * CoarseStep, 0),
            Math.Max((found.Top - 1) * CoarseStep, 0),
            Math.Min((found.Right + 1) * CoarseStep, width),
            Math.Min((found.Bottom + 1) * CoarseStep, height));
        Raster picture = Draw(svg, pixelsPerUnit, place);

        int largest = piece.MaySplit ? TileSide : Atlas.LargestSprite;
        int across = Tiles(picture.Width, largest), down = Tiles(picture.Height, largest);
        double shownScale = across * down > 1 ? scale * (1 - TileOverlap) : scale;
        var sprites = new List<Sprite>();
        for (int row = 0; row < down; row++)
        {
            for (int column = 0; column < across; column++)
            {
                var tile = new PixelBox(
                    Edge(picture.Width, column, across), Edge(picture.Height, row, down),
                    Edge(picture.Width, column + 1, across), Edge(picture.Height, row + 1, down));
                if (picture.VisibleIn(tile) is { } visible)
                {
                    string name = sprites.Count == 0 ? piece.Name : string.Create(CultureInfo.InvariantCulture, $"{piece.Name}.{sprites.Count}");
                    sprites.Add(Describe(piece, name, picture, Loosen(visible, tile), place, shownScale, pixelsPerUnit));
                }
            }
        }

        if (sprites.Count > 1 && !piece.MaySplit)
        {
            throw new ContentException(piece.Drawing.File, piece.Name, $"is larger than {largest} pixels: make it a figure (data-figure), or coarser (data-density)");
        }

        return sprites;
    }

    // Parts that look the same come out the same, pixel for pixel, wherever they stand, and then share their texture.
    private static Piece OnPivotGrid(Piece piece, double pixelsPerUnit)
    {
        double Edge(double pivot, double edge) => pivot - (Math.Ceiling((pivot - edge) * pixelsPerUnit / CoarseStep) * CoarseStep / pixelsPerUnit);
        return piece with { Area = piece.Area with { Left = Edge(piece.Pivot.X, piece.Area.Left), Top = Edge(piece.Pivot.Y, piece.Area.Top) } };
    }

    // Moved by a transform, not by a viewBox: that would be fitted to a rounded size, and parts would lie beside their places.
    // What is drawn beyond the area ends with the pixels, so that no last one is half drawn and shows as a seam.
    private static SKSvg Read(Piece piece)
    {
        const int Beyond = 8;
        string Text(double number) => number.ToString(CultureInfo.InvariantCulture);
        var root = new XElement(
            Drawing.Svg + "svg",
            piece.Drawing.Root.Attributes().Where(a => a.Name.LocalName is not ("width" or "height" or "viewBox") && !a.IsNamespaceDeclaration),
            new XAttribute("width", Text(Math.Ceiling(piece.Area.Width) + Beyond)),
            new XAttribute("height", Text(Math.Ceiling(piece.Area.Height) + Beyond)),
            new XElement(Drawing.Svg + "g", new XAttribute("transform", $"translate({Text(-piece.Area.Left)} {Text(-piece.Area.Top)})"), piece.Content));
        var svg = new SKSvg();
        if (svg.FromSvg(root.ToString(SaveOptions.DisableFormatting)) is null)
        {
            svg.Dispose();
            throw new ContentException(piece.Drawing.File, piece.Name, "cannot be drawn");
        }

        return svg;
    }

    private static Raster Draw(SKSvg svg, double scale, PixelBox place)
    {
        // Even sides: the half density takes two pixels for one.
        var raster = new Raster(place.Width + (place.Width & 1), place.Height + (place.Height & 1));
        var info = new SKImageInfo(raster.Width, raster.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        var pinned = GCHandle.Alloc(raster.Pixels, GCHandleType.Pinned);
        try
        {
            using var surface = SKSurface.Create(info, pinned.AddrOfPinnedObject(), info.RowBytes);
            surface.Canvas.Translate(-place.Left, -place.Top);
            surface.Canvas.Scale((float)scale);
            surface.Canvas.DrawPicture(svg.Picture);
            surface.Flush();
        }
        finally
        {
            pinned.Free();
        }

        return raster;
    }

    private static int Tiles(int side, int largest) => (side + largest - 1) / largest;

    private static int Edge(int side, int tile, int tiles) => tile == tiles ? side : side * tile / tiles / 2 * 2;

    // One clear pixel around what is visible keeps its edge soft when it is drawn enlarged.
    private static PixelBox Loosen(PixelBox visible, PixelBox tile) => new(
        Math.Max(visible.Left - 1, tile.Left) / 2 * 2,
        Math.Max(visible.Top - 1, tile.Top) / 2 * 2,
        (Math.Min(visible.Right + 1, tile.Right) + 1) / 2 * 2,
        (Math.Min(visible.Bottom + 1, tile.Bottom) + 1) / 2 * 2);

    private static Sprite Describe(Piece piece, string name, Raster picture, PixelBox box, PixelBox place, double scale, double pixelsPerUnit)
    {
        double pivotX = (piece.Pivot.X - piece.Area.Left) * pixelsPerUnit, pivotY = (piece.Pivot.Y - piece.Area.Top) * pixelsPerUnit;
        double left = place.Left + box.Left, top = place.Top + box.Top;
        if (piece.Frame is not { } frame)
        {
            return new Sprite(
                name, picture, box, scale, new Spot(box.Width / scale, box.Height / scale), default,
                new Spot((pivotX - left) / box.Width, 1 - ((pivotY - top) / box.Height)), null);
        }

        var size = new Spot(frame.Width * pixelsPerUnit, frame.Height * pixelsPerUnit);
        double frameLeft = (frame.Left - piece.Area.Left) * pixelsPerUnit, frameTop = (frame.Top - piece.Area.Top) * pixelsPerUnit;
        return new Sprite(
            name, picture, box, scale, new Spot(size.X / scale, size.Y / scale), new Spot((left - frameLeft) / scale, (top - frameTop) / scale),
            new Spot((pivotX - frameLeft) / size.X, 1 - ((pivotY - frameTop) / size.Y)), piece.Slice?.Select(s => s * piece.Drawing.DesignPerUnit).ToArray());
    }
}
