using System.Collections;
using Engine.Drawing;

namespace Bopster;

/// <summary>
/// Files in the player's data folder, by name, and downloads into it. Downloads go on when the scene that started them
/// ends. What can't be read as a picture never takes the place of one.
/// </summary>
public static partial class ImageDownloader
{
    private const string ImageType = "image";
    private const string JsonType = "json";

    /// <summary>Of a stored picture. Those of the game have less than one megabyte.</summary>
    private const int MostPictureBytes = 32 << 20;

    private static DataFolder Folder => World.Current.Sources.Data;

    public static bool isFileExist(string name) => Folder.Exists(name);

    /// <summary>The whole file, or the empty text when there is none.</summary>
    public static string loadText(string name)
    {
        string? text = Folder.ReadText(name);
        if (text is null)
        {
            Log.Info($"There is no file \"{name}\".");
        }

        return text ?? "";
    }

    /// <summary>Stores a file, in place of an earlier one, and tells when it is there. A failure is not told.</summary>
    /// <param name="type">"image", which is stored as PNG, or "json", stored as it came.</param>
    /// <param name="flag">Has no effect.</param>
    public static WebReply download(string url, string name, string type, Action<bool>? onDone, bool flag)
    {
        Log.Info("Downloading...");
        Log.Info("URL :: " + url);
        var request = Get(url);
        RoutineRunner.Run(SaveAndNotifyRoutine(request, name, type, onDone));
        return request;
    }

    /// <summary>A stored picture, in a later frame; never when there is none.</summary>
    public static void LoadImgFromFile(string name, Action<Texture> onLoaded) => RoutineRunner.Run(Unpack(() => LoadTexture(name), onLoaded));

    /// <summary>True, with a log line, for a stored file that must not be read as a whole.</summary>
    internal static bool IsTooLarge(string name, int mostBytes)
    {
        if (Folder.PathOf(name) is not { } path || !File.Exists(path) || new FileInfo(path).Length <= mostBytes)
        {
            return false;
        }

        Log.Error($"\"{name}\" is too large to be read.");
        return true;
    }

    internal static WebReply Get(string url) => World.Current.Sources.Web.Send(new WebRequest(WebMethod.Get, url));

    /// <summary>A routine that works on a picture beside the game, which would stand still for a large one. Without a result the action is not called.</summary>
    internal static IEnumerator Unpack<T>(Func<T?> work, Action<T> onDone)
        where T : class
    {
        T? result = null;
        var working = World.Current.Sources.RunAside(() => result = work());
        yield return Wait.Until(() => working.IsCompleted);
        if (result is not null)
        {
            onDone(result);
        }
    }

    private static Texture? LoadTexture(string name) =>
        !IsTooLarge(name, MostPictureBytes) && Folder.ReadBytes(name) is { Length: > 0 } bytes ? PictureFile.Decode(bytes, name) : null;

    private static IEnumerator SaveAndNotifyRoutine(WebReply www, string name, string type, Action<bool>? callback)
    {
        yield return www;
        if (!HasArrived(www))
        {
            yield break;
        }

        Log.Info("Download 100%, save image to disc ...");
        yield return Save(www.Body, name, type, callback);
    }

    private static bool HasArrived(WebReply www)
    {
        if (www.Outcome == WebOutcome.Success)
        {
            return true;
        }

        Log.Error(www.Error);
        return false;
    }

    private static IEnumerator Save(byte[] body, string name, string type, Action<bool>? callback)
    {
        switch (type)
        {
            case JsonType:
                Keep(body);
                break;
            case ImageType:
                yield return Unpack(() => PictureFile.Decode(body, name) is { } t ? PictureFile.EncodePng(t.ReadLevels()[0], t.Width, t.Height) : null, Keep);
                break;
            default:
                Log.Error($"\"{name}\" is not stored: \"{type}\" is no type of file.");
                break;
        }

        void Keep(byte[] file)
        {
            if (Folder.PathOf(name) is { } path)
            {
                Folder.WriteBytes(name, file);
                callback?.Invoke(true);
                Log.Info("Downloaded finish" + path);
            }
        }
    }
}
