using System.Text;

namespace Engine;

public enum WebMethod
{
    Get,
    Post,
    Put,
}

public enum WebOutcome
{
    Success,
    ConnectionError,
    ErrorStatus,
    BadData,
}

public sealed record WebRequest(WebMethod Method, string Address)
{
    public IReadOnlyDictionary<string, string> Headers { get; init; } = new Dictionary<string, string>();

    public byte[]? Body { get; init; }

    public TimeSpan Timeout { get; init; } = TimeSpan.FromSeconds(30);
}

/// <summary>
/// A request under way; a routine can wait for it. The body is readable after an error status too. Disposing ends a
/// request that nobody waits for any more.
/// </summary>
public sealed class WebReply : Operation, IDisposable
{
    private readonly CancellationTokenSource release = new();

    public WebOutcome Outcome { get; set; } = WebOutcome.ConnectionError;

    public int Status { get; set; }

    public byte[] Body { get; set; } = [];

    public string Error { get; set; } = "";

    public Encoding Charset { get; set; } = Encoding.UTF8;

    public string Text => Charset.GetString(Body);

    internal CancellationToken Released => release.Token;

    /// <summary>Marks the reply as complete; on the main thread only.</summary>
    public void Finish()
    {
        Progress = 1;
        IsDone = true;
    }

    public void Dispose() => release.Cancel();
}

/// <summary>Sends requests. The request leaves at once, the reply is complete in a later frame.</summary>
public interface IWeb
{
    bool IsReachable { get; }

    WebReply Send(WebRequest request);
}

/// <summary>A machine without a network: every request fails in the next frame.</summary>
public sealed class NoWeb : IWeb
{
    public bool IsReachable => false;

    public WebReply Send(WebRequest request)
    {
        WebReply reply = new() { Error = "no network" };
        World.Current.Post(() =>
        {
            reply.HasFailed = true;
            reply.Finish();
        });
        return reply;
    }
}
