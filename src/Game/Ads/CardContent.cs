namespace Bopster;

/// <summary>What one house card says and shows.</summary>
public sealed record CardContent
{
    public required string Title { get; init; }

    public required string Text { get; init; }

    /// <summary>The figure on it, as large as the window in the card.</summary>
    public required string Scene { get; init; }
}
