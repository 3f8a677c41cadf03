namespace Bopster;

/// <summary>A film in the package: <c>videos/&lt;name&gt;.json</c>. Drawings one after another, whose parts move, and a sound.</summary>
internal sealed record VideoClip
{
    public required IReadOnlyList<Shot> Shots { get; init; }

    /// <summary>Path of the sound, if there is one.</summary>
    public string? Sound { get; init; }

    /// <param name="Figure">The drawing.</param>
    /// <param name="Clip">How its parts move. The shot is as long as its clip.</param>
    internal sealed record Shot(string Figure, ClipData Clip);
}
