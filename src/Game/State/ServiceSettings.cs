namespace Bopster;

/// <summary>
/// Where the services around the game are and how it names itself to them: the texts of "services.json", first those of the
/// game, then those in the player's folder. An empty address is a service that isn't there, and nothing is asked of it.
/// </summary>
public static class ServiceSettings
{
    /// <summary>The platform under which the services know this game, as it stands in requests and in app keys.</summary>
    public const string Os = "android";
    public const string PlatformName = "Android";

    private static readonly PerRun<RemoteTable> Texts = new(static () =>
        RemoteTable.Read(World.Current.Log, "services.json", World.Current.Sources.Package, World.Current.Sources.Data));

    public static string AppKey => $"{Application.PackageId}.{PlatformName}";

    public static string Support => Address("support");

    public static string SupportToken => Text("supportToken");

    public static string Banners => Address("banners");

    public static string BannersToken => Text("bannersToken");

    /// <summary>A folder of stored answers.</summary>
    public static string Backup => Address("backup");

    /// <summary>Tells which day it is.</summary>
    public static string Date => Address("date");

    /// <summary>Counts by name.</summary>
    public static string Hits => Address("hits");

    /// <summary>Tells from which country a request comes.</summary>
    public static string Country => Address("country");

    /// <summary>A small page that answers whenever the network does.</summary>
    public static string NetworkCheck => Address("networkCheck");

    /// <summary>The setting has places for its stage, key, credential and secret, such as "https://{stage}.example/{key}".</summary>
    public static string Callback(string stage) => Address(
        "callback",
        ("{stage}", stage),
        ("{key}", Text("callbackKey")),
        ("{credential}", Text("callbackCredential")),
        ("{secret}", Text("callbackSecret")));

    /// <summary>The setting, or the empty text.</summary>
    private static string Text(string name) => Texts.Value.Get(name) ?? "";

    /// <summary>
    /// An address without a slash at its end. What travels there must not be read on its way, so only https counts, or a
    /// service on this very machine.
    /// </summary>
    private static string Address(string name, params ReadOnlySpan<(string Place, string Value)> places)
    {
        string address = Text(name).TrimEnd('/');
        foreach (var (place, value) in places)
        {
            address = address.Replace(place, Uri.EscapeDataString(value), StringComparison.Ordinal);
        }

        if (address.Length == 0 || (Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttps || IsLocal(uri))))
        {
            return address;
        }

        Log.Warning($"The address \"{name}\" in services.json is not one of https, so that service is off.");
        return "";
    }

    private static bool IsLocal(Uri address) => address.Scheme == Uri.UriSchemeHttp && address.IsLoopback;
}
