namespace Bopster;

/// <summary>The whole road. It is read once, so that every scene means the same buoys.</summary>
public sealed class ChallengeRoadMap
{
    /// <summary>Under it the resources know the road of the game.</summary>
    public const string Name = "challenge";

    /// <summary>Null when the road's file can't be read.</summary>
    public BaseChallenge? start;

    public BaseChallenge? StartChallenge => start;

    /// <summary>Teaches the resources of a game to load the road.</summary>
    public static void Register(World world) => world.Resources.AddLoader(path => path == Name ? Read(world.Sources.Package) : null);

    /// <summary>A damaged file is an error line, and a road without buoys.</summary>
    internal static ChallengeRoadMap Read(DataFolder package)
    {
        const string File = Name + ".json";
        if (DataFile.Read<ChallengeData[]>(package, File) is not { } buoys)
        {
            return new();
        }

        if (ChallengeData.ProblemsOf(buoys).FirstOrDefault() is { Problem: { } problem, Where: var where })
        {
            Log.Error($"{File}, {where}: {problem}");
            return new();
        }

        var made = buoys.ToDictionary(static data => data.Id, static data => new GeneralChallenge
        {
            id = data.Id,
            challengeAchievements = [.. data.Levels.Select(Make)],
        });
        foreach (var data in buoys)
        {
            made[data.Id].nextChallenges = [.. data.Next.Select(id => made[id])];
        }

        return new() { start = made[buoys[0].Id] };
    }

    private static ChallengeAchievement Make(ChallengeLevelData level) => new()
    {
        id = level.Id,
        title = level.Title,
        songFilter = new() { targetSpecificSong = true, songId = level.Song },
        difficultMode = level.Difficulty,
        filters = Conditions.Read(level.When),
    };
}
