using System.Collections.Concurrent;
using System.Net;
using System.Text;
using System.Text.Json;
using Engine;

namespace Playtest;

/// <summary>How the services around the game behave.</summary>
internal enum Answers
{
    Well,

    /// <summary>Well, but after some seconds.</summary>
    Slowly,

    /// <summary>"success" is false, and there is nothing on offer.</summary>
    No,

    /// <summary>A text with an error status, which repeats the address.</summary>
    ErrorPage,

    /// <summary>A page that looks like success, as the network of a hotel sends it.</summary>
    LoginPage,

    /// <summary>The connection breaks in the middle of the answer.</summary>
    Half,

    Never,

    /// <summary>Nobody is there.</summary>
    Gone,
}

/// <summary>What came to the services: the method, the address without the machine, the body and the token.</summary>
internal sealed record Received(string Method, string Address, string Body, string Token);

/// <summary>A web server on this machine that stands for all services around the game, with content of its own.</summary>
internal sealed class LocalServices : IDisposable
{
    public const string Email = "pip@lantern-bay.example";
    public const string Token = "00000000-1111-2222-3333-444444444444";

    public const string Key = "k123456789ab";
    public const string Secret = "s0123456789abcdef0123456789abcdef";

    private const string SettingsFile = "services.json";

    private const string Pictures = "/pictures/";

    private static readonly TimeSpan Slowness = TimeSpan.FromSeconds(3);

    private readonly LocalServer server = new();
    private readonly ConcurrentQueue<Received> received = new();
    private readonly ConcurrentBag<HttpListenerContext> unanswered = [];
    private readonly DataFolder data;

    /// <param name="data">The player's folder of the game that shall find the services.</param>
    public LocalServices(DataFolder data, Answers answers)
    {
        this.data = data;
        Answers = answers;
        data.WriteText(SettingsFile, JsonSerializer.Serialize(new Dictionary<string, string>
        {
            ["support"] = server.Address + "support",
            ["supportToken"] = Token,
            ["banners"] = server.Address + "banners",
            ["bannersToken"] = Token,
            ["callback"] = server.Address + "{stage}/callback/{key}/{credential}/{secret}",
            ["callbackKey"] = Key,
            ["callbackCredential"] = "game",
            ["callbackSecret"] = Secret,
            ["backup"] = server.Address + "backup",
            ["date"] = server.Address + "date",
            ["hits"] = server.Address + "hits",
            ["country"] = server.Address + "country",
            ["networkCheck"] = server.Address + "check",
        }));
        if (answers == Answers.Gone)
        {
            server.Dispose();
        }
        else
        {
            _ = Listen();
        }
    }

    public Answers Answers { get; }

    public string Address => server.Address;

    public IReadOnlyCollection<Received> Received => received;

    /// <summary>The remote values with which the game uses all of it.</summary>
    /// <param name="usesSlots">Promotions come to the slots, not from the banner service.</param>
    public static Dictionary<string, string> RemoteValues(bool usesSlots = false) => new()
    {
        ["ISCLLAPI"] = "1",
        ["UNAB"] = usesSlots ? "1" : "0",
        ["CSFBU"] = "https://lantern-bay.example/news",
        ["CSDISU"] = "https://lantern-bay.example/chat",
        ["CSTTU"] = "https://lantern-bay.example/clips",
        ["CSYTU"] = "https://lantern-bay.example/videos",
    };

    /// <summary>An error line that tells only what was asked for.</summary>
    public bool Causes(string error) => Answers != Answers.Well && error is "Connection error!!!" or "Could not get banner";

    /// <summary>These values before all others.</summary>
    public static IRemoteValues Over(IRemoteValues others, bool usesSlots) => new Layers(RemoteValues(usesSlots), others);

    public void Dispose()
    {
        server.Dispose();
        data.Delete(SettingsFile);
    }

    private async Task Listen()
    {
        while (server.Listener.IsListening)
        {
            try
            {
                _ = Answer(await server.Listener.GetContextAsync().ConfigureAwait(false));
            }
            catch (Exception e) when (e is HttpListenerException or ObjectDisposedException)
            {
                return;
            }
        }
    }

