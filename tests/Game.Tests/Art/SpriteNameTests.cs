using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;

namespace Bopster.Game.Tests.Art;

/// <summary>The game asks for its drawings by name. A drawing that was renamed or never made shows as a hole, and only where it is used.</summary>
public sealed partial class SpriteNameTests
{
    [Fact]
    public void EveryDrawingThatTheGameNamesExists()
    {
        string sources = Path.Combine(Path.GetDirectoryName(ThisFile())!, "..", "..", "..", "src", "Game");
        string content = Folders.Content().Root, art = Path.Combine(content, "art", "half");
        var groups = Directory.EnumerateFiles(art, "*.json", SearchOption.AllDirectories).ToDictionary(
            file => Path.GetRelativePath(art, file)[..^".json".Length].Replace('\\', '/'),
            file => System.Text.Json.JsonDocument.Parse(File.ReadAllText(file)).RootElement.GetProperty("sprites").EnumerateObject().Select(s => s.Name).ToList());

        var names = Directory.EnumerateFiles(sources, "*.cs", SearchOption.AllDirectories)
            .SelectMany(file => NamePattern().Matches(File.ReadAllText(file)).Select(m => (Group: m.Groups[1].Value, Name: m.Groups[2].Value, File: Path.GetFileName(file))))
            .Where(n => groups.ContainsKey(n.Group) && !File.Exists(Path.Combine(content, n.Group, n.Name + ".json")))
            .ToList();

        Assert.NotEmpty(names);
        Assert.Empty(names.Where(n => !groups[n.Group].Exists(Fits(n.Name).IsMatch)).Select(n => $"{n.Group}/{n.Name} in {n.File}"));
    }

    // What stands in braces is put in while the game runs; a name that ends with "-" goes on somewhere else.
    private static Regex Fits(string name) =>
        new($"^{string.Join(".+", InsertPattern().Split(name).Select(Regex.Escape))}{(name.EndsWith('-') ? ".+" : "")}$");

    private static string ThisFile([CallerFilePath] string path = "") => path;

    [GeneratedRegex("""
        "([a-z][a-z-]*(?:/[a-z][a-z-]*)*)/([a-z0-9{][^"/ .]*)"
        """, RegexOptions.IgnorePatternWhitespace)]
    private static partial Regex NamePattern();

    [GeneratedRegex(@"\{[^}]*\}")]
    private static partial Regex InsertPattern();
}
