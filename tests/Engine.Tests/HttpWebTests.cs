using System.Text;
using Playtest;

namespace Engine.Tests;

[Collection("game")]
public sealed class HttpWebTests : IDisposable
{
    private readonly TestWorld test = new();
    private readonly HttpWeb web = new();
    private readonly LocalServer server = new();

    public void Dispose()
    {
        server.Dispose();
        web.Dispose();
        test.Dispose();
    }

    [Theory]
    [InlineData(200, WebOutcome.Success)]
    [InlineData(404, WebOutcome.ErrorStatus)]
    public void HeadersAndBodiesArriveAsTheyWereGiven(int status, WebOutcome outcome)
    {
        var reply = web.Send(new WebRequest(WebMethod.Post, server.Address + "songs?q=%C3%AA")
        {
            Body = Encoding.UTF8.GetBytes("{\"a\":\"ê\"}"),
            Headers = new Dictionary<string, string> { ["Content-Type"] = "application/json", ["X-Token"] = "a b" },
        });

        var context = server.Listener.GetContext();
        Assert.Equal("POST", context.Request.HttpMethod);
        Assert.Equal("/songs?q=%C3%AA", context.Request.RawUrl);
        Assert.Equal("application/json", context.Request.ContentType);
        Assert.Equal("a b", context.Request.Headers["X-Token"]);
        Assert.Equal("{\"a\":\"ê\"}", new StreamReader(context.Request.InputStream).ReadToEnd());
        context.Response.StatusCode = status;
        context.Response.ContentType = "text/plain; charset=iso-8859-1";
        context.Response.Close(Encoding.Latin1.GetBytes("été"), willBlock: true);

        Assert.False(reply.IsDone);
        WaitFor(reply);
        Assert.Equal((outcome, status, "été"), (reply.Outcome, reply.Status, reply.Text));
    }

    /// <summary>Another port is another server.</summary>
    [Theory]
    [InlineData(307, true, "POST", "a letter", "token")]
    [InlineData(307, false, "POST", "a letter", "")]
    [InlineData(302, false, "GET", "", "")]
    public void ARedirectTakesNoTokenToAnotherServer(int status, bool isSameServer, string method, string body, string token)
    {
        using LocalServer other = new();
        var reply = web.Send(new WebRequest(WebMethod.Post, server.Address + "old")
        {
            Body = "a letter"u8.ToArray(),
            Headers = new Dictionary<string, string> { ["Content-Type"] = "text/plain", ["cloudToken"] = "token" },
        });
        var sent = server.Listener.GetContext();
        sent.Response.StatusCode = status;
        sent.Response.RedirectLocation = (isSameServer ? "/" : other.Address) + "new";
        sent.Response.Close();

        var arrived = (isSameServer ? server : other).Listener.GetContext();
        Assert.Equal((method, "/new", token), (arrived.Request.HttpMethod, arrived.Request.RawUrl, arrived.Request.Headers["cloudToken"] ?? ""));
        Assert.Equal(body, new StreamReader(arrived.Request.InputStream).ReadToEnd());
        arrived.Response.Close("thanks"u8.ToArray(), willBlock: true);
        WaitFor(reply);
        Assert.Equal((WebOutcome.Success, "thanks"), (reply.Outcome, reply.Text));
    }

    [Fact]
    public void WithoutAnAnswerTheRequestFails()
    {
        var late = web.Send(new WebRequest(WebMethod.Get, server.Address) { Timeout = TimeSpan.FromMilliseconds(50) });
        var broken = web.Send(new WebRequest(WebMethod.Get, "http://localhost:1/"));
        var nonsense = web.Send(new WebRequest(WebMethod.Get, "no address"));
        var foreign = web.Send(new WebRequest(WebMethod.Get, "ftp://localhost/"));
        var abandoned = web.Send(new WebRequest(WebMethod.Get, server.Address));
        abandoned.Dispose();

        foreach (var reply in (WebReply[])[late, broken, nonsense, foreign, abandoned])
        {
            WaitFor(reply);
            Assert.Equal(WebOutcome.ConnectionError, reply.Outcome);
            Assert.True(reply.HasFailed);
            Assert.NotEmpty(reply.Error);
        }
    }

    private void WaitFor(WebReply reply) => Assert.True(SpinWait.SpinUntil(
        () =>
        {
            test.Frames();
            return reply.IsDone;
        },
        TimeSpan.FromSeconds(10)));
}
