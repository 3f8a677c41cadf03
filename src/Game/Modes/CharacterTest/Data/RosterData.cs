namespace Bopster;

/// <summary>The file of the singers that the player can be, in the order in which they stand there.</summary>
internal sealed record RosterData
{
    public required IReadOnlyList<RosterSinger> Singers { get; init; }
}

internal sealed record RosterSinger
{
    /// <summary>Also names the figure and the four voices.</summary>
    public required string Id { get; init; }

    public required string Name { get; init; }

    /// <summary>What the voice is like, in a few words.</summary>
    public required string Voice { get; init; }

    /// <summary>What the player is told above the tunes.</summary>
    public required string Invitation { get; init; }

    /// <summary>Ids of songs; the first one comes with the singer.</summary>
    public required IReadOnlyList<string> Tunes { get; init; }

    /// <summary>For each lane the note that its voice sings unbent: the middle of what that lane sings.</summary>
    public IReadOnlyList<int> Tuning { get; init; } = [69, 72, 74, 77];

    /// <summary>The same for single tunes.</summary>
    public IReadOnlyDictionary<string, IReadOnlyList<int>> TuneTunings { get; init; } = new Dictionary<string, IReadOnlyList<int>>();
}
