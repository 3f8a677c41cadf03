namespace Bopster;

/// <summary>The whole road. It is read once, so that every scene means the same buoys.</summary>
public sealed class ChallengeRoadMap
{
    private const string Name = "challenge";

    public BaseChallenge? start;

    /// <summary>The road of the game; null when its file can't be read, which is an error line then.</summary>
    public static ChallengeRoadMap? Packaged => Resources.Load<ChallengeRoadMap>(Name);

    public BaseChallenge? StartChallenge => start;

    /// <summary>Teaches the resources of a game to load the road.</summary>
    public static void Register(World world) => world.Resources.AddLoader(path => path == Name ? Read(world.Sources.Package) : null);

    internal static ChallengeRoadMap? Read(DataFolder package)
    {
        const string File = Name + ".json";
        if (DataFile.Read<ChallengeData[]>(package, File) is not { } buoys)
        {
            return null;
        }

        if (ChallengeData.ProblemsOf(buoys).FirstOrDefault() is { Problem: { } problem, Where: var where })
        {
            Log.Error($"{File}, {where}: {problem}");
            return null;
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
