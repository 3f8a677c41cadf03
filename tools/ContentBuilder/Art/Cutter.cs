using System.Globalization;
using System.Xml.Linq;

namespace ContentBuilder.Art;

/// <summary>
/// Decides what a drawing becomes: one sprite, a sheet of sprites (elements with data-sprite), or a figure
/// whose joints (elements with data-pivot) are parts of their own and move in the game.
/// </summary>
internal static class Cutter
{
    // Parts may be drawn beyond the edge of the picture, so that nothing is cut off when they move.
    private const double OverhangOfFigures = 0.02;

    // How far a picture with overflow="visible" may reach beyond its frame.
    private const double OverhangOfPictures = 0.2;

    // A piece of a sheet is found wherever it lies within this distance of its pivot, unless data-box gives its place.
    private const double ReachOfSheets = 600;

    public static (IReadOnlyList<Piece> Pieces, FigurePlan? Figure) Cut(Drawing drawing)
    {
        var sheet = drawing.Root.Descendants().Where(e => e.Attribute("data-sprite") is not null).ToList();
        if (sheet.Count > 0)
        {
            return ([.. sheet.Select(e => PieceOfSheet(drawing, e))], null);
        }

        if (drawing.Root.Attribute("data-figure")?.Value is not { } figureName)
        {
            return ([Whole(drawing)], null);
        }

        string? listed = drawing.Root.Attribute("data-parts")?.Value;
        FigurePlan figure = new FigureCut(drawing, figureName, listed?.Split(' ')).Plan();
        var parts = figure.Parts.Select(p => p.Piece);
        return (listed is null ? [.. parts] : [Whole(drawing), .. parts], figure);
    }

    private static Piece Whole(Drawing drawing) => new()
    {
        Name = drawing.Name,
        Content = [.. drawing.Root.Elements()],
        Drawing = drawing,
        Area = drawing.Root.Attribute("overflow")?.Value == "visible" ? Widened(drawing.ViewBox, OverhangOfPictures) : drawing.ViewBox,
        Pivot = PivotOf(drawing),
        Frame = drawing.ViewBox,
        Density = DensityOf(drawing, drawing.Root),
        Pages = PagesOf(drawing.Root),
        Slice = SliceOf(drawing, drawing.Root),
    };

    private static Piece PieceOfSheet(Drawing drawing, XElement element)
    {
        var copy = new XElement(element);
        copy.Attribute("transform")?.Remove();
        double[] pivot = drawing.Numbers(element, "data-pivot", 2) ?? [0, 0];
        Box? box = BoxOf(drawing, element);
        return new Piece
        {
            Name = element.Attribute("data-sprite")!.Value,
            Content = [SvgTree.MissingDefinitions(drawing.Root, [copy]), copy],
            Drawing = drawing,
            Area = box ?? new Box(pivot[0] - ReachOfSheets, pivot[1] - ReachOfSheets, pivot[0] + ReachOfSheets, pivot[1] + ReachOfSheets),
            Frame = box,
            Pivot = new Spot(pivot[0], pivot[1]),
            Density = DensityOf(drawing, element),
            Pages = PagesOf(element),
            Slice = SliceOf(drawing, element),
        };
    }

    private static double[]? SliceOf(Drawing drawing, XElement element)
        => drawing.Numbers(element, "data-slice", 4) is [var left, var top, var right, var bottom] ? [left, bottom, right, top] : null;

    private static string PagesOf(XElement element) => element.Attribute("data-pages")?.Value ?? "";

    private static Box? BoxOf(Drawing drawing, XElement element)
        => drawing.Numbers(element, "data-box", 4) is [var x, var y, var width, var height] ? new Box(x, y, x + width, y + height) : null;

    private static Box Widened(Box box, double share)
    {
        double sides = box.Width * share, ends = box.Height * share;
        return new Box(box.Left - sides, box.Top - ends, box.Right + sides, box.Bottom + ends);
    }

    private static Spot PivotOf(Drawing drawing)
        => drawing.Numbers(drawing.Root, "data-pivot", 2) is [var x, var y]
            ? new Spot(x, y)
            : new Spot((drawing.ViewBox.Left + drawing.ViewBox.Right) / 2, (drawing.ViewBox.Top + drawing.ViewBox.Bottom) / 2);

    private static double DensityOf(Drawing drawing, XElement element)
    {
        double density = 1;
        foreach (XElement e in element.AncestorsAndSelf())
        {
            density *= drawing.Numbers(e, "data-density", 1)?[0] ?? 1;
        }

        return density;
    }

    /// <summary>
    /// Walks through a drawing in drawing order and starts a new part at every joint, after every joint,
    /// and where the density changes. What a joint draws after its children is a part that hangs on it.
    /// </summary>
    private sealed class FigureCut(Drawing drawing, string name, string[]? listed)
    {
        private readonly List<Run> _runs = [];
        private Run? _open;

