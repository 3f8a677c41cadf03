using System.Net.Http.Headers;
using System.Net.NetworkInformation;
using System.Text;

namespace Engine;

/// <summary>Sends requests over the network; replies come back to the game between two frames.</summary>
public sealed class HttpWeb : IWeb, IDisposable
{
    /// <summary>Of a reply, unpacked. The game asks for pictures and texts; a packed reply may stand for a thousand times its size.</summary>
    private const int MostBytes = 32 << 20;

    private const int MostRedirects = 10;

    private readonly HttpClient client = new(new SocketsHttpHandler
    {
        AutomaticDecompression = System.Net.DecompressionMethods.All,
        PooledConnectionLifetime = TimeSpan.FromMinutes(5),

        // Servers close a connection that nobody uses, many after 15 seconds. What is sent in that very moment is lost.
        PooledConnectionIdleTimeout = TimeSpan.FromSeconds(5),

        // They are followed here: on its own the client would take a service's token to any other server.
        AllowAutoRedirect = false,
    })
    {
        // Every request brings its own limit.
        Timeout = Timeout.InfiniteTimeSpan,
    };

    public bool IsReachable => NetworkInterface.GetIsNetworkAvailable();

    public WebReply Send(WebRequest request)
    {
        WebReply reply = new();
        var world = World.Current;
        _ = Task.Run(async () =>
        {
            await Run(request, reply).ConfigureAwait(false);
            world.Post(reply.Finish);
        });
        return reply;
    }

    public void Dispose() => client.Dispose();

    private static HttpRequestMessage Message(WebRequest request)
    {
        HttpRequestMessage message = new(
            request.Method switch { WebMethod.Post => HttpMethod.Post, WebMethod.Put => HttpMethod.Put, _ => HttpMethod.Get }, request.Address)
        {
            Content = request.Body is { } body ? new ByteArrayContent(body) : null,
        };
        foreach (var (name, value) in request.Headers)
        {
            if (!message.Headers.TryAddWithoutValidation(name, value))
            {
                // What describes the body belongs to it.
                message.Content ??= new ByteArrayContent([]);
                message.Content.Headers.TryAddWithoutValidation(name, value);
            }
        }

        return message;
    }

    /// <summary>Where a reply sends the game on to, or null. Another server learns only what describes the body.</summary>
    private static WebRequest? Redirected(WebRequest request, HttpResponseMessage response)
    {
        int status = (int)response.StatusCode;
        if (status is not (301 or 302 or 303 or 307 or 308) || response.Headers.Location is not { } location)
        {
            return null;
        }

        Uri from = new(request.Address);
        Uri to = new(from, location);
        if (from.Scheme == Uri.UriSchemeHttps && to.Scheme != Uri.UriSchemeHttps)
        {
            return null;
        }

        bool isSameServer = Uri.Compare(from, to, UriComponents.SchemeAndServer, UriFormat.UriEscaped, StringComparison.OrdinalIgnoreCase) == 0;
        bool keepsBody = status is 307 or 308;
        return new(keepsBody ? request.Method : WebMethod.Get, to.AbsoluteUri)
        {
            Body = keepsBody ? request.Body : null,
            Headers = request.Headers.Where(h => IsOfBody(h.Key) ? keepsBody : isSameServer).ToDictionary(),
        };

        static bool IsOfBody(string header) => header.StartsWith("Content-", StringComparison.OrdinalIgnoreCase);
    }

    private static Encoding CharsetOf(MediaTypeHeaderValue? kind)
    {
        try
        {
            return kind?.CharSet is { } name ? Encoding.GetEncoding(name.Trim('"')) : Encoding.UTF8;
        }
        catch (ArgumentException)
        {
            return Encoding.UTF8;
        }
    }

    private async Task Run(WebRequest request, WebReply reply)
    {
        using var end = CancellationTokenSource.CreateLinkedTokenSource(reply.Released);
        end.CancelAfter(request.Timeout);
        try
        {
            using var response = await Answer(request, end.Token).ConfigureAwait(false);
            reply.Status = (int)response.StatusCode;
            reply.Charset = CharsetOf(response.Content.Headers.ContentType);
            reply.Body = await ReadBody(response, reply, end.Token).ConfigureAwait(false);
            reply.Outcome = response.IsSuccessStatusCode ? WebOutcome.Success : WebOutcome.ErrorStatus;
            reply.Error = response.IsSuccessStatusCode ? "" : $"{reply.Status} {response.ReasonPhrase}";
        }
        catch (OperationCanceledException)
        {
            reply.Outcome = WebOutcome.ConnectionError;
            reply.Error = "no answer in time";
        }
        catch (Exception e)
        {
            // Whatever is wrong with an address or an answer: somebody waits for the end.
            reply.Outcome = e is InvalidDataException ? WebOutcome.BadData : WebOutcome.ConnectionError;
            reply.Error = e.Message;
        }

        reply.HasFailed = reply.Outcome != WebOutcome.Success;
    }

    private async Task<HttpResponseMessage> Answer(WebRequest request, CancellationToken end)
    {
        for (int redirects = 0; ; redirects++)
        {
            using var message = Message(request);
            var response = await client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, end).ConfigureAwait(false);
            if (redirects == MostRedirects || Redirected(request, response) is not { } next)
            {
                return response;
            }

            response.Dispose();
            request = next;
        }
    }

    private static async Task<byte[]> ReadBody(HttpResponseMessage response, WebReply reply, CancellationToken end)
    {
        var body = await response.Content.ReadAsStreamAsync(end).ConfigureAwait(false);
        await using var closing = body.ConfigureAwait(false);
        using MemoryStream read = new();
        byte[] part = new byte[64 * 1024];
        while (await body.ReadAsync(part, end).ConfigureAwait(false) is > 0 and int count)
        {
            if (read.Length + count > MostBytes)
            {
                throw new InvalidDataException($"the answer is larger than {MostBytes >> 20} MB");
            }

            read.Write(part, 0, count);
            if (response.Content.Headers.ContentLength is > 0 and long length)
            {
                reply.Progress = Math.Min(1, (float)read.Length / length);
            }
        }

        return read.ToArray();
    }
}
