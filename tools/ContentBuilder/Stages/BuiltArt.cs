using System.Text.Json;

namespace ContentBuilder.Stages;

/// <summary>The names of all sprites and of all parts that can move, as the finished art has them.</summary>
internal sealed class BuiltArt(string output)
{
    private readonly Dictionary<string, HashSet<string>> groups = [];
    private readonly Dictionary<string, HashSet<string>?> figures = [];

    /// <param name="name">With its group, such as "menus/lock".</param>
    public bool HasSprite(string name)
    {
        int slash = name.LastIndexOf('/');
        string group = slash < 0 ? "" : name[..slash];
        if (!groups.TryGetValue(group, out var sprites))
        {
            string file = Path.Combine(output, "art", "half", group + ".json");
            using var index = File.Exists(file) ? JsonDocument.Parse(File.ReadAllBytes(file)) : null;
            groups[group] = sprites = index is null ? [] : [.. index.RootElement.GetProperty("sprites").EnumerateObject().Select(s => s.Name)];
        }

        return sprites.Contains(name[(slash + 1)..]);
    }

    /// <summary>The paths of a figure's parts, from its root; null when there is no such figure.</summary>
    public IReadOnlySet<string>? PartsOf(string figure)
    {
        if (!figures.TryGetValue(figure, out var paths))
        {
            string file = Path.Combine(output, "art", "figures", figure + ".json");
            figures[figure] = paths = File.Exists(file) ? Read(file) : null;
        }

        return paths;
    }

    // Parents come before their children.
    private static HashSet<string> Read(string file)
    {
        using var figure = JsonDocument.Parse(File.ReadAllBytes(file));
        List<string> paths = [];
        foreach (var part in figure.RootElement.GetProperty("parts").EnumerateArray())
        {
            int parent = part.GetProperty("parent").GetInt32();
            paths.Add((parent < 0 ? "" : paths[parent] + "/") + part.GetProperty("name").GetString());
        }

        return [.. paths];
    }
}
