using System.Globalization;
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;

namespace ContentBuilder.Art;

/// <summary>
/// One SVG file of content/art with all that it quotes from other drawings put in its place.
/// A drawing's own units are those of its viewBox; <see cref="DesignPerUnit"/> leads to design pixels.
/// </summary>
internal sealed partial class Drawing
{
    public static readonly XNamespace Svg = "http://www.w3.org/2000/svg";

    private int _quotes;

    private Drawing(string file, XElement root)
    {
        File = file;
        Root = root;
        double[] box = Numbers(root, "viewBox", 4) ?? throw Wrong("viewBox", "is missing");
        ViewBox = new Box(box[0], box[1], box[0] + box[2], box[1] + box[3]);
        DesignPerUnit = root.Attribute("width") is { } width ? Number(width) / ViewBox.Width : 1;
    }

    public string File { get; }

    public string Name => Path.GetFileNameWithoutExtension(File);

    public XElement Root { get; }

    public Box ViewBox { get; }

    public double DesignPerUnit { get; }

    public static Drawing Load(string file)
    {
        var drawing = new Drawing(file, ReadRoot(file));
        drawing.ResolveQuotes(drawing.Root, file, []);
        if (drawing.Root.Descendants().Where(e => e.Attribute("id") is not null).GroupBy(e => e.Attribute("id")!.Value).FirstOrDefault(g => g.Count() > 1) is { } twins)
        {
            throw drawing.Wrong(twins.Last(), $"id \"{twins.Key}\" exists already");
        }

        return drawing;
    }

    /// <summary>The file and, one after the other, every drawing that it quotes.</summary>
    public static IReadOnlyList<string> FilesOf(string file)
    {
        var files = new List<string> { file };
        for (int i = 0; i < files.Count; i++)
        {
            foreach (Match quote in QuotePattern().Matches(System.IO.File.ReadAllText(files[i])))
            {
                string quoted = Beside(files[i], quote.Groups[1].Value);
                if (System.IO.File.Exists(quoted) && !files.Contains(quoted))
                {
                    files.Add(quoted);
                }
            }
        }

        return files;
    }

    /// <summary>The numbers of an attribute, or null where the element has none; a wrong count is a mistake.</summary>
    public double[]? Numbers(XElement element, string attribute, int count)
    {
        if (element.Attribute(attribute) is not { } value)
        {
            return null;
        }

        string[] words = value.Value.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        double[] numbers = new double[words.Length];
        for (int i = 0; i < words.Length; i++)
        {
            if (!double.TryParse(words[i], CultureInfo.InvariantCulture, out numbers[i]))
            {
                throw Wrong(element, $"{attribute}=\"{value.Value}\" is not a list of numbers");
            }
        }

        return numbers.Length == count ? numbers : throw Wrong(element, $"{attribute} needs {count} numbers, not {numbers.Length}");
    }

    public ContentException Wrong(XElement element, string problem)
        => new(File, element is IXmlLineInfo line && line.HasLineInfo() ? $"line {line.LineNumber}" : element.Name.LocalName, problem);

    private ContentException Wrong(string where, string problem) => new(File, where, problem);

    private double Number(XAttribute attribute)
        => double.TryParse(attribute.Value, CultureInfo.InvariantCulture, out double number) && number > 0
            ? number
            : throw Wrong(attribute.Name.LocalName, $"\"{attribute.Value}\" is not a size");

    private static XElement ReadRoot(string file)
    {
        try
        {
            return XDocument.Load(file, LoadOptions.SetLineInfo).Root!;
        }
        catch (XmlException e)
        {
            throw new ContentException(file, $"line {e.LineNumber}", e.Message);
        }
    }

    private static string Beside(string file, string relative) => Path.GetFullPath(Path.Combine(Path.GetDirectoryName(file)!, relative));

    // A quote is <use href="other.svg#id"/>, or without "#id" for the whole drawing. It becomes a group that holds a copy.
    // The copy moves as one piece, except for the joints that the quote lists in data-joints.
    private void ResolveQuotes(XElement tree, string file, IReadOnlyList<string> quotedBy)
    {
        foreach (XElement use in tree.Descendants(Svg + "use").ToList())
        {
            string[] target = (use.Attribute("href")?.Value ?? "").Split('#');
            if (target[0].Length == 0)
            {
                continue;
            }

            string quotedFile = Beside(file, target[0]);
            if (!System.IO.File.Exists(quotedFile))
            {
                throw new ContentException(file, "use", $"quotes {target[0]}, which does not exist");
            }

            if (quotedBy.Contains(quotedFile) || quotedFile == file)
            {
                throw new ContentException(file, "use", $"quotes {target[0]}, which quotes this drawing again");
            }

            XElement whole = ReadRoot(quotedFile);
            ResolveQuotes(whole, quotedFile, [.. quotedBy, file]);
            var wanted = target.Length == 1
                ? whole
                : whole.Descendants().FirstOrDefault(e => e.Attribute("id")?.Value == target[1])
                    ?? throw new ContentException(file, "use", $"quotes #{target[1]}, which {target[0]} does not have");
            var copy = new XElement(Svg + "g", InheritedBy(wanted), SvgTree.WithReferences(whole, wanted));
            string[] joints = use.Attribute("data-joints")?.Value.Split(' ') ?? [];
            foreach (XElement quoted in copy.Descendants())
            {
                bool moves = joints.Contains(quoted.Attribute("id")?.Value);
                quoted.Attributes().Where(a => a.Name.LocalName.StartsWith("data-", StringComparison.Ordinal) && !(moves && a.Name == "data-pivot")).Remove();
            }

            SvgTree.PrefixIds(copy, (use.Attribute("id")?.Value ?? $"quote-{++_quotes}") + "-");

            use.ReplaceWith(new XElement(Svg + "g", use.Attributes().Where(a => a.Name != "href"), copy));
        }
    }

    // A quoted part keeps the line ends and joins that its drawing sets once, at the top.
    private static IEnumerable<XAttribute> InheritedBy(XElement quoted)
        => quoted.AncestorsAndSelf().Last().Attributes().Where(a => a.Name.LocalName.StartsWith("stroke-", StringComparison.Ordinal));

    [GeneratedRegex("href=\"([^\"#]+\\.svg)")]
    private static partial Regex QuotePattern();
}
