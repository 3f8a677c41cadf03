using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Bopster.Game.Tests;

/// <summary>
/// The rooms of src/Game are floors, and the table in the README tells their order. Here the compiler itself says where every name
/// leads, so that code which looks up is found wherever it stands.
/// </summary>
public partial class FloorsTests
{
    private static readonly string Repository = Path.GetFullPath(Path.Combine(ThisFolder(), "../.."));
    private static readonly string Source = Path.Combine(Repository, "src/Game");

    [Fact]
    public void Code_looks_down()
    {
        // What stands in no room, the game itself, is the roof.
        var floors = File.ReadLines(Path.Combine(Repository, "README.md"))
            .Where(static line => line.StartsWith("| `", StringComparison.Ordinal))
            .Select(static line => RoomName().Matches(line.Split('|')[1]).Select(static room => room.Value).ToArray())
            .Where(static rooms => rooms.Any(static room => Directory.Exists(Path.Combine(Source, room))))
            .Reverse()
            .SelectMany(static (rooms, floor) => rooms.Select(room => (room, floor)))
            .ToDictionary(static row => row.room, static row => row.floor);
        Assert.Empty(Directory.GetDirectories(Source).Select(static folder => Path.GetFileName(folder)).Except([.. floors.Keys, "bin", "obj"]));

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
            .. names.Where(n => n.Symbol is not null and not INamespaceSymbol && HeightOf(n.Symbol) > FloorOf(n.Name.SyntaxTree.FilePath))
                .Select(static n => $"{n.Name.SyntaxTree.FilePath}({n.Name.GetLocation().GetLineSpan().StartLinePosition.Line + 1}): {n.Symbol!.Name} stands on a higher floor"),
        ];
        Assert.True(up.Length == 0, string.Join('\n', up));

        int FloorOf(string file) => floors.GetValueOrDefault(RoomOf(file), int.MaxValue);

        // A class may have a chapter on a higher floor; then the class itself belongs to its lowest one.
        int HeightOf(ISymbol symbol) => symbol.OriginalDefinition.DeclaringSyntaxReferences
            .Select(place => FloorOf(place.SyntaxTree.FilePath))
            .DefaultIfEmpty(0)
            .Min();
    }

    private static string RoomOf(string file) => Path.GetRelativePath(Source, file).Split(Path.DirectorySeparatorChar) is [var room, _, ..] ? room : "";

    private static string ThisFolder([CallerFilePath] string file = "") => Path.GetDirectoryName(file)!;

    [GeneratedRegex("(?<=`)[A-Z][A-Za-z]+(?=`)")]
    private static partial Regex RoomName();
}
