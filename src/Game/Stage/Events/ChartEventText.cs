using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Bopster;

/// <summary>
/// Reads chart events from their two text forms. The texts come from many hands, so a member that is missing or of
/// another kind reads as nothing; only a broken structure stops the reading, and keeps what was read before.
/// </summary>
internal static class ChartEventText
{
    private const int NoNote = -1;

    /// <summary>Sections of notes, each entry: milliseconds, note id, name, two values.</summary>
    public static void ReadSections(string text, bool joinsTags, List<ChartEventRecord> into)
    {
        using var document = JsonDocument.Parse(text);
        foreach (var section in Items(Member(Member(document.RootElement, "song"), "notes")))
        {
            bool mustHit = ToBool(Member(section, "mustHitSection"));
            foreach (var entry in Items(Member(section, "sectionNotes")))
            {
                var (name, value1, value2) = (ToText(At(entry, 2)), ToText(At(entry, 3)), ToText(At(entry, 4)));
                string tag = joinsTags ? $"{name}-{value1}-{value2}" : PlainTag(At(entry, 2));
                into.Add(new((int)ToNumber(At(entry, 1)), tag, name, value1, value2, ToSeconds(At(entry, 0)), mustHit));
            }
        }
    }

    /// <summary>Groups of events, each: milliseconds, then the events with their name and two values.</summary>
    public static void ReadGroups(string text, List<ChartEventRecord> into)
    {
        using var document = JsonDocument.Parse(text);
        foreach (var group in Items(Member(Member(document.RootElement, "song"), "events")))
        {
            float time = ToSeconds(At(group, 0));
            foreach (var entry in Items(At(group, 1)))
            {
                var (name, value1, value2) = (ToText(At(entry, 0)), ToText(At(entry, 1)), ToText(At(entry, 2)));
                into.Add(new(NoNote, $"{name}-{value1}-{value2}", name, value1, value2, time, mustHit: true));
            }
        }
    }

    private static JsonElement? Member(JsonElement? element, string name) =>
        element is { } e && e.TryGetProperty(name, out var member) ? member : null;

    private static IEnumerable<JsonElement> Items(JsonElement? element) =>
        element is null or { ValueKind: JsonValueKind.Null } ? [] : element.Value.EnumerateArray();

    private static JsonElement? At(JsonElement element, int position) =>
        position < element.GetArrayLength() ? element[position] : null;

    private static float ToSeconds(JsonElement? element) => (float)(ToNumber(element) / 1000);

    private static double ToNumber(JsonElement? element) => element switch
    {
        { ValueKind: JsonValueKind.Number } e => e.GetDouble(),
        { ValueKind: JsonValueKind.String } e when double.TryParse(e.GetString(), CultureInfo.InvariantCulture, out double number) => number,
        _ => 0,
    };

    private static bool ToBool(JsonElement? element) => element switch
    {
        null or { ValueKind: JsonValueKind.Null or JsonValueKind.False } => false,
        { ValueKind: JsonValueKind.String } e => bool.TryParse(e.GetString(), out bool value) ? value : e.GetString() != "",
        _ => true,
    };

    private static string? ToText(JsonElement? element) => element switch
    {
        null or { ValueKind: JsonValueKind.Null } => null,
        { ValueKind: JsonValueKind.String } e => e.GetString(),
        { ValueKind: JsonValueKind.Number } e => e.GetDouble().ToString(CultureInfo.InvariantCulture),
        { ValueKind: JsonValueKind.True } => "True",
        { ValueKind: JsonValueKind.False } => "False",
        { } e => e.GetRawText(),
    };

    // The element as it stands in the text, without its quotes; what had to be escaped stays escaped.
    private static string PlainTag(JsonElement? element) => element switch
    {
        null => "null",
        { ValueKind: JsonValueKind.String } e => Escaped(e.GetString()!),
        { ValueKind: JsonValueKind.Number } e => ToText(e)!,
        { } e => e.GetRawText().Replace("\"", "", StringComparison.Ordinal),
    };

    private static string Escaped(string text)
    {
        StringBuilder escaped = new();
        foreach (char c in text)
        {
            _ = c switch
            {
                '"' => escaped.Append('\\'),
                '\\' => escaped.Append(@"\\"),
                '\n' => escaped.Append(@"\n"),
                '\r' => escaped.Append(@"\r"),
                '\t' => escaped.Append(@"\t"),
                < ' ' => escaped.Append(CultureInfo.InvariantCulture, $"\\u{(int)c:x4}"),
                _ => escaped.Append(c),
            };
        }

        return escaped.ToString();
    }
}
