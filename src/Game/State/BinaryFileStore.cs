using System.Text;

namespace Bopster;

/// <summary>
/// Keeps whole lists of texts or numbers in files of the player's data folder, one file an entry. Whatever is wrong with
/// a file, loading gives none; a failure to save reaches the caller and leaves the last good record alone.
/// </summary>
public sealed class BinaryFileStore
{
    private const string DefaultEntry = "gamedata";

    private static readonly byte[] TextsTag = "BTXT"u8.ToArray();
    private static readonly byte[] NumbersTag = "BNUM"u8.ToArray();

    private BinaryFileStore()
    {
    }

    public static BinaryFileStore Instance { get; } = new();

    private static DataFolder Folder => World.Current.Sources.Data;

    /// <summary>The stored list, when there is one and it is a T: a list of texts or of floats.</summary>
    public T? Load<T>(string? name = null)
        where T : class
    {
        string file = FileOf(name);
        try
        {
            return Folder.ReadBytes(file) is { } bytes ? Read(bytes) as T : null;
        }
        catch (Exception e)
        {
            Log.Warning($"The record \"{file}\" is left out: {e.Message}");
            return null;
        }
    }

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
            // Who holds the file open elsewhere must not lose it unseen: then this fails before anything is written.
            File.Open(path, FileMode.Open, FileAccess.ReadWrite, FileShare.None).Dispose();
        }

        Folder.WriteBytes(file, record.ToArray());
    }

    private static string FileOf(string? name) => $"{name ?? DefaultEntry}.dat";

    private static object Read(byte[] bytes)
    {
        using BinaryReader reader = new(new MemoryStream(bytes), Encoding.UTF8);
        byte[] tag = reader.ReadBytes(TextsTag.Length);
        int count = reader.ReadInt32();
        if (count < 0 || count > bytes.Length)
        {
            throw new InvalidDataException("The record is damaged.");
        }

        if (tag.SequenceEqual(TextsTag))
        {
            return ReadMany(reader.ReadString);
        }

        return tag.SequenceEqual(NumbersTag) ? ReadMany(reader.ReadSingle) : throw new InvalidDataException("The record is of no known kind.");

        List<T> ReadMany<T>(Func<T> readOne)
        {
            List<T> items = new(count);
            for (int i = 0; i < count; i++)
            {
                items.Add(readOne());
            }

            return items;
        }
    }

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
