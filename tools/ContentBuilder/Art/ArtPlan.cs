using System.Collections.Concurrent;
using System.Globalization;
using System.Text.RegularExpressions;
using System.Xml;

namespace ContentBuilder.Art;

/// <summary>Plans the art: every folder with drawings in it is a group, which becomes texture pages, an index and figures.</summary>
internal static partial class ArtPlan
{
    // World units are 100 design pixels wide.
    private const double DesignPixelsPerUnit = 100;

    public static IEnumerable<BuildItem> Items(string content)
    {
        string art = Path.Combine(content, "art");
        if (!Directory.Exists(art))
        {
            yield break;
        }

        var figureFiles = new Dictionary<string, string>();
        foreach (var folder in Directory.EnumerateFiles(art, "*.svg", SearchOption.AllDirectories).GroupBy(f => Path.GetDirectoryName(f)!).OrderBy(g => g.Key, StringComparer.Ordinal))
        {
            string group = Path.GetRelativePath(art, folder.Key).Replace('\\', '/');
            string[] drawings = [.. folder.Order(StringComparer.Ordinal)];
            var outputs = new List<string> { $"art/full/{group}.json", $"art/full/{group}-*.tex", $"art/half/{group}.json", $"art/half/{group}-*.tex" };
            foreach (string file in drawings)
            {
                if (FigureNameOf(file) is { } figure)
                {
                    if (!figureFiles.TryAdd(figure, file))
                    {
                        throw new ContentException(file, "data-figure", $"\"{figure}\" is also the name of {figureFiles[figure]}");
                    }

                    outputs.Add($"art/figures/{figure}.json");
                }
            }

            yield return new BuildItem(
                $"art/{group}",
                [.. drawings.SelectMany(Drawing.FilesOf).Distinct()],
                outputs,
                output => Build(group, drawings, Path.Combine(output, "art")));
        }
    }

    private static string? FigureNameOf(string file)
    {
        try
        {
            using var reader = XmlReader.Create(file);
            reader.MoveToContent();
            return reader.GetAttribute("data-figure");
        }
        catch (XmlException e)
        {
            throw new ContentException(file, $"line {e.LineNumber}", e.Message);
        }
    }

    private static void Build(string group, IReadOnlyList<string> files, string output)
    {
        var pieces = new List<Piece>();
        var figures = new List<FigurePlan>();
        foreach (string file in files)
        {
            var (cut, figure) = Cutter.Cut(Drawing.Load(file));
            pieces.AddRange(cut);
            if (figure is not null)
            {
                figures.Add(figure);
            }
        }

        foreach (var twins in pieces.GroupBy(p => p.Name).Where(g => g.Count() > 1 || !NamePattern().IsMatch(g.Key)))
        {
            throw new ContentException(twins.Last().Drawing.File, twins.Key, twins.Count() > 1
                ? $"is also the name of a sprite in {twins.First().Drawing.Name}.svg"
                : "a sprite's name has lower-case letters, digits and \"-\" only");
        }

        var rendered = new ConcurrentDictionary<Piece, IReadOnlyList<Sprite>>(ReferenceEqualityComparer.Instance);
        Parallel.ForEach(pieces, piece => rendered[piece] = Renderer.Render(piece));
        Sprite[] sprites = [.. pieces.SelectMany(p => rendered[p].Select(s => s with { Pages = p.Pages }))];
        WriteGroup(Path.Combine(output, "full"), group, sprites, 1);
        WriteGroup(Path.Combine(output, "half"), group, sprites, 2);
        foreach (FigurePlan figure in figures)
        {
            ArtFiles.Write(Path.Combine(output, "figures", figure.Name + ".json"), Describe(figure, group, rendered));
        }
    }

