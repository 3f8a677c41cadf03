using System.Buffers.Binary;
using System.Globalization;
using System.Text;
using System.Xml.Linq;
using ContentBuilder.Art;
using SkiaSharp;
using Svg.Skia;

namespace ContentBuilder.Icons;

/// <summary>The icon of the game as systems want it for a program that doesn't run: Windows as an .ico file, macOS as an .icns file.</summary>
internal static class IconPlan
{
    private static readonly int[] WindowsSides = [16, 24, 32, 48, 64, 256];

    /// <summary>The names that macOS has for its sizes; some sizes are there twice, for fine screens too.</summary>
    private static readonly (string Name, int Side)[] MacSides =
        [("ic11", 32), ("ic12", 64), ("ic07", 128), ("ic13", 256), ("ic08", 256), ("ic14", 512), ("ic09", 512), ("ic10", 1024)];

    public static IEnumerable<BuildItem> Items(string content)
    {
        string drawing = Path.Combine(content, "art", "app", "icon.svg");
        if (File.Exists(drawing))
        {
            yield return new BuildItem("icon", [.. Drawing.FilesOf(drawing)], ["app/icon.ico", "app/icon.icns"], output => Build(drawing, Path.Combine(output, "app")));
        }
    }

    private static void Build(string file, string output)
    {
        Drawing drawing = Drawing.Load(file);
        File.WriteAllBytes(Path.Combine(output, "icon.ico"), ForWindows([.. WindowsSides.Select(side => (side, Draw(drawing, side)))]));
        File.WriteAllBytes(Path.Combine(output, "icon.icns"), ForMac([.. MacSides.Select(s => (s.Name, Draw(drawing, s.Side)))]));
    }

    private static byte[] ForWindows((int Side, byte[] Png)[] pictures)
    {
        const int HeadBytes = 6, EntryBytes = 16;
        using MemoryStream file = new();
        using BinaryWriter writer = new(file);
        writer.Write([0, 0, 1, 0, (byte)pictures.Length, 0]);
        int place = HeadBytes + (EntryBytes * pictures.Length);
        foreach (var (side, png) in pictures)
        {
            // A side of 256 is written as 0. Then: no palette, one plane, 32 bits a pixel.
            writer.Write([(byte)side, (byte)side, 0, 0, 1, 0, 32, 0]);
            writer.Write(png.Length);
            writer.Write(place);
            place += png.Length;
        }

        foreach (var (_, png) in pictures)
        {
            writer.Write(png);
        }

        return file.ToArray();
    }

    private static byte[] ForMac((string Name, byte[] Png)[] pictures)
    {
        byte[] chunks = [.. pictures.SelectMany(p => Chunk(p.Name, p.Png))];
        return Chunk("icns", chunks);

        static byte[] Chunk(string name, byte[] content)
        {
            const int HeadBytes = 8;
            byte[] length = new byte[4];
            BinaryPrimitives.WriteInt32BigEndian(length, HeadBytes + content.Length);
            return [.. Encoding.ASCII.GetBytes(name), .. length, .. content];
        }
    }

    private static byte[] Draw(Drawing drawing, int side)
    {
        // Without a viewBox, which would be fitted to whole pixels first.
        string Text(double number) => number.ToString(CultureInfo.InvariantCulture);
        XElement root = new(
            Drawing.Svg + "svg",
            drawing.Root.Attributes().Where(static a => a.Name.LocalName is not ("width" or "height" or "viewBox") && !a.IsNamespaceDeclaration),
            new XAttribute("width", Text(drawing.ViewBox.Width)),
            new XAttribute("height", Text(drawing.ViewBox.Height)),
            drawing.Root.Nodes());
        using SKSvg svg = new();
        svg.FromSvg(root.ToString(SaveOptions.DisableFormatting));
        using var surface = SKSurface.Create(new SKImageInfo(side, side, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Scale((float)(side / drawing.ViewBox.Width));
        surface.Canvas.DrawPicture(svg.Picture);
        using var picture = surface.Snapshot();
        using var png = picture.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }
}
