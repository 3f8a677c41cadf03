using System.IO.Compression;
using System.Text;

namespace ContentBuilder.Art;

/// <summary>Writes a texture page: "BTEX", width, height, number of levels, then all levels' pixels as one ZLib stream.</summary>
internal static class TexturePage
{
    /// <summary>The page itself and its copies of half, a quarter and an eighth the size, for drawing it smaller.</summary>
    public const int Levels = 4;

    public static void Write(string file, Raster page)
    {
        using var stream = File.Create(file);
        using (var header = new BinaryWriter(stream, Encoding.ASCII, leaveOpen: true))
        {
            header.Write("BTEX"u8);
            header.Write(page.Width);
            header.Write(page.Height);
            header.Write(Levels);
        }

        using var body = new ZLibStream(stream, CompressionLevel.Fastest);
        for (int level = 0; level < Levels; level++)
        {
            body.Write(page.Pixels);
            page = page.Half();
        }
    }
}