    private static void WriteGroup(string folder, string group, IReadOnlyList<Sprite> sprites, int divisor)
    {
        string pageName = Path.GetFileName(group);
        string pageFolder = Path.GetDirectoryName(Path.Combine(folder, group))!;
        // Sprites that look the same (a row of lanterns, falling rain) share one place.
        var looks = sprites.GroupBy(s => (s.Pages, s.Look)).Select(g => g.First()).ToList();
        Dictionary<(string, string), Placement> placeOf = [];
        List<Raster> pages = [];
        foreach (var together in looks.GroupBy(s => s.Pages).OrderBy(g => g.Key, StringComparer.Ordinal))
        {
            var (places, pageSizes) = Atlas.Pack([.. together.Select(s => (s.Box.Width / divisor, s.Box.Height / divisor))]);
            foreach (var (sprite, place) in together.Zip(places))
            {
                placeOf[(sprite.Pages, sprite.Look)] = place with { Page = pages.Count + place.Page };
            }

            pages.AddRange(pageSizes.Select(size => new Raster(size.Width, size.Height)));
        }

        foreach (var ofOneSource in looks.GroupBy(s => s.Source))
        {
            Raster source = divisor == 1 ? ofOneSource.Key : ofOneSource.Key.Half();
            foreach (Sprite sprite in ofOneSource)
            {
                Placement place = placeOf[(sprite.Pages, sprite.Look)];
                pages[place.Page].Paste(source, sprite.Box / divisor, place.X, place.Y, Atlas.Border);
            }
        }

        var entries = new SortedDictionary<string, SpriteEntry>(StringComparer.Ordinal);
        foreach (Sprite sprite in sprites)
        {
            Placement place = placeOf[(sprite.Pages, sprite.Look)];
            entries[sprite.Name] = new SpriteEntry(
                place.Page, [place.X, place.Y, sprite.Box.Width / divisor, sprite.Box.Height / divisor], Rounded(sprite.Size), Rounded(sprite.Trim),
                Math.Round(sprite.Scale / divisor, 9), Rounded(sprite.Pivot), sprite.Border?.Select(b => Math.Round(b, 3)).ToArray());
        }

        string PageFile(int page) => string.Create(CultureInfo.InvariantCulture, $"{pageName}-{page}.tex");
        Parallel.For(0, pages.Count, page => TexturePage.Write(Path.Combine(pageFolder, PageFile(page)), pages[page]));
        ArtFiles.Write(Path.Combine(folder, group + ".json"), new GroupIndex([.. Enumerable.Range(0, pages.Count).Select(PageFile)], entries));
    }

    private static double[] Rounded(Spot spot) => [Math.Round(spot.X, 8), Math.Round(spot.Y, 8)];

    // A part that was too large for one texture hangs its further sprites on the first, at the same pivot.
    private static FigureFile Describe(FigurePlan figure, string group, IDictionary<Piece, IReadOnlyList<Sprite>> rendered)
    {
        Drawing drawing = figure.Drawing;
        double unitsToWorld = drawing.DesignPerUnit / DesignPixelsPerUnit;
        var parts = new List<(string Name, int Parent, string Sprite, Spot Place, double Order)>();
        int[] partOf = new int[figure.Parts.Count];
        for (int i = 0; i < figure.Parts.Count; i++)
        {
            JointPart joint = figure.Parts[i];
            Spot origin = joint.Parent < 0 ? figure.Pivot : figure.Parts[joint.Parent].Piece.Pivot;
            var place = new Spot((joint.Piece.Pivot.X - origin.X) * unitsToWorld, (origin.Y - joint.Piece.Pivot.Y) * unitsToWorld);
            var sprites = rendered[joint.Piece];
            partOf[i] = parts.Count;
            for (int tile = 0; tile < sprites.Count; tile++)
            {
                int parent = tile > 0 ? partOf[i] : joint.Parent < 0 ? -1 : partOf[joint.Parent];
                parts.Add((sprites[tile].Name, parent, $"{group}/{sprites[tile].Name}", tile > 0 ? default : place, joint.Order + ((double)tile / sprites.Count)));
            }
        }

        var drawingOrder = parts.Select(p => p.Order).Order().ToList();
        Box view = drawing.ViewBox;
        return new FigureFile(
            figure.Name,
            [Math.Round(view.Width * drawing.DesignPerUnit, 3), Math.Round(view.Height * drawing.DesignPerUnit, 3)],
            Rounded(new Spot((figure.Pivot.X - view.Left) / view.Width, (view.Bottom - figure.Pivot.Y) / view.Height)),
            [.. parts.Select(p => new FigurePart(p.Name, p.Parent, p.Sprite, Math.Round(p.Place.X, 5), Math.Round(p.Place.Y, 5), drawingOrder.IndexOf(p.Order)))]);
    }

    [GeneratedRegex("^[a-z0-9]+(-[a-z0-9]+)*$")]
    private static partial Regex NamePattern();
}
