using System.IO.Compression;
using System.Security.Cryptography;
using System.Text.Json;
using Bopster;

namespace ContentBuilder.Packs;

/// <summary>
/// Songs that don't come with the game: their stage and sound go into one file for their week, which the game fetches when
/// it needs it. Their charts stay in the package.
/// </summary>
internal static class PackPlan
{
    /// <summary>Lists the files of a pack with their SHA-256 sums, so that the game can check them.</summary>
    private const string ListName = "pack.json";

    /// <summary>The same moment in every file: a pack with the same content is the same file.</summary>
    private static readonly DateTimeOffset Stamp = new(2026, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <summary>Builds what belongs in packs into a folder of its own, and gives back everything else with the packs themselves.</summary>
    public static List<BuildItem> Separate(IReadOnlyList<BuildItem> items, SongCatalogue catalogue, string parts)
    {
        var weeks = catalogue.Weeks.Select(w => (w.Id, Songs: w.Songs.Where(s => s.Packed).Select(s => s.Id).ToArray())).Where(w => w.Songs.Length > 0).ToList();
        var packed = items.Where(i => weeks.Any(w => w.Songs.Any(song => IsPartOf(song, i)))).ToList();
        IncrementalBuild.Run(packed, parts);
        return [.. items.Except(packed), .. weeks.Select(w => Pack(w.Id, w.Songs, packed, parts)), .. packed.SelectMany(i => Charts(i, parts))];
    }

    private static bool IsPartOf(string song, BuildItem item) => item.Outputs.Contains($"maps/{song}.json") || item.Outputs.Contains($"Level/{song}.json");

    private static bool IsChart(string file) => file.StartsWith("Level", StringComparison.Ordinal);

    private static IEnumerable<BuildItem> Charts(BuildItem packed, string parts) =>
        from chart in packed.Outputs.Where(IsChart)
        let source = Path.Combine(parts, chart)
        select new BuildItem($"copy {chart}", [source], [chart], output => File.Copy(source, Path.Combine(output, chart), overwrite: true));

    private static BuildItem Pack(string week, string[] songs, List<BuildItem> packed, string parts)
    {
        string[] files = [.. packed.Where(i => songs.Any(song => IsPartOf(song, i))).SelectMany(i => i.Outputs).Where(f => !IsChart(f))];
        string target = $"packs/{week}.zip";
        return new BuildItem(target, [.. files.Select(f => Path.Combine(parts, f))], [target], output => Write(Path.Combine(output, target), files, parts));
    }

    private static void Write(string target, string[] files, string parts)
    {
        using var archive = ZipFile.Open(target, ZipArchiveMode.Create);
        Dictionary<string, string> sums = [];
        foreach (string file in files)
        {
            byte[] bytes = File.ReadAllBytes(Path.Combine(parts, file));
            sums[file] = Convert.ToHexString(SHA256.HashData(bytes));
            Add(file, bytes);
        }

        Add(ListName, JsonSerializer.SerializeToUtf8Bytes(sums));

        void Add(string name, byte[] bytes)
        {
            // Sound is packed already.
            var entry = archive.CreateEntry(name, name.EndsWith(".ogg", StringComparison.Ordinal) ? CompressionLevel.NoCompression : CompressionLevel.Optimal);
            entry.LastWriteTime = Stamp;
            using var stream = entry.Open();
            stream.Write(bytes);
        }
    }
}
