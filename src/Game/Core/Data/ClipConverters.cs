using System.Text.Json;
using System.Text.Json.Serialization;

namespace Bopster;

internal sealed class ClipKeyConverter : JsonConverter<ClipKey>
{
    public override ClipKey Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
    {
        var ease = Ease.InOutSine;
        return JsonElement.ParseValue(ref reader) is { ValueKind: JsonValueKind.Array } key
            && key.EnumerateArray().ToArray() is [{ ValueKind: JsonValueKind.Number } seconds, { ValueKind: JsonValueKind.Number } value, .. var rest]
            && (rest is [] || (rest is [{ ValueKind: JsonValueKind.String } name] && Enum.TryParse(name.GetString(), ignoreCase: true, out ease)))
                ? new ClipKey(seconds.GetSingle(), value.GetSingle(), ease)
                : throw new JsonException("A key is [seconds, value] or [seconds, value, \"outBack\"].");
    }

    public override void Write(Utf8JsonWriter writer, ClipKey value, JsonSerializerOptions options) => throw new NotSupportedException();
}

internal sealed class ClipEventConverter : JsonConverter<ClipEvent>
{
    public override ClipEvent Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
        JsonElement.ParseValue(ref reader) is { ValueKind: JsonValueKind.Array } e
        && e.EnumerateArray().ToArray() is [{ ValueKind: JsonValueKind.Number } seconds, { ValueKind: JsonValueKind.String } hook, .. { Length: < 2 } rest]
            ? new ClipEvent(seconds.GetSingle(), hook.GetString()!, rest is [var value] ? ToArgument(value) : null)
            : throw new JsonException("An event is [seconds, \"hook\"] or [seconds, \"hook\", value].");

    public override void Write(Utf8JsonWriter writer, ClipEvent value, JsonSerializerOptions options) => throw new NotSupportedException();

    // 3 is a whole number and 3.0 is not: some hooks do different things with them.
    private static object? ToArgument(JsonElement value) => value.ValueKind switch
    {
        JsonValueKind.Number when value.GetRawText().AsSpan().IndexOfAny('.', 'e', 'E') < 0 => value.GetInt32(),
        JsonValueKind.Number => value.GetSingle(),
        JsonValueKind.String => value.GetString(),
        _ => null,
    };
}
