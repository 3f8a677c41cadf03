using System.Reflection;
using ContentBuilder.Packs;
using ContentBuilder.Stages;

namespace ContentBuilder.Tests;

public sealed class NameTests : IDisposable
{
    private static readonly string Built = typeof(NameTests).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().First(entry => entry.Key == "Content").Value!;

    private readonly string copy = Directory.CreateTempSubdirectory("names").FullName;

    public void Dispose() => Directory.Delete(copy, recursive: true);

    /// <summary>The game's own data, with one name spoilt.</summary>
    [Theory]
    [InlineData("songs/ninety-nine-stairs/stage.json", "view/veil", "view/vail")]
    [InlineData("songs/ninety-nine-stairs/stage.json", "near/ring-lights", "far/ring-lights")]
    [InlineData("songs/ninety-nine-stairs/stage.json", "ScreenShakePosition", "ShakeScreenPosition")]
    [InlineData("songs/ninety-nine-stairs/stage.json", "\"ChangePlayerHealth2\", -1", "\"ChangePlayerHealth2\", -0.5")]
    [InlineData("songs/ninety-nine-stairs/stage.json", "outBack", "outFront")]
    [InlineData("songs/ninety-nine-stairs/stage.json", "Audio/cheeringppl", "Audio/cheering")]
    [InlineData("songs/ninety-nine-stairs/stage.json", "\"PlaySound\"", "\"ChangeTapArea\"")]
    [InlineData("songs/ninety-nine-stairs/stage.json", "0.06:2", "0.06")]
    [InlineData("songs/ninety-nine-stairs/stage.json", "\"candles\": 5", "\"candles\": 0")]
    [InlineData("songs/ninety-nine-stairs/stage.json", "videos/lights-out", "videos/first-light")]
    [InlineData("songs/hold-the-evening/stage.json", "Audio/home", "Audio/hometown")]
    [InlineData("songs/ninety-nine-stairs/stage.json", "\"burning 1:1.25\"", "\"burning 1:5\"")]
    [InlineData("stages/sceneries/docks.json", "crane-a-boom", "crane-c-boom")]
    [InlineData("singers/orrin.json", "antenna-left", "antenna-lost")]
    [InlineData("notes/paper.json", "notes/paper", "notes/pepper")]
    [InlineData("films/first-light.json", "night/halo-light", "halo-light")]
    [InlineData("cards/cards.json", "card-comet", "card-planet")]
    [InlineData("word-puzzle.json", "WOK", "W&K")]
    [InlineData("songs/rain-check/talk.json", "saffron", "brine")]
    [InlineData("songs/event.json", "\"songs\": [{ \"id\": \"hold-the-evening\" }]", "\"songs\": []")]
    [InlineData("songs/event.json", "\"id\": \"boats\"", "\"id\": \"ships\"")]
    [InlineData("songs/event.json", "\"type\": \"girlFriend\"", "\"type\": \"arrowTheme\"")]
    [InlineData("achievements.json", "badges/bowl", "badges/soup")]
    [InlineData("achievements.json", "\"song\": \"noodle-neon\"", "\"song\": \"noodles\"")]
    [InlineData("achievements.json", "\"observatory\"", "5")]
    [InlineData("achievements.json", "lamp-lit", "lamp-out")]
    [InlineData("achievements.json", "\"good\": \"> 15\"", "\"good\": \"> 15\", \"cool\": \"> 40\"")]
    [InlineData("achievements.json", "{ \"lanes\": 3 }", "{ }")]
    [InlineData("achievements.json", "\"= 13\"", "\"= 13.5\"")]
    [InlineData("achievements.json", "look-a-gull", "bakers-dozen")]
    [InlineData("achievements.json", "look-a-gull", "ChallengeAchievement")]
    [InlineData("challenge.json", "\"next\": [\"gangway\"]", "\"next\": [\"gangplank\"]")]
    [InlineData("challenge.json", "\"next\": [\"gangway\"]", "\"next\": []")]
    [InlineData("challenge.json", "\"next\": [\"gangway\"]", "\"next\": [\"gangway\", \"pier\"]")]
    [InlineData("challenge.json", "dry-dock", "dry_dock")]
    [InlineData("challenge.json", "two-claps", "two-more")]
    [InlineData("challenge.json", "\"song\": \"rain-check\"", "\"song\": \"rain-cheque\"")]
    [InlineData("challenge.json", "{ \"top\": 1 }", "{ \"mode\": \"challenge\" }")]
    public void ANameThatLeadsNowhereStopsTheBuild(string file, string right, string wrong)
    {
        string content = Path.Combine(Built, "..", "..", "content");
        foreach (string source in new[] { "*.json", "*.song" }.SelectMany(kind => Directory.EnumerateFiles(content, kind, SearchOption.AllDirectories)))
        {
            string goal = Path.Combine(copy, Path.GetRelativePath(content, source));
            Directory.CreateDirectory(Path.GetDirectoryName(goal)!);
            File.Copy(source, goal);
        }

        var catalogue = CataloguePlan.Read(copy);
        new NameCheck(copy, Built).Run(catalogue);
        string spoilt = Path.Combine(copy, file), text = File.ReadAllText(spoilt);
        Assert.Contains(right, text);
        File.WriteAllText(spoilt, text.Replace(right, wrong));
        var found = Assert.ThrowsAny<Exception>(() => new NameCheck(copy, Built).Run(catalogue));
        Assert.All((found as AggregateException)?.InnerExceptions ?? [found], problem => Assert.Contains(Path.GetFileName(file), problem.Message));
    }
}
