using System.Text;

namespace Bopster;

/// <summary>
/// Makes routines that send one request each. Such a routine yields the request under way, to wait for, and then its result: a
/// <see cref="WebResponse"/> for whatever a server answered, or a <see cref="WebError"/> when none did.
/// </summary>
public interface IWebRequestClient
{
    IEnumerator<object> Get(string url, IReadOnlyDictionary<string, string>? headers, IReadOnlyDictionary<string, string>? queries);

    IEnumerator<object> Put<T>(string url, T? data, IReadOnlyDictionary<string, string>? headers)
        where T : class, IJsonRecord;

    IEnumerator<object> Post<TData>(string url, TData? data, IReadOnlyDictionary<string, string>? headers)
        where TData : class, IJsonRecord;
}

/// <summary>Marks what a request can come to.</summary>
public interface IWebResult;

/// <summary>What a server answered, an error page too.</summary>
public sealed partial class WebResponse(string text, byte[] bytes) : IWebResult
{
    /// <summary>Only its length is told in the log. An error page may repeat what was sent, and a token with it.</summary>
    public bool IsPrivate { get; init; }

    /// <summary>Tells the text in the log at each call.</summary>
    public string GetText()
    {
        Log.Info(IsPrivate ? $"An answer of {text.Length} characters" : text);
        return text;
    }
}

/// <summary>No server was reached.</summary>
public sealed class WebError(string message) : IWebResult
{
    public string Message => message;
}

/// <summary>Sends requests as they are; who calls brings the headers.</summary>
public sealed class WebRequestClient : IWebRequestClient
{
    /// <summary>What is sent and answered is the player's own: the log learns only which operation it was.</summary>
    public bool IsPrivate { get; init; }

    public IEnumerator<object> Get(string url, IReadOnlyDictionary<string, string>? headers, IReadOnlyDictionary<string, string>? queries)
    {
        string address = queries is null ? url : $"{url}?{string.Join('&', queries.Select(static q => $"{q.Key}={Uri.EscapeDataString(q.Value)}"))}";
        Tell(url, address);
        using var reply = Send(WebMethod.Get, address, null, headers);
        yield return reply;
        yield return ResultOf(reply, "Connection error!!!");
    }

    public IEnumerator<object> Put<T>(string url, T? data, IReadOnlyDictionary<string, string>? headers)
        where T : class, IJsonRecord
    {
        using var reply = Send(WebMethod.Put, url, data, headers);
        yield return reply;
        yield return ResultOf(reply, "Connection error");
    }

    public IEnumerator<object> Post<TData>(string url, TData? data, IReadOnlyDictionary<string, string>? headers)
        where TData : class, IJsonRecord
    {
        Tell(url, url);
        using var reply = Send(WebMethod.Post, url, data, new Dictionary<string, string>(headers ?? new Dictionary<string, string>())
        {
            ["Content-Type"] = "application/json",
        });
        yield return reply;
        yield return ResultOf(reply, "Connection error!!!");
    }

    private static WebReply Send(WebMethod method, string address, IJsonRecord? data, IReadOnlyDictionary<string, string>? headers) =>
        World.Current.Sources.Web.Send(new WebRequest(method, address)
        {
            Headers = headers ?? new Dictionary<string, string>(),
            Body = method == WebMethod.Get ? null : Encoding.UTF8.GetBytes(GameUtils.ToJson(data)),
        });

    private IWebResult ResultOf(WebReply reply, string connectionError) => reply.Outcome == WebOutcome.ConnectionError
        ? new WebError(connectionError)
        : new WebResponse(reply.Text, reply.Body) { IsPrivate = IsPrivate || reply.Outcome != WebOutcome.Success };

    private void Tell(string url, string address) => Log.Info(IsPrivate ? url[url.LastIndexOf('/')..] : address);
}
