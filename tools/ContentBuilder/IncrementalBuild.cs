using System.Collections.Concurrent;
using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace ContentBuilder;

/// <summary>
/// Runs the items whose inputs or builder changed since the last run, or whose outputs are missing, several at a time,
/// and removes output files that no item makes any more.
/// </summary>
internal static class IncrementalBuild
{
    private const string StateFile = ".state.json";
    private const string TurnFile = ".turn";

    /// <summary>What a machine must have for each item that is made at the same time: a song fills hundreds of megabytes.</summary>
    private const long MemoryForOne = 1L << 30;

    public static (int Built, int Kept) Run(IReadOnlyList<BuildItem> items, string output)
    {
        Directory.CreateDirectory(output);
        using FileStream turn = WaitForTurn(output);
        string statePath = Path.Combine(output, StateFile);
        var before = ReadState(statePath);
        var keys = items.AsParallel().ToDictionary(item => item.Name, KeyOf);
        List<BuildItem> stale = [.. items.Where(item => !before.TryGetValue(item.Name, out string? old) || old != keys[item.Name]
            || !item.Outputs.All(o => FilesOf(output, o).Any()))];
        var done = new ConcurrentDictionary<string, string>(keys.ExceptBy(stale.Select(item => item.Name), key => key.Key));
        int built = 0;
        var problems = new ConcurrentQueue<Exception>();

        // Written beforehand as well: a build that is cut short must not leave its files under the keys of the old ones.
        if (stale.Count > 0)
        {
            WriteState(statePath, done);
        }

        long most = Math.Clamp(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes / MemoryForOne, 1, Environment.ProcessorCount);

        // One by one, because a song takes a thousand times longer than a picture.
        Parallel.ForEach(Partitioner.Create(stale, EnumerablePartitionerOptions.NoBuffering), new() { MaxDegreeOfParallelism = (int)most }, item =>
        {
            try
            {
                foreach (string o in item.Outputs)
                {
                    Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(output, o))!);
                    FilesOf(output, o).ToList().ForEach(File.Delete);
                }

                item.Build(output);
                if (KeyOf(item) != keys[item.Name])
                {
                    throw new ContentException(item.Name, "", "a source was changed while this was built from it; build again");
                }

                Interlocked.Increment(ref built);
                done[item.Name] = keys[item.Name];
            }
            catch (Exception e)
            {
                problems.Enqueue(e);
            }
        });

        WriteState(statePath, done);
        if (!problems.IsEmpty)
        {
            throw new AggregateException(problems);
        }

        RemoveStrangers(items, output);
        return (built, items.Count - built);
    }

    /// <summary>
    /// Stands for all that the result depends on. The room that does the work is part of it: when its code changes, all that it makes
    /// is built anew.
    /// </summary>
    public static string KeyOf(BuildItem item)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        string room = $"room {item.Build.Method.DeclaringType!.Namespace!.Split('.').ElementAtOrDefault(1)}";
        foreach (var source in typeof(BuildItem).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().Where(a => a.Key.Split('/', '\\')[0] == room))
        {
            hash.AppendData(Encoding.UTF8.GetBytes(source.Value!));
        }

        foreach (string input in item.Inputs.Order(StringComparer.Ordinal))
        {
            hash.AppendData(Encoding.UTF8.GetBytes(Path.GetFileName(input)));
            hash.AppendData(SHA256.HashData(File.ReadAllBytes(input)));
        }

        foreach (string text in item.Outputs.Append(item.Planned))
        {
            hash.AppendData(Encoding.UTF8.GetBytes(text));
        }

        return Convert.ToHexString(hash.GetHashAndReset());
    }

    // Two builds at the same time, an editor's and a terminal's, take turns.
    private static FileStream WaitForTurn(string output)
    {
        string file = Path.Combine(output, TurnFile);
        while (true)
        {
            try
            {
                return new FileStream(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (File.Exists(file))
            {
                Thread.Sleep(100);
            }
        }
    }

    private static Dictionary<string, string> ReadState(string path)
    {
        try
        {
            return File.Exists(path)
                ? JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllText(path)) ?? []
                : [];
        }
        catch (JsonException)
        {
            return [];
        }
    }

    private static void WriteState(string path, IEnumerable<KeyValuePair<string, string>> keys) =>
        File.WriteAllText(path, JsonSerializer.Serialize(keys.OrderBy(p => p.Key, StringComparer.Ordinal).ToDictionary()));

    private static IEnumerable<string> FilesOf(string output, string pattern)
    {
        string path = Path.GetFullPath(Path.Combine(output, pattern));
        string folder = Path.GetDirectoryName(path)!;
        return !pattern.Contains('*', StringComparison.Ordinal)
            ? File.Exists(path) ? [path] : []
            : Directory.Exists(folder) ? Directory.EnumerateFiles(folder, Path.GetFileName(path)) : [];
    }

    private static void RemoveStrangers(IReadOnlyList<BuildItem> items, string output)
    {
        var known = items.SelectMany(i => i.Outputs).SelectMany(o => FilesOf(output, o)).ToHashSet(StringComparer.Ordinal);
        foreach (string file in Directory.EnumerateFiles(output, "*", SearchOption.AllDirectories))
        {
            if (!known.Contains(file) && Path.GetFileName(file) is not (StateFile or TurnFile))
            {
                File.Delete(file);
            }
        }
    }
}
