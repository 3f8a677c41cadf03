namespace Bopster;

/// <summary>
/// The file of a catalogue: weeks in the order of the story, each with its songs. What a song doesn't say has the default
/// that stands here.
/// </summary>
internal sealed record SongCatalogue
{
    /// <summary>Ids of the songs that are shown as new.</summary>
    public IReadOnlyList<string> New { get; init; } = [];

    /// <summary>Id of the song that the town talks about once the story is told, until it is sung.</summary>
    public string AfterStory { get; init; } = "";

    /// <summary>The event that these songs are sung in; most catalogues have none.</summary>
    public EventEntry? Event { get; init; }

    public required IReadOnlyList<WeekEntry> Weeks { get; init; }
}

/// <summary>The built-in event.</summary>
internal sealed record EventEntry
{
    /// <summary>Also the name of its scene.</summary>
    public required string Id { get; init; }

    public required string Name { get; init; }
}

/// <summary>A week of the story. Its singer stands against the player in all its songs.</summary>
internal sealed record WeekEntry
{
    /// <summary>Also the name of the week's pack.</summary>
    public required string Id { get; init; }

    /// <summary>What stands on the week's poster: its name and a line about its singer.</summary>
    public string Title { get; init; } = "";

    public string Saying { get; init; } = "";

    /// <summary>The singer's name as it is shown; in small letters it is the singer's id.</summary>
    public required string Singer { get; init; }

    public required IReadOnlyList<SongEntry> Songs { get; init; }

    /// <summary>How hard the week of an event is.</summary>
    public LevelController.DifficultyMode Difficulty { get; init; } = LevelController.DifficultyMode.normal;

    /// <summary>What the week of an event earns.</summary>
    public IReadOnlyList<RewardEntry> Rewards { get; init; } = [];
}

/// <summary>A look that the week of an event unlocks.</summary>
internal sealed record RewardEntry
{
    public required RewardType Type { get; init; }

    /// <summary>As in the dressing room.</summary>
    public required string Id { get; init; }

    public required string Name { get; init; }

    /// <summary>Its sprite.</summary>
    public required string Icon { get; init; }
}

internal sealed record SongEntry
{
    public required string Id { get; init; }

    /// <summary>Can be played in the free-play list from the start.</summary>
    public bool Open { get; init; }

    /// <summary>Comes with the week's pack instead of the game.</summary>
    public bool Packed { get; init; }

    /// <summary>Has notes that rise.</summary>
    public bool NoteUp { get; init; } = true;

    /// <summary>Part of the story.</summary>
    public bool Story { get; init; } = true;

    /// <summary>Factors of the notes' speed.</summary>
    public float EasySpeed { get; init; } = 0.85f;

    public float Speed { get; init; } = 1;

    public float HardSpeed { get; init; } = 1.15f;

    // The content build takes these from the song's score.

    public string Title { get; init; } = "";

    /// <summary>The voices are a track of their own.</summary>
    public bool Vocals { get; init; } = true;

    /// <summary>The chart has the two sides exchanged.</summary>
    public bool SidesSwapped { get; init; }
}
