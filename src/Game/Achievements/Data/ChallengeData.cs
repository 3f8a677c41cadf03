namespace Bopster;

/// <summary>One buoy of the road in <c>challenge.json</c>. The first of the list is the start.</summary>
internal sealed record ChallengeData
{
    /// <summary>Under it and the id of a level the player's progress is kept.</summary>
    public required string Id { get; init; }

    /// <summary>One of them won opens what comes next.</summary>
    public required IReadOnlyList<ChallengeLevelData> Levels { get; init; }

    /// <summary>The buoys behind this one, from left to right.</summary>
    public IReadOnlyList<string> Next { get; init; } = [];

    /// <summary>What keeps a list of buoys from being a road: each has to be reached from the start, in one way only.</summary>
    public static IEnumerable<(string Where, string Problem)> ProblemsOf(IReadOnlyList<ChallengeData> buoys)
    {
        if (buoys.Count == 0)
        {
            yield return ("$", "a road has a first buoy");
            yield break;
        }

        foreach (var same in buoys.GroupBy(static buoy => buoy.Id).Where(static same => same.Count() > 1))
        {
            yield return (same.Key, "two buoys have this id");
        }

        HashSet<string> reached = [];
        Stack<string> ahead = new([buoys[0].Id]);
        while (ahead.TryPop(out string? id))
        {
            if (buoys.FirstOrDefault(buoy => buoy.Id == id) is not { } buoy)
            {
                yield return (id, "there is no such buoy");
            }
            else if (!reached.Add(id))
            {
                yield return (id, "two ways lead to this buoy");
            }
            else
            {
                foreach (string next in buoy.Next)
                {
                    ahead.Push(next);
                }
            }
        }

        foreach (var lost in buoys.Where(buoy => !reached.Contains(buoy.Id)))
        {
            yield return (lost.Id, "no way leads to this buoy");
        }
    }
}

/// <summary>One dare: a song, and how it has to be sung.</summary>
internal sealed record ChallengeLevelData
{
    public required string Id { get; init; }

    public required string Title { get; init; }

    public required string Song { get; init; }

    public LevelController.DifficultyMode Difficulty { get; init; } = LevelController.DifficultyMode.normal;

    /// <summary>All of these at once.</summary>
    public required IReadOnlyList<ConditionData> When { get; init; }
}
