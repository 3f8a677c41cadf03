namespace Engine;

/// <summary>What a game can ask of the program around it.</summary>
public static class Application
{
    private const string InstallationKey = "installation_id";

    /// <summary>The name under which the program is known outside, such as "example.bopster".</summary>
    public static string PackageId => World.Current.Sources.Application.PackageId;

    public static string Version => World.Current.Sources.Application.Version;

    /// <summary>Tells this installation from others. It is drawn at random and kept, and says nothing about the machine.</summary>
    public static string InstallationId
    {
        get
        {
            if (Prefs.GetText(InstallationKey) is not { Length: > 0 } id)
            {
                Prefs.SetText(InstallationKey, id = World.Current.Sources.Application.NewInstallationId());
            }

            return id;
        }
    }

    /// <summary>The player can be asked for a file.</summary>
    public static bool CanChooseFile => World.Current.Sources.Application.CanChooseFile;

    /// <summary>Opens a page in the browser. Anything but an absolute http or https address is refused: a desktop would run it.</summary>
    public static void OpenLink(string address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttp || uri.Scheme == Uri.UriSchemeHttps))
        {
            World.Current.Sources.Application.OpenLink(uri);
        }
        else
        {
            Log.Warning($"Not a web address, so it is not opened: {address}");
        }
    }

    public static void Quit() => World.Current.Sources.Application.Quit();
}

/// <summary>What the program around the game can do for it.</summary>
public interface IApplication
{
    string PackageId { get; }

    string Version { get; }

    /// <summary>Another one at each call, random enough that no two players share one.</summary>
    string NewInstallationId();

    /// <summary>Opens a page in the player's browser. Only absolute http and https addresses ever come here.</summary>
    void OpenLink(Uri address);

    /// <summary>The player can be asked for a file.</summary>
    bool CanChooseFile => false;

    /// <summary>Lets the player look for a file and returns with its path, or with null; until then it keeps its thread.</summary>
    /// <param name="endings">Of the files to show: "mp3".</param>
    string? ChooseFile(string title, IReadOnlyList<string> endings) => null;

    /// <summary>There is a controller that could tremble.</summary>
    bool HasController => false;

    /// <summary>Lets a connected controller tremble; the strength is 0 to 1. Without one nothing happens.</summary>
    void Rumble(float strength, float seconds)
    {
    }

    void Quit();
}

public sealed class SilentApplication : IApplication
{
    public string PackageId => "example.game";

    public string NewInstallationId() => Guid.Empty.ToString();

    public string Version => "1.0";

    public bool HasController { get; set; }

    /// <summary>What the player will choose.</summary>
    public string? ChosenFile { get; set; }

    public bool CanChooseFile => true;

    /// <summary>True once the game has asked to end.</summary>
    public bool HasQuit { get; private set; }

    public List<Uri> OpenedLinks { get; } = [];

    public void OpenLink(Uri address) => OpenedLinks.Add(address);

    public string? ChooseFile(string title, IReadOnlyList<string> endings) => ChosenFile;

    public void Quit() => HasQuit = true;
}
