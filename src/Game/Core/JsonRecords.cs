using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Bopster;

/// <summary>Marks a plain record that travels or is kept as JSON text.</summary>
public interface IJsonRecord;

/// <summary>
/// Writes and reads plain records by their fields, public or not, under the fields' own names and in their order.
/// Members that a text lacks, or has as null, keep what the constructor set; members that the record lacks are ignored.
/// </summary>
public static class JsonRecords
{
    private static readonly JsonSerializerOptions Options = new()
    {
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { UseFields } },
    };

    // Letters outside ASCII are written as escapes, so the text survives any encoding on its way.
    public static string Write(object record) => JsonSerializer.Serialize(record, record.GetType(), Options);

    /// <summary>The record, or none when the text is not valid JSON of this form; the log says why.</summary>
    public static T? Read<T>(string text)
        where T : class
    {
        try
        {
            return JsonSerializer.Deserialize<T>(text, Options);
        }
        catch (JsonException e)
        {
            // Its own message repeats the text, which may be private.
            Log.Warning($"A stored or received {typeof(T).Name} can't be read from line {e.LineNumber + 1}, byte {e.BytePositionInLine + 1} on.");
            return null;
        }
    }

    private static void UseFields(JsonTypeInfo info)
    {
        if (info.Kind != JsonTypeInfoKind.Object)
        {
            return;
        }

        info.Properties.Clear();
        foreach (var field in FieldsOf(info.Type))
        {
            var property = info.CreateJsonPropertyInfo(field.FieldType, field.Name);
            property.Get = field.GetValue;
            property.Set = (record, value) =>
            {
                if (value is not null)
                {
                    field.SetValue(record, value);
                }
            };
            info.Properties.Add(property);
        }
    }

    private static IEnumerable<FieldInfo> FieldsOf(Type type)
    {
        var inherited = type.BaseType is { } parent && parent != typeof(object) ? FieldsOf(parent) : [];
        return inherited.Concat(type.GetFields(
            BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly));
    }
}
