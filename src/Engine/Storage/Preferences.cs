namespace Engine;

/// <summary>Why what the player has earned is not on the disk yet.</summary>
public enum SaveTrouble
{
    None,
    DiskIsFull,

    /// <summary>The file or its folder can't be written, or somebody else has locked it.</summary>
    FileIsRefused,
}

/// <summary>
/// Small values by key that survive a restart. A write is visible to the next read and safe when the call returns.
/// A value of another kind reads as absent.
/// </summary>
public interface IPreferences
{
    /// <summary>What has kept values from the disk for longer than a moment. They are tried again until it is over.</summary>
    SaveTrouble Trouble => SaveTrouble.None;

    /// <summary>What was kept before this start was damaged, like its copy, and is gone.</summary>
    bool IsNewBeginning => false;

    int GetInt(string key, int otherwise = 0);

    float GetFloat(string key, float otherwise = 0);

    string? GetText(string key, string? otherwise = "");

    void SetInt(string key, int value);

    void SetFloat(string key, float value);

    void SetText(string key, string value);

    bool Has(string key);

    void Delete(string key);

    /// <summary>Makes sure that everything written is on the disk.</summary>
    void Save();
}

/// <summary>The preferences of the running game.</summary>
public static class Prefs
{
    private static IPreferences Store => World.Current.Sources.Preferences;

    public static SaveTrouble Trouble => Store.Trouble;

    public static bool IsNewBeginning => Store.IsNewBeginning;

    public static int GetInt(string key, int otherwise = 0) => Store.GetInt(key, otherwise);

    public static float GetFloat(string key, float otherwise = 0) => Store.GetFloat(key, otherwise);

    public static string? GetText(string key, string? otherwise = "") => Store.GetText(key, otherwise);

    public static void SetInt(string key, int value) => Store.SetInt(key, value);

    public static void SetFloat(string key, float value) => Store.SetFloat(key, value);

    public static void SetText(string key, string value) => Store.SetText(key, value);

    public static bool Has(string key) => Store.Has(key);

    public static void Delete(string key) => Store.Delete(key);

    public static void Save() => Store.Save();
}

/// <summary>Preferences that are gone with the process: for tests and tools.</summary>
public sealed class MemoryPreferences : IPreferences
{
    private readonly Dictionary<string, object> values = [];

    public IReadOnlyDictionary<string, object> Values => values;

    public SaveTrouble Trouble { get; set; }

    public bool IsNewBeginning { get; set; }

    public int GetInt(string key, int otherwise = 0) => values.GetValueOrDefault(key) is int v ? v : otherwise;

    public float GetFloat(string key, float otherwise = 0) => values.GetValueOrDefault(key) is float v ? v : otherwise;

    public string? GetText(string key, string? otherwise = "") => values.GetValueOrDefault(key) is string v ? v : otherwise;

    public void SetInt(string key, int value) => values[key] = value;

    public void SetFloat(string key, float value) => values[key] = value;

    public void SetText(string key, string value) => values[key] = value;

    public bool Has(string key) => values.ContainsKey(key);

    public void Delete(string key) => values.Remove(key);

    public void Save()
    {
    }
}
