using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Bopster;

/// <summary>How data files test a number: "&lt; 10", "&gt; 97.5", "= 0".</summary>
internal sealed record Comparison<T>(CompareMode Mode, T Number)
    where T : struct, INumber<T>;

internal sealed class ComparisonConverter<T> : JsonConverter<Comparison<T>>
    where T : struct, INumber<T>
{
    public override Comparison<T> Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
    {
        string text = reader.TokenType == JsonTokenType.String ? reader.GetString()! : "";
        CompareMode? mode = text.Length < 3 || text[1] != ' ' ? null : text[0] switch
        {
            '<' => CompareMode.LESS_THAN,
            '>' => CompareMode.MORE_THAN,
            '=' => CompareMode.EQUALS,
            _ => null,
        };
        return mode is { } known && T.TryParse(text.AsSpan(2), NumberStyles.AllowLeadingSign | NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out T number)
            ? new(known, number)
            : throw new JsonException("A comparison is \"<\", \">\" or \"=\", one blank and a number, which is whole for everything that is counted.");
    }

    public override void Write(Utf8JsonWriter writer, Comparison<T> value, JsonSerializerOptions options) => throw new NotSupportedException();
}
