/*
 * Loads stored pictures as textures or sprites, fetches pictures and files from the web, and reads
 * stored lists back. The web methods start a routine on RoutineRunner that first yields the reply
 * and goes on only if HasArrived accepts it. Load passes a record's bytes to Read, where the
 * leading tag decides the list's type. GetFileStore creates its store on the first call and
 * returns that one afterwards.
 */
using System.Collections;
using System.Text;
using Engine.Drawing;

namespace Bopster;

// What the game's design names in this room and nothing needs.

public static partial class ImageDownloader
{
    public static bool writeText(string name, string text)
    {
        Folder.WriteText(name, text);
        return true;
    }

    /// <summary>Shows a stored picture; false leaves the control as it was.</summary>
    public static bool loadImage(RawImage image, string name)
    {
        if (LoadTexture(name) is not { } texture)
        {
            return false;
        }

        image.Texture = texture;
        return true;
    }

    public static Sprite? loadSprite(string name) => LoadTexture(name) is { } texture ? Sprite.Of(texture) : null;

    /// <summary>Stores a file unless there is one already.</summary>
    public static WebReply download(string url, string name, string type)
    {
        Log.Info("Downloading...");
        var request = Get(url);
        RoutineRunner.Run(SaveRoutine(request, name, type));
        // The caller gets the same reply that the routine waits on, so it can follow the outcome
        // itself.
        return request;
    }

    public static void LoadImgFromURL(string url, Action<Texture> onLoaded) => RoutineRunner.Run(LoadImgRoutine(url, onLoaded));

    private static IEnumerator LoadImgRoutine(string url, Action<Texture> callback)
    {
        var www = Get(url);
        yield return www;
        // If this fails the routine just ends, and the callback is not called.
        if (HasArrived(www))
        {
            yield return Unpack(() => PictureFile.Decode(www.Body, url), callback);
        }
    }

    private static IEnumerator SaveRoutine(WebReply www, string name, string type)
    {
        yield return www;
        if (!HasArrived(www))
        {
            yield break;
        }

        // Checked only after the reply has arrived: a file already there is kept, but the request
        // is made all the same.
        if (isFileExist(name))
        {
            Log.Info("File exists :: " + Folder.PathOf(name));
        }
        else
        {
            yield return Save(www.Body, name, type, null);
        }
    }
}

public sealed partial class BinaryFileStore
{
    /// <summary>The stored list, when there is one and it is a T: a list of texts or of floats.</summary>
    public T? Load<T>(string? name = null)
        where T : class
    {
        string file = FileOf(name);
        try
        {
            // A list of the other kind becomes null through the cast, without a warning; a damaged
            // record throws in Read and is logged below.
            return Folder.ReadBytes(file) is { } bytes ? Read(bytes) as T : null;
        }
        catch (Exception e)
        {
            Log.Warning($"The record \"{file}\" is left out: {e.Message}");
            return null;
        }
    }

    private static object Read(byte[] bytes)
    {
        using BinaryReader reader = new(new MemoryStream(bytes), Encoding.UTF8);
        // Only the length of TextsTag is read, so NumbersTag must be equally long to match.
        byte[] tag = reader.ReadBytes(TextsTag.Length);
        int count = reader.ReadInt32();
        // An item takes at least one byte, so a larger count can't be true; checking here keeps it
        // from sizing the list.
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
}

public sealed partial class StorageRegistry
{
    private IFileStore? fileStore;

    public IFileStore GetFileStore() => fileStore ??= new FileStore();
}