    private async Task Answer(HttpListenerContext context)
    {
        var request = context.Request;
        using StreamReader body = new(request.InputStream, Encoding.UTF8);
        string address = request.RawUrl!;
        received.Enqueue(new(request.HttpMethod, address, await body.ReadToEndAsync().ConfigureAwait(false), request.Headers["cloudToken"] ?? ""));
        if (Answers == Answers.Never)
        {
            unanswered.Add(context);
            return;
        }

        if (Answers == Answers.Slowly)
        {
            await Task.Delay(Slowness).ConfigureAwait(false);
        }

        var response = context.Response;
        byte[] answer = Answers == Answers.LoginPage ? "<html><h1>Welcome to the Harbour Hotel</h1></html>"u8.ToArray()
            : Answers == Answers.ErrorPage ? Encoding.UTF8.GetBytes($"nobody is at {address}")
            : address.StartsWith(Pictures, StringComparison.Ordinal) ? Postcard()
            : Encoding.UTF8.GetBytes(AnswerTo(request.Url!.AbsolutePath));
        response.StatusCode = Answers == Answers.ErrorPage ? 503 : 200;
        response.ContentType = "application/json";
        response.ContentLength64 = answer.Length;
        if (Answers == Answers.Half)
        {
            await response.OutputStream.WriteAsync(answer.AsMemory(0, answer.Length / 2)).ConfigureAwait(false);
            response.Abort();
            return;
        }

        await response.OutputStream.WriteAsync(answer).ConfigureAwait(false);
        response.Close();
    }

    private static byte[] Postcard()
    {
        using var file = typeof(LocalServices).Assembly.GetManifestResourceStream("postcard.png")!;
        byte[] picture = new byte[file.Length];
        file.ReadExactly(picture);
        return picture;
    }

    private string AnswerTo(string path) => (path, Answers) switch
    {
        ("/support/user-information", _) => $$"""{ "email": "{{Email}}", "subscribed": false }""",
        ("/support/feedback", Answers.No) => """{ "success": false, "message": "Tối nay hộp thư đầy. Juno is emptying it." }""",
        ("/support/feedback", _) => """{ "success": true, "id": "letter-1", "message": "Thank you" }""",
        (_, Answers.No) => """{ "success": false }""",
        ("/banners", _) => Banners(),
        ("/LIVE/callback/" + Key + "/game/" + Secret or "/backup/ads_master.json", _) => Promotions(),
        ("/date/api/Time/current/zone", _) => """{ "year": 2024, "month": 3, "day": 5 }""",
        ("/country/json", _) => """{ "status": "success", "countryCode": "CN" }""",
        _ => """{ "success": true }""",
    };

    private string Banners()
    {
        return JsonSerializer.Serialize(new
        {
            banners = (object?[])
            [
                null,
                Banner("kites", "home-fullscreen", "The Kite Keeper\\nNine winds, one string. The neighbours' new game is here."),
                Banner("ferry", "home-banner", "Night Ferry\\nRow, row, don't snore"),
                Banner("soup", "support", "Soup Weather\\nCook for a whole harbour"),
            ],
            bannerOrders = (string[])["kites", "ferry", "soup"],
        });

        object Banner(string id, string place, string words) =>
            new { id, adsId = place, text = words, url = $"https://lantern-bay.example/{id}", bgUrl = "", imageUrl = Picture(id), gamePackageIds = (string[])[] };
    }

    private string Promotions()
    {
        return JsonSerializer.Serialize(new
        {
            list = (object?[])
            [
                null,
                Promotion("home-fullscreen", "", "The Kite Keeper\nNine winds, one string. The neighbours' new game is here."),
                Promotion("story", "Winter Pier", "Winter Pier\nWhen the harbour freezes, somebody sings on the ice. Soon."),
                Promotion("result", "Saffron", "Soup Weather\nCook with Saffron"),
            ],
        });

        object Promotion(string place, string week, string words) =>
            new
            {
                gameId = "Android",
                adsId = place,
                url = $"https://lantern-bay.example/{place}",
                imageUrl = week.Length > 0 ? Picture(place) : "",
                bgUrl = week.Length > 0 ? "" : Picture(place),
                text = words,
                week,
            };
    }

    private string Picture(string name) => $"{server.Address[..^1]}{Pictures}{name}.png";

    private sealed class Layers(Dictionary<string, string> values, IRemoteValues others) : IRemoteValues
    {
        public bool IsReady => others.IsReady;

        public string? Get(string key) => values.GetValueOrDefault(key) ?? others.Get(key);
    }
}
