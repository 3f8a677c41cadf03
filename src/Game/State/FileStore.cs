using System.Text;

namespace Bopster;

/// <summary>Whole files by their full paths. Only files inside the player's data folder are reached.</summary>
public interface IFileStore
{
    bool Exists(string path);

    void Delete(string path);

    string ReadText(string path);

    byte[] ReadBytes(string path);

    /// <summary>The path, or the empty text when it could not be written.</summary>
    string Write(string path, string text);

    string Write(string path, byte[] bytes);
}

public sealed class FileStore : IFileStore
{
    private static DataFolder Folder => World.Current.Sources.Data;

    public bool Exists(string path) => path.Length > 0 && Folder.Exists(NameOf(path));

    public void Delete(string path) => Folder.Delete(NameOf(path));

    public string ReadText(string path) => Folder.ReadText(NameOf(path)) ?? throw Missing(path);

    public byte[] ReadBytes(string path) => Folder.ReadBytes(NameOf(path)) ?? throw Missing(path);

    public string Write(string path, string text) => Write(path, Encoding.UTF8.GetBytes(text));

    public string Write(string path, byte[] bytes)
    {
        Log.Info(path);
        try
        {
            string name = NameOf(path);
            if (Folder.PathOf(name) is null)
            {
                return "";
            }

            Folder.WriteBytes(name, bytes);
            return path;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Exception(e);
            return "";
        }
    }

    // The folder refuses what leads nowhere, and "../...", as which a path outside of it comes out.
    private static string NameOf(string path) =>
        path.Length == 0 || path.Contains('\0') ? "" : Path.GetRelativePath(Folder.Root, path);

    private static FileNotFoundException Missing(string path) => new($"\"{path}\" can't be read.");
}
