using System.Text.Json;
using System.Text.Json.Serialization;

namespace Bopster;

/// <summary>
/// Reads the game's data files into their records. A member that is missing, misspelt or of
/// the wrong kind is an error line that names the file and the member; the file then counts as missing.
/// </summary>
internal static class DataFile
{
    private static readonly JsonSerializerOptions Options = new(JsonSerializerDefaults.Web)
    {
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        NumberHandling = JsonNumberHandling.Strict,
        ReadCommentHandling = JsonCommentHandling.Skip,
        PropertyNameCaseInsensitive = false,
        Converters =
        {
            new JsonStringEnumConverter(JsonNamingPolicy.CamelCase, allowIntegerValues: false),
            new ColorConverter(), new ClipKeyConverter(), new ClipEventConverter(),
            new ComparisonConverter<int>(), new ComparisonConverter<float>(),
        },
    };

    /// <summary>The record in a file of the folder; null when there is no such file or it can't be read.</summary>
    public static T? Read<T>(DataFolder folder, string name)
        where T : class
    {
        if (folder.ReadBytes(name) is not { } bytes)
        {
            return null;
        }

        try
        {
            return Parse<T>(bytes);
        }
        catch (JsonException e)
        {
            Log.Error($"{name}, {WhereIn(e)}: {e.Message}");
            return null;
        }
    }

    public static T Parse<T>(ReadOnlySpan<byte> bytes)
        where T : class => JsonSerializer.Deserialize<T>(bytes, Options) ?? throw new JsonException("The file is empty.");

    /// <summary>A record as <see cref="Parse"/> reads it.</summary>
    public static byte[] ToBytes<T>(T record)
        where T : class => JsonSerializer.SerializeToUtf8Bytes(record, Options);

    /// <summary>The member and line of a mistake.</summary>
    public static string WhereIn(JsonException e) => $"{e.Path ?? "$"}, line {(e.LineNumber ?? 0) + 1}";

    private sealed class ColorConverter : JsonConverter<Color>
    {
        public override Color Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
            reader.TokenType == JsonTokenType.String && Color.TryHex(reader.GetString(), out var color)
                ? color
                : throw new JsonException("A colour is a text such as \"#FFB627\".");

        public override void Write(Utf8JsonWriter writer, Color value, JsonSerializerOptions options) => throw new NotSupportedException();
    }
}
