namespace Engine;

/// <summary>
/// A folder whose files are reached by relative names with "/". Names that lead out of it are refused.
/// Writing is all or nothing: a reader never sees half a file.
/// </summary>
public sealed class DataFolder(string root)
{
    public string Root { get; } = Path.TrimEndingDirectorySeparator(Path.GetFullPath(root));

    /// <summary>The full path of a file, or null with a log line when the name leads out of the folder.</summary>
    public string? PathOf(string name)
    {
        string relative = name.Replace('\\', '/').TrimStart('/');
        if (!relative.Contains('\0'))
        {
            string full = Path.GetFullPath(Path.Combine(Root, relative));
            if (full.StartsWith(Root + Path.DirectorySeparatorChar, StringComparison.Ordinal))
            {
                return full;
            }
        }

        Log.Warning($"The name \"{name}\" leads out of the data folder and is refused.");
        return null;
    }

    public bool Exists(string name) => PathOf(name) is { } path && File.Exists(path);

    /// <summary>The whole file, or null when it is missing or can't be read.</summary>
    public byte[]? ReadBytes(string name)
    {
        try
        {
            return PathOf(name) is { } path && File.Exists(path) ? File.ReadAllBytes(path) : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"\"{name}\" can't be read: {e.Message}");
            return null;
        }
    }

    public string? ReadText(string name) => ReadBytes(name) is { } bytes ? new StreamReader(new MemoryStream(bytes)).ReadToEnd() : null;

    public void WriteBytes(string name, ReadOnlySpan<byte> bytes)
    {
        if (PathOf(name) is not { } path)
        {
            return;
        }

        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        string temporary = path + ".part";
        try
        {
            File.WriteAllBytes(temporary, bytes);
            File.Move(temporary, path, overwrite: true);
        }
        catch
        {
            // Half a file must not fill what little room a disk may have left.
            File.Delete(temporary);
            throw;
        }
    }

    public void WriteText(string name, string text) => WriteBytes(name, System.Text.Encoding.UTF8.GetBytes(text));

    public void Delete(string name)
    {
        if (PathOf(name) is { } path && File.Exists(path))
        {
            File.Delete(path);
        }
    }

    public IEnumerable<string> Files(string folder, string pattern) =>
        PathOf(folder) is { } path && Directory.Exists(path)
            ? Directory.EnumerateFiles(path, pattern).Order(StringComparer.Ordinal).Select(f => Path.GetRelativePath(Root, f).Replace('\\', '/'))
            : [];
}
