namespace Bopster;

/// <summary>One achievement of <c>achievements.json</c>.</summary>
internal sealed record AchievementData
{
    /// <summary>Under it the player's progress is kept.</summary>
    public required string Id { get; init; }

    public required string Title { get; init; }

    public required string Text { get; init; }

    /// <summary>Its sprite.</summary>
    public required string Icon { get; init; }

    /// <summary>Shows the singer of the song or the week that it asks for.</summary>
    public bool Portrait { get; init; }

    public AchievementKind Kind { get; init; }

    /// <summary>Stands on the wall; a hidden one does once it is collected.</summary>
    public bool Listed { get; init; } = true;

    /// <summary>Counts the first song of the game as well.</summary>
    public bool Tutorial { get; init; }

    /// <summary>All of these at once.</summary>
    public IReadOnlyList<ConditionData> When { get; init; } = [];
}

internal enum AchievementKind
{
    /// <summary>For a won song, or a moment on the stage.</summary>
    General,

    /// <summary>For a won song, and a surprise.</summary>
    Hidden,

    /// <summary>For a lost song.</summary>
    Lost,
}
