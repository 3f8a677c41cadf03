using System.IO.Compression;
using System.Text;

namespace ContentBuilder.Art;

/// <summary>Writes a texture page: "BTEX", width, height, then the pixels as a ZLib stream. The smaller copies are made when it is read.</summary>
internal static class TexturePage
{
    public static void Write(string file, Raster page)
    {
        using var stream = File.Create(file);
        using (var header = new BinaryWriter(stream, Encoding.ASCII, leaveOpen: true))
        {
            header.Write("BTEX"u8);
            header.Write(page.Width);
            header.Write(page.Height);
        }

        using var body = new ZLibStream(stream, CompressionLevel.Optimal);
        body.Write(page.Pixels);
    }
}
