using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Bopster.Game.Tests;

/// <summary>
/// The rooms of src/Game are floors, and the table in the README tells their order: from the top down and, in a row, from left to right.
/// Here the compiler itself says where every name leads, so that code which looks up is found wherever it stands.
/// </summary>
public partial class FloorsTests
{
    private static readonly string Repository = Path.GetFullPath(Path.Combine(ThisFolder(), "../.."));
    private static readonly string Source = Path.Combine(Repository, "src/Game");

    [Fact]
    public void CodeLooksDown()
    {
        // What stands in no room, the game itself, is the roof.
        string[][] rows =
        [
            .. File.ReadLines(Path.Combine(Repository, "README.md"))
                .Where(static line => line.StartsWith("| `", StringComparison.Ordinal))
                .Select(static line => RoomName().Matches(line.Split('|')[1]).Select(static room => room.Value).ToArray())
                .Where(static rooms => rooms.Any(static room => Directory.Exists(Path.Combine(Source, room)))),
        ];
        string[] rooms = ["", .. rows.SelectMany(static row => row)];
        Assert.Empty(Directory.GetDirectories(Source).Select(static folder => Path.GetFileName(folder)).Except([.. rooms, "bin", "obj"]));

        var game = CSharpCompilation.Create(
            "game",
            Directory.EnumerateFiles(Source, "*.cs", SearchOption.AllDirectories)
                .Where(static file => RoomOf(file) is not "obj")
                .Append(Directory.GetFiles(Path.Combine(Source, "obj"), "*.GlobalUsings.g.cs", SearchOption.AllDirectories)[0])
                .Select(static file => CSharpSyntaxTree.ParseText(File.ReadAllText(file), path: file)),
            ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(Path.PathSeparator)
                .Where(static file => Path.GetFileName(file) != "Bopster.Game.dll")
                .Select(static file => MetadataReference.CreateFromFile(file)),
            new(OutputKind.DynamicallyLinkedLibrary, allowUnsafe: true, nullableContextOptions: NullableContextOptions.Enable));

        var names = game.SyntaxTrees.AsParallel()
            .Where(static tree => RoomOf(tree.FilePath) != "obj")
            .SelectMany(tree =>
            {
                var meaning = game.GetSemanticModel(tree);
                return tree.GetRoot().DescendantNodes().OfType<SimpleNameSyntax>()
                    .Select(name => (Name: name, Symbol: meaning.GetSymbolInfo(name).Symbol));
            })
            .ToList();

        // A compiler that understands little would find little.
        int understood = names.Count(static n => n.Symbol is not null);
        Assert.True(understood > 0.99f * names.Count, $"Only {understood} of {names.Count} names are understood.");
        string[] up =
        [
            .. names.Where(n => n.Symbol is not null and not INamespaceSymbol && LooksUp(RoomOf(n.Name.SyntaxTree.FilePath), n.Symbol))
                .Select(static n => $"{n.Name.SyntaxTree.FilePath}({n.Name.GetLocation().GetLineSpan().StartLinePosition.Line + 1}): {n.Symbol!.Name} stands on a higher floor"),
        ];
        Assert.True(up.Length == 0, string.Join('\n', up));

        // A class may have a chapter on a higher floor; then the class itself belongs to its lowest one. Only the first room of a row
        // is known by the others in it.
        bool LooksUp(string from, ISymbol to)
        {
            string? home = to.OriginalDefinition.DeclaringSyntaxReferences
                .Select(static place => RoomOf(place.SyntaxTree.FilePath))
                .MaxBy(room => Array.IndexOf(rooms, room));
            return home is not null && Array.IndexOf(rooms, home) < Array.IndexOf(rooms, from) && !Array.Exists(rows, row => row[0] == home && row.Contains(from));
        }
    }

    private static string RoomOf(string file) => Path.GetRelativePath(Source, file).Split(Path.DirectorySeparatorChar) is [var room, _, ..] ? room : "";

    private static string ThisFolder([CallerFilePath] string file = "") => Path.GetDirectoryName(file)!;

    [GeneratedRegex("(?<=`)[A-Z][A-Za-z]+(?=`)")]
    private static partial Regex RoomName();
}
