using System.Net;
using System.Net.Sockets;

namespace Playtest;

/// <summary>A web server on a port of this machine that is free.</summary>
internal sealed class LocalServer : IDisposable
{
    public LocalServer()
    {
        using TcpListener free = new(IPAddress.Loopback, 0);
        free.Start();
        Address = $"http://localhost:{((IPEndPoint)free.LocalEndpoint).Port}/";
        free.Stop();
        Listener.Prefixes.Add(Address);
        Listener.Start();
    }

    public HttpListener Listener { get; } = new();

    public string Address { get; }

    public void Dispose() => Listener.Close();
}
