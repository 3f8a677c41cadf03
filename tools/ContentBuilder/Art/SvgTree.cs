using System.Globalization;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using SkiaSharp;

namespace ContentBuilder.Art;

/// <summary>What cutting and copying pieces of SVG needs: references, ids and transforms.</summary>
internal static partial class SvgTree
{
    // These draw nothing where they stand; they are copied to whoever refers to them.
    private static readonly HashSet<string> Definitions = ["defs", "clipPath", "mask", "linearGradient", "radialGradient", "pattern", "filter", "symbol"];

    public static bool IsDefinition(XElement element) => Definitions.Contains(element.Name.LocalName);

    /// <summary>
    /// The content of the wanted piece as elements that stand on their own: a copy of it, and before it
    /// a "defs" with copies of everything that it refers to elsewhere in the drawing.
    /// </summary>
    public static IEnumerable<XElement> WithReferences(XElement drawing, XElement wanted)
    {
        var copies = wanted == drawing ? wanted.Elements().Select(e => new XElement(e)).ToList() : [new XElement(wanted)];
        return [MissingDefinitions(drawing, copies), .. copies];
    }

    /// <summary>A "defs" with copies of everything that the pieces refer to and do not hold themselves.</summary>
    public static XElement MissingDefinitions(XElement drawing, IEnumerable<XElement> pieces)
    {
        var byId = drawing.Descendants().Where(e => e.Attribute("id") is not null)
            .GroupBy(e => e.Attribute("id")!.Value).ToDictionary(g => g.Key, g => g.First());
        var held = new HashSet<string>();
        var open = new Queue<XElement>(pieces);
        var definitions = new XElement(Drawing.Svg + "defs");
        foreach (XElement piece in open)
        {
            held.UnionWith(piece.DescendantsAndSelf().Attributes("id").Select(a => a.Value));
        }

        while (open.TryDequeue(out XElement? piece))
        {
            foreach (string id in piece.DescendantsAndSelf().Attributes().SelectMany(ReferencesOf))
            {
                if (!held.Contains(id) && byId.TryGetValue(id, out XElement? found))
                {
                    var copy = new XElement(found);
                    held.UnionWith(copy.DescendantsAndSelf().Attributes("id").Select(a => a.Value));
                    definitions.Add(copy);
                    open.Enqueue(copy);
                }
            }
        }

        return definitions;
    }

    public static void PrefixIds(XElement tree, string prefix)
    {
        foreach (XAttribute attribute in tree.DescendantsAndSelf().Attributes())
        {
            if (attribute.Name == "id")
            {
                attribute.Value = prefix + attribute.Value;
            }
            else if (ReferencesOf(attribute).Any())
            {
                attribute.Value = attribute.Value.Replace("#", "#" + prefix, StringComparison.Ordinal);
            }
        }
    }

    /// <summary>Where a point of the element's own units lies in the units of the drawing.</summary>
    public static Spot ToDrawing(XElement element, Spot spot)
    {
        var matrix = SKMatrix.Identity;
        foreach (XElement e in element.AncestorsAndSelf())
        {
            matrix = TransformOf(e).PreConcat(matrix);
        }

        SKPoint point = matrix.MapPoint((float)spot.X, (float)spot.Y);
        return new Spot(point.X, point.Y);
    }

    private static IEnumerable<string> ReferencesOf(XAttribute attribute)
    {
        if (attribute.Name.LocalName == "href")
        {
            return attribute.Value.StartsWith('#') ? [attribute.Value[1..]] : [];
        }

        return attribute.Value.StartsWith("url(#", StringComparison.Ordinal) ? [attribute.Value[5..^1]] : [];
    }

    private static SKMatrix TransformOf(XElement element)
    {
        var matrix = SKMatrix.Identity;
        foreach (Match step in TransformPattern().Matches(element.Attribute("transform")?.Value ?? ""))
        {
            float[] n = [.. step.Groups[2].Value.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries).Select(w => float.Parse(w, CultureInfo.InvariantCulture))];
            matrix = matrix.PreConcat(step.Groups[1].Value switch
            {
                "translate" => SKMatrix.CreateTranslation(n[0], n.Length > 1 ? n[1] : 0),
                "scale" => SKMatrix.CreateScale(n[0], n.Length > 1 ? n[1] : n[0]),
                "rotate" => n.Length > 1 ? SKMatrix.CreateRotationDegrees(n[0], n[1], n[2]) : SKMatrix.CreateRotationDegrees(n[0]),
                "skewX" => SKMatrix.CreateSkew(MathF.Tan(n[0] * MathF.PI / 180), 0),
                "skewY" => SKMatrix.CreateSkew(0, MathF.Tan(n[0] * MathF.PI / 180)),
                _ => new SKMatrix(n[0], n[2], n[4], n[1], n[3], n[5], 0, 0, 1),
            });
        }

        return matrix;
    }

    [GeneratedRegex(@"(translate|scale|rotate|skewX|skewY|matrix)\s*\(([^)]*)\)")]
    private static partial Regex TransformPattern();
}
