using System.Text.Json;

namespace Engine;

/// <summary>Tuning values that come from outside the program, all as texts.</summary>
public interface IRemoteValues
{
    /// <summary>True from the first frame for a local file.</summary>
    bool IsReady { get; }

    /// <summary>The value, or null when there is none.</summary>
    string? Get(string key);
}

public sealed class NoRemoteValues : IRemoteValues
{
    public bool IsReady => true;

    public string? Get(string key) => null;
}

/// <summary>Values from a table, such as one read from a file.</summary>
public sealed class RemoteTable(IReadOnlyDictionary<string, string> values) : IRemoteValues
{
    public bool IsReady { get; set; } = true;

    /// <summary>
    /// The members of the file of this name in each of these folders, later ones before earlier ones. A folder without the
    /// file adds none, and a broken file is an error line.
    /// </summary>
    public static RemoteTable Read(LogBook log, string name, params ReadOnlySpan<DataFolder> folders)
    {
        Dictionary<string, string> read = [];
        foreach (var folder in folders)
        {
            try
            {
                using var file = JsonDocument.Parse(folder.ReadBytes(name) ?? "{}"u8.ToArray());
                foreach (var member in file.RootElement.EnumerateObject())
                {
                    read[member.Name] = member.Value.ValueKind == JsonValueKind.String ? member.Value.GetString()! : member.Value.GetRawText();
                }
            }
            catch (Exception e) when (e is JsonException or InvalidOperationException)
            {
                log.Write(LogLevel.Error, $"{name} in {folder.Root} can't be read: {e.Message}");
            }
        }

        return new RemoteTable(read);
    }

    public string? Get(string key) => values.GetValueOrDefault(key);
}
