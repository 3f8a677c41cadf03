namespace ContentBuilder.Art;

/// <summary>A rendered sprite at full density; the half density is made from it. Sizes are in design pixels, y points down.</summary>
/// <param name="Name">Its name inside the group.</param>
/// <param name="Source">The picture that holds it.</param>
/// <param name="Box">Its place there. All edges are even, so that half of it is exact.</param>
/// <param name="Scale">Texture pixels for each design pixel.</param>
/// <param name="Size">Untrimmed width and height.</param>
/// <param name="Trim">Left and top of the box inside the untrimmed size.</param>
/// <param name="Pivot">Inside the untrimmed size, 0 to 1, from the bottom left.</param>
/// <param name="Border">Insets that do not stretch: left, bottom, right, top.</param>
internal sealed record Sprite(string Name, Raster Source, PixelBox Box, double Scale, Spot Size, Spot Trim, Spot Pivot, double[]? Border)
{
    /// <summary>The same for sprites whose pixels are the same.</summary>
    public string Look { get; } = Source.Fingerprint(Box);

    /// <summary>See <see cref="Piece.Pages"/>.</summary>
    public string Pages { get; init; } = "";
}
