using System.Text;
using System.Text.Json;

namespace Bopster;

/// <summary>The whole road. It is read once, so that every scene means the same buoys.</summary>
public sealed class ChallengeRoadMap
{
    /// <summary>Under it the resources know the road of the game.</summary>
    public const string Name = "challenge";

    private const string File = Name + ".json";

    /// <summary>Null when the road's file can't be read.</summary>
    public BaseChallenge? start;

    public BaseChallenge? StartChallenge => start;

    /// <summary>Teaches the resources of a game to load the road.</summary>
    public static void Register(World world) => world.Resources.AddLoader(path => path == Name ? Read(world.Sources.Package) : null);

    /// <summary>What is wrong in the file is an error line, and left out. A file that is none gives a road without buoys.</summary>
    internal static ChallengeRoadMap Read(DataFolder package)
    {
        if (DataFile.Read<JsonElement[]>(package, File) is not { } file)
        {
            return new();
        }

        var buoys = ReadBuoys(file);
        foreach (var (where, problem) in ChallengeData.ProblemsOf(buoys))
        {
            Tell(where, problem);
        }

        buoys = [.. buoys.DistinctBy(static data => data.Id)];
        var made = buoys.ToDictionary(static data => data.Id, static data => new GeneralChallenge
        {
            id = data.Id,
            challengeAchievements = [.. data.Levels.Select(Make)],
        });

        // To each buoy leads one way, and none to the first.
        HashSet<string> reached = [.. buoys.Take(1).Select(static data => data.Id)];
        foreach (var data in buoys)
        {
            made[data.Id].nextChallenges = [.. data.Next.Where(id => made.ContainsKey(id) && reached.Add(id)).Select(id => made[id])];
        }

        return new() { start = buoys.Count > 0 ? made[buoys[0].Id] : null };
    }

    // Past a buoy that can't be read the way goes on to those behind it.
    private static List<ChallengeData> ReadBuoys(JsonElement[] file)
    {
        List<ChallengeData> buoys = [];
        Dictionary<string, string[]> leftOut = [];
        foreach (var buoy in file)
        {
            try
            {
                buoys.Add(DataFile.Parse<ChallengeData>(Encoding.UTF8.GetBytes(buoy.GetRawText())));
            }
            catch (JsonException e)
            {
                string id = TextsIn(buoy, "id").FirstOrDefault("$");
                leftOut[id] = [.. TextsIn(buoy, "next")];
                Tell(id, e.Message);
            }
        }

        return buoys.ConvertAll(buoy => buoy with { Next = [.. buoy.Next.SelectMany(Onward)] });

        IEnumerable<string> Onward(string id) => leftOut.Remove(id, out string[]? next) ? next.SelectMany(Onward) : [id];
    }

    // One text or a list of them, as far as the member is any.
    private static IEnumerable<string> TextsIn(JsonElement buoy, string member)
    {
        if (buoy.ValueKind != JsonValueKind.Object || !buoy.TryGetProperty(member, out var value))
        {
            return [];
        }

        return (value.ValueKind == JsonValueKind.Array ? value.EnumerateArray().ToArray() : [value])
            .Where(static part => part.ValueKind == JsonValueKind.String)
            .Select(static part => part.GetString()!);
    }

    private static void Tell(string where, string problem) => Log.Error($"{File}, {where}: {problem}");

    private static ChallengeAchievement Make(ChallengeLevelData level) => new()
    {
        id = level.Id,
        title = level.Title,
        songFilter = new() { targetSpecificSong = true, songId = level.Song },
        difficultMode = level.Difficulty,
        filters = Conditions.Read(level.When),
    };
}
