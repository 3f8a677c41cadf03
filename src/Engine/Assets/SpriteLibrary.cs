using System.IO.Compression;
using System.Numerics;
using System.Text.Json;

namespace Engine;

/// <summary>
/// Finds sprites by name in the packed pages of the content. A group is read when its first sprite is asked for, a page
/// when one of its sprites is drawn or soon may be. Of the two densities it takes the one that suits the window.
/// </summary>
public sealed class SpriteLibrary
{
    private const int HeaderLength = 12;

    /// <summary>
    /// Height of the picture up to which the half density, made for 1280 pixels, looks sharp. It takes a quarter of the memory.
    /// In wide pictures too the height alone decides how large things are.
    /// </summary>
    private const int HighestForHalf = 1500;

    private readonly DataFolder package;
    private readonly Dictionary<string, Dictionary<string, Sprite>?> groups = [];
    private readonly Lock gate = new();

    internal SpriteLibrary(DataFolder package, IWindow window)
    {
        this.package = package;
        Density = window.LargestHeight > HighestForHalf ? "full" : "half";
    }

    /// <summary>"full" or "half".</summary>
    public string Density { get; }

    public Sprite? Find(string name)
    {
        int slash = name.LastIndexOf('/');
        return slash < 0 ? null : ReadGroup(name[..slash])?.GetValueOrDefault(name[(slash + 1)..]);
    }

    /// <summary>The sprites of a group by their short names; null when there is no such group.</summary>
    public IReadOnlyDictionary<string, Sprite>? Group(string group) => ReadGroup(group);

    private Dictionary<string, Sprite>? ReadGroup(string group)
    {
        lock (gate)
        {
            if (groups.TryGetValue(group, out var known))
            {
                return known;
            }

            string folder = $"art/{Density}/";
            byte[]? json = package.ReadBytes($"{folder}{group}.json");
            return groups[group] = json is null ? null : Read(group, folder, json);
        }
    }

    private Dictionary<string, Sprite> Read(string group, string folder, byte[] json)
    {
        using var document = JsonDocument.Parse(json);
        string beside = group.Contains('/') ? group[..(group.LastIndexOf('/') + 1)] : "";
        var pages = document.RootElement.GetProperty("pages").EnumerateArray()
            .Select(p => $"{folder}{beside}{p.GetString()}")
            .Select(file => new Lazy<Texture>(() => OpenPage(file)))
            .ToArray();
        Dictionary<string, Sprite> sprites = [];
        foreach (var entry in document.RootElement.GetProperty("sprites").EnumerateObject())
        {
            var v = entry.Value;
            float[] rect = Numbers(v, "rect", 4);
            float[] size = Numbers(v, "size", 2);
            float[] trim = Numbers(v, "trim", 2);
            float[] pivot = Numbers(v, "pivot", 2);
            float[] border = v.TryGetProperty("border", out _) ? Numbers(v, "border", 4) : [0, 0, 0, 0];
            float scale = v.GetProperty("scale").GetSingle();
            sprites[entry.Name] = new Sprite
            {
                Name = $"{group}/{entry.Name}",
                Page = pages[v.GetProperty("page").GetInt32()],
                Source = new(rect[0], rect[1], rect[2], rect[3]),
                Size = new(size[0], size[1]),
                Trim = new(trim[0], trim[1]),
                TrimmedSize = new Vector2(rect[2], rect[3]) / scale,
                Pivot = new(pivot[0], pivot[1]),
                Border = new(border[0], border[1], border[2], border[3]),
            };
        }

        return sprites;
    }

    private static float[] Numbers(JsonElement element, string name, int count)
    {
        float[] numbers = [.. element.GetProperty(name).EnumerateArray().Select(n => n.GetSingle())];
        return numbers.Length == count ? numbers : throw new FormatException($"\"{name}\" needs {count} numbers.");
    }

    // The size is all that is needed until the page is drawn.
    private Texture OpenPage(string file)
    {
        using var page = Open(file);
        var (width, height) = ReadHeader(page, file);
        return new Texture(file, width, height, () =>
        {
            var pixels = Open(file);
            pixels.Position = HeaderLength;
            return new ZLibStream(pixels, CompressionMode.Decompress);
        });
    }

    private FileStream Open(string file) => package.PathOf(file) is { } path && File.Exists(path)
        ? File.OpenRead(path)
        : throw new FileNotFoundException($"The page \"{file}\" is missing.");

    private static (int Width, int Height) ReadHeader(FileStream page, string file)
    {
        Span<byte> header = stackalloc byte[HeaderLength];
        if (page.ReadAtLeast(header, HeaderLength, throwOnEndOfStream: false) < HeaderLength || !header[..4].SequenceEqual("BTEX"u8))
        {
            throw new FormatException($"\"{file}\" is no page of sprites.");
        }

        return (BitConverter.ToInt32(header[4..]), BitConverter.ToInt32(header[8..]));
    }
}
