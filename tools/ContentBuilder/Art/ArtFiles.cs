using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace ContentBuilder.Art;

/// <summary>What the game reads beside the textures, as content/README.md describes it.</summary>
internal static class ArtFiles
{
    private static readonly JsonSerializerOptions Options = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    public static void Write<T>(string file, T content) => File.WriteAllBytes(file, JsonSerializer.SerializeToUtf8Bytes(content, Options));
}

internal sealed record GroupIndex(IReadOnlyList<string> Pages, IReadOnlyDictionary<string, SpriteEntry> Sprites);

internal sealed record SpriteEntry(int Page, int[] Rect, double[] Size, double[] Trim, double Scale, double[] Pivot, double[]? Border);

internal sealed record FigureFile(string Name, double[] Size, double[] Pivot, IReadOnlyList<FigurePart> Parts);

internal sealed record FigurePart(string Name, int Parent, string Sprite, double X, double Y, int Order);