        public FigurePlan Plan()
        {
            Walk(drawing.Root, null);
            foreach (string id in listed ?? [])
            {
                if (!_runs.Exists(r => r.Joint?.Attribute("id")?.Value == id))
                {
                    throw drawing.Wrong(drawing.Root, $"data-parts names \"{id}\", which is no joint (id and data-pivot) that draws something");
                }
            }

            // The first run of a joint is the joint itself. Parents come before their children, whatever is drawn first.
            var main = _runs.Where(r => r.Joint is not null).GroupBy(r => r.Joint!).ToDictionary(g => g.Key, g => g.First());
            var listedRuns = _runs.OrderBy(r => DepthOf(r, main)).ThenBy(r => r.Order).ToList();
            var names = new Dictionary<string, int>();
            var parts = listedRuns.Select(run => new JointPart(PieceOf(run, names), ParentOf(run, main) is { } parent ? listedRuns.IndexOf(parent) : -1, run.Order));
            return new FigurePlan(name, drawing, PivotOf(drawing), [.. parts]);
        }

        private void Walk(XElement element, XElement? joint)
        {
            foreach (XElement child in element.Elements().Where(e => !SvgTree.IsDefinition(e)))
            {
                if (IsJoint(child))
                {
                    _open = null;
                    Walk(child, child);
                    _open = null;
                }
                else if (child.Attribute("data-density") is not null)
                {
                    _open = null;
                    Add(child, joint);
                    _open = null;
                }
                else if (child.Descendants().Any(d => IsJoint(d) || d.Attribute("data-density") is not null))
                {
                    Walk(child, joint);
                }
                else
                {
                    Add(child, joint);
                }
            }
        }

        private void Add(XElement element, XElement? joint)
        {
            if (_open is null || _open.Joint != joint)
            {
                _open = new Run(joint, _runs.Count);
                _runs.Add(_open);
            }

            _open.Elements.Add(element);
        }

        private bool IsJoint(XElement element)
            => element.Attribute("data-pivot") is not null && (listed is null || listed.Contains(element.Attribute("id")?.Value));

        private Run? ParentOf(Run run, Dictionary<XElement, Run> main)
        {
            if (run.Joint is null)
            {
                return null;
            }

            if (main[run.Joint] != run)
            {
                return main[run.Joint];
            }

            XElement? above = run.Joint.Ancestors().FirstOrDefault(IsJoint);
            return above is null ? null : main.TryGetValue(above, out Run? parent)
                ? parent
                : throw drawing.Wrong(above, "is a joint and draws nothing itself: give it a shape or take its data-pivot away");
        }

        private int DepthOf(Run run, Dictionary<XElement, Run> main) => ParentOf(run, main) is { } parent ? DepthOf(parent, main) + 1 : 0;

        private Piece PieceOf(Run run, Dictionary<string, int> names)
        {
            string owner = run.Joint is null ? name : run.Joint.Attribute("id")?.Value ?? throw drawing.Wrong(run.Joint, "is a joint and has no id");
            int turn = names[owner] = names.GetValueOrDefault(owner) + 1;
            double[] pivot = run.Joint is null ? [PivotOf(drawing).X, PivotOf(drawing).Y] : drawing.Numbers(run.Joint, "data-pivot", 2)!;
            var content = CopyOf(drawing.Root, [.. run.Elements]).Elements().ToList();
            return new Piece
            {
                Name = turn == 1 ? owner : string.Create(CultureInfo.InvariantCulture, $"{owner}-{turn}"),
                Content = [SvgTree.MissingDefinitions(drawing.Root, content), .. content],
                Drawing = drawing,
                Area = (run.Joint is null ? null : BoxOf(drawing, run.Joint)) ?? Widened(drawing.ViewBox, OverhangOfFigures),
                Pivot = run.Joint is null ? new Spot(pivot[0], pivot[1]) : SvgTree.ToDrawing(run.Joint, new Spot(pivot[0], pivot[1])),
                MaySplit = true,
                Density = DensityOf(drawing, run.Elements[0]),
            };
        }

        // The groups around the wanted elements are kept for their transforms, colours and clips.
        private static XElement CopyOf(XElement element, HashSet<XElement> wanted)
            => wanted.Contains(element)
                ? new XElement(element)
                : new XElement(
                    element.Name,
                    element.Attributes().Where(a => a.Name != "id"),
                    element.Elements().Where(e => e.DescendantsAndSelf().Any(wanted.Contains)).Select(e => CopyOf(e, wanted)));

        private sealed record Run(XElement? Joint, int Order)
        {
            public List<XElement> Elements { get; } = [];
        }
    }
}
