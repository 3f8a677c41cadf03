using System.Text;

namespace Bopster;

/// <summary>
/// Keeps whole lists of texts or numbers in files of the player's data folder, one file an entry. Whatever is wrong with
/// a file, loading gives none; a failure to save reaches the caller and leaves the last good record alone.
/// </summary>
public sealed partial class BinaryFileStore
{
    private const string DefaultEntry = "gamedata";

    private static readonly byte[] TextsTag = "BTXT"u8.ToArray();
    private static readonly byte[] NumbersTag = "BNUM"u8.ToArray();

    private BinaryFileStore()
    {
    }

    public static BinaryFileStore Instance { get; } = new();

    private static DataFolder Folder => World.Current.Sources.Data;

    public void Save<T>(T value, string? name = null)
        where T : class
    {
        using MemoryStream record = new();
        using (BinaryWriter writer = new(record, Encoding.UTF8))
        {
            Write(writer, value);
        }

        string file = FileOf(name);
        string path = Folder.PathOf(file) ?? throw new IOException($"\"{name}\" is no entry of the data folder.");

        if (File.Exists(path))
        {
            // While another program holds the file open this throws, before anything is written.
            File.Open(path, FileMode.Open, FileAccess.ReadWrite, FileShare.None).Dispose();
        }

        Folder.WriteBytes(file, record.ToArray());
    }

    private static string FileOf(string? name) => $"{name ?? DefaultEntry}.dat";

    private static void Write(BinaryWriter writer, object value)
    {
        switch (value)
        {
            case List<string> texts:
                writer.Write(TextsTag);
                writer.Write(texts.Count);
                texts.ForEach(writer.Write);
                break;
            case List<float> numbers:
                writer.Write(NumbersTag);
                writer.Write(numbers.Count);
                numbers.ForEach(writer.Write);
                break;
            default:
                throw new NotSupportedException($"A {value.GetType().Name} can't be kept in a file.");
        }
    }
}
