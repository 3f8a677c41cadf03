using System.Xml.Linq;

namespace ContentBuilder.Art;

/// <summary>
/// What is rendered to one sprite: SVG that stands on its own, where in the drawing to look for it,
/// and what the index says of it. All places are in the drawing's own units.
/// </summary>
internal sealed record Piece
{
    public required string Name { get; init; }

    /// <summary>The content of the "svg" element that draws this piece and nothing else.</summary>
    public required IReadOnlyList<XElement> Content { get; init; }

    public required Drawing Drawing { get; init; }

    /// <summary>Nothing outside is drawn.</summary>
    public required Box Area { get; init; }

    public required Spot Pivot { get; init; }

    /// <summary>The sprite's size, where that is fixed (a pose, a button), and not just what is drawn (a part, a note).</summary>
    public Box? Frame { get; init; }

    /// <summary>Where it is too large for one texture it may become several sprites: a figure puts them together again.</summary>
    public bool MaySplit { get; init; }

    /// <summary>Pixels in relation to a sharp picture: soft things need fewer, things shown enlarged need more.</summary>
    public double Density { get; init; } = 1;

    /// <summary>The texture pages on which it lies together with others that are needed at the same moments; "" for those of the whole group.</summary>
    public string Pages { get; init; } = "";

    /// <summary>Left, bottom, right, top: the insets that do not stretch.</summary>
    public double[]? Slice { get; init; }
}

/// <summary>A piece that moves: the game turns and shifts it around its pivot, and its children with it.</summary>
/// <param name="Piece">What it draws.</param>
/// <param name="Parent">Index of the part that it hangs on, or -1.</param>
/// <param name="Order">Its turn in the drawing order of the figure.</param>
internal sealed record JointPart(Piece Piece, int Parent, int Order);

/// <summary>A drawing cut into parts.</summary>
internal sealed record FigurePlan(string Name, Drawing Drawing, Spot Pivot, IReadOnlyList<JointPart> Parts);
