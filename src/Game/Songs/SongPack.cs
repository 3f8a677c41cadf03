using System.IO.Compression;
using System.Security.Cryptography;
using System.Text.Json;

namespace Bopster;

/// <summary>
/// The stages and sounds of a week that are not in the package. They come as one file, which is unpacked into the player's
/// data folder: all of it, checked, or nothing.
/// </summary>
internal sealed class SongPack
{
    /// <summary>Lists the files of a pack with their SHA-256 sums.</summary>
    private const string ListName = "pack.json";

    /// <summary>Unpacked bytes of one file and of all. The largest song has 2 MB, a whole week less than 20.</summary>
    private const long MostOfFile = 32 << 20, MostOfAll = 256 << 20;

    private SongPack(DataFolder files) => Files = files;

    public DataFolder Files { get; }

    /// <summary>Unpacks a pack in place of what an earlier one has left. Any thread may call it.</summary>
    /// <param name="source">The folder in which the packs are delivered.</param>
    /// <param name="target">The player's data folder.</param>
    /// <param name="weekId">The week, which names the pack.</param>
    /// <param name="progress">Hears the share that is done, from 0 to 1.</param>
    /// <exception cref="InvalidDataException">The pack is missing or damaged; nothing has changed.</exception>
    public static SongPack Unpack(DataFolder source, DataFolder target, string weekId, Action<float> progress)
    {
        if (source.PathOf($"packs/{weekId}.zip") is not { } file || !File.Exists(file)
            || target.PathOf("packs/" + weekId) is not { } finished)
        {
            throw new InvalidDataException("there is no such pack");
        }

        string unfinished = finished + ".part";
        DeleteFolder(unfinished);
        try
        {
            using var archive = ZipFile.OpenRead(file);
            Unpack(archive, new DataFolder(unfinished), progress);
            DeleteFolder(finished);
            Directory.Move(unfinished, finished);
        }
        finally
        {
            DeleteFolder(unfinished);
        }

        return new SongPack(new DataFolder(finished));
    }

    private static void Unpack(ZipArchive archive, DataFolder folder, Action<float> progress)
    {
        var sums = ReadList(archive);
        long total = Math.Max(1, archive.Entries.Where(e => sums.ContainsKey(e.FullName)).Sum(e => e.Length));
        long done = 0;
        if (total > MostOfAll)
        {
            throw new InvalidDataException("it is too large");
        }

        foreach (var (name, sum) in sums)
        {
            if (archive.GetEntry(name) is not { } entry)
            {
                throw new InvalidDataException($"\"{name}\" is missing");
            }

            byte[] bytes = Read(entry);
            if (!Convert.ToHexString(SHA256.HashData(bytes)).Equals(sum, StringComparison.OrdinalIgnoreCase))
            {
                throw new InvalidDataException($"\"{name}\" is damaged");
            }

            if (folder.PathOf(name) is null)
            {
                throw new InvalidDataException($"\"{name}\" leads out of it");
            }

            folder.WriteBytes(name, bytes);
            done += bytes.Length;
            progress((float)done / total);
        }
    }

    private static Dictionary<string, string> ReadList(ZipArchive archive)
    {
        try
        {
            var list = archive.GetEntry(ListName) ?? throw new InvalidDataException("it has no list of its files");
            return JsonSerializer.Deserialize<Dictionary<string, string>>(Read(list)) ?? [];
        }
        catch (JsonException e)
        {
            throw new InvalidDataException("its list of files can't be read", e);
        }
    }

    // What an entry unpacks to never exceeds the length that it states.
    private static byte[] Read(ZipArchiveEntry entry)
    {
        if (entry.Length > MostOfFile)
        {
            throw new InvalidDataException($"\"{entry.FullName}\" is too large");
        }

        byte[] content = new byte[entry.Length];
        using var packed = entry.Open();
        packed.ReadExactly(content);
        return content;
    }

    private static void DeleteFolder(string path)
    {
        if (Directory.Exists(path))
        {
            Directory.Delete(path, recursive: true);
        }
    }
}
