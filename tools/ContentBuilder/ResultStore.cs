namespace ContentBuilder;

/// <summary>
/// Keeps what was built on this machine by its key, so that a second checkout takes it over instead of rendering the same
/// songs again. Two builders that need the same result take turns: the second finds it done.
/// </summary>
internal static class ResultStore
{
    private static readonly TimeSpan KeptFor = TimeSpan.FromDays(14);

    private static readonly string Root = Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "bopster-content");

    /// <summary>Puts the results of an item into the output folder, building them only when the store has none.</summary>
    public static bool Provide(BuildItem item, string key, string output, Func<string, IEnumerable<string>> filesOf)
    {
        string folder = Path.Combine(Root, key);
        Directory.CreateDirectory(Root);
        using var turn = WaitForTurn(folder + ".turn");
        if (Directory.Exists(folder))
        {
            foreach (string file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
            {
                string goal = Path.Combine(output, Path.GetRelativePath(folder, file));
                Directory.CreateDirectory(Path.GetDirectoryName(goal)!);
                File.Copy(file, goal, overwrite: true);
            }

            Directory.SetLastWriteTimeUtc(folder, DateTime.UtcNow);
            return false;
        }

        item.Build(output);
        if (IncrementalBuild.KeyOf(item) != key)
        {
            throw new ContentException(item.Name, "", "a source was changed while this was built from it; build again");
        }

        string part = folder + ".part";
        if (Directory.Exists(part))
        {
            Directory.Delete(part, recursive: true);
        }

        foreach (string file in item.Outputs.SelectMany(filesOf))
        {
            string kept = Path.Combine(part, Path.GetRelativePath(output, file));
            Directory.CreateDirectory(Path.GetDirectoryName(kept)!);
            File.Copy(file, kept);
        }

        Directory.Move(part, folder);
        return true;
    }

    /// <summary>Throws away what nobody has asked for in a long time.</summary>
    public static void Clean()
    {
        if (!Directory.Exists(Root))
        {
            return;
        }

        foreach (string old in Directory.EnumerateDirectories(Root).Where(d => Directory.GetLastWriteTimeUtc(d) < DateTime.UtcNow - KeptFor))
        {
            Directory.Delete(old, recursive: true);
        }
    }

    private static FileStream WaitForTurn(string file)
    {
        while (true)
        {
            try
            {
                return new FileStream(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None, 1, FileOptions.DeleteOnClose);
            }
            catch (IOException) when (Directory.Exists(Root))
            {
                Thread.Sleep(100);
            }
        }
    }
}
