namespace Engine;

/// <summary>Where a program finds its files.</summary>
public static class Folders
{
    /// <summary>
    /// The packaged content: beside the program, on macOS among the resources of its bundle, or in development in build/content
    /// of the folder that holds the sources.
    /// </summary>
    public static DataFolder Content()
    {
        string published = Path.Combine(AppContext.BaseDirectory, OperatingSystem.IsMacOS() ? "../Resources/content" : "content");
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); !Directory.Exists(published) && at is not null; at = at.Parent)
        {
            string built = Path.Combine(at.FullName, "build", "content");
            if (Directory.Exists(built))
            {
                return new DataFolder(built);
            }
        }

        return new DataFolder(published);
    }

    /// <summary>The player's own files of one game. Whoever writes there makes the folder, so a game starts where nobody can.</summary>
    public static DataFolder Player(string game) => new(Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), game));
}
