namespace Bopster;

/// <summary>A look of the notes and lane buttons: <c>notes/&lt;id&gt;.json</c>.</summary>
internal sealed record NoteSkinData
{
    /// <summary>The folder of the drawings.</summary>
    public required string Art { get; init; }

    /// <summary>Another folder for the notes themselves, when only they are drawn anew.</summary>
    public string? Heads { get; init; }
}
