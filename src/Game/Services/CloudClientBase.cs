using System.Collections;

namespace Bopster;

/// <summary>Marks a client of one of the hosted services.</summary>
public interface ICloudClient;

/// <summary>
/// Sends the requests of one hosted service and turns its answers into records. Nothing is sent, and nobody is called back, while the
/// online services are switched off or this one has no address.
/// </summary>
/// <param name="host">Lives as long as the game, so that a request outlives the scene that made it.</param>
public abstract class CloudClientBase(Component host, IWebRequestClient webClient)
{
    protected abstract string BASE_URL { get; }

    protected abstract string CLOUD_TOKEN { get; }

    private OrderedDictionary<string, string> Headers => new() { ["cloudToken"] = CLOUD_TOKEN };

    protected void Get<T>(string path, OrderedDictionary<string, string> queries, Action<T>? onSuccess, Action? onFailed)
        where T : class => SendRequest(webClient.Get(BASE_URL + path, Headers, queries), onSuccess, onFailed);

    protected void Post<TData, T>(string path, TData data, Action<T>? onSuccess, Action? onFailed)
        where TData : class, IJsonRecord
        where T : class => SendRequest(webClient.Post(BASE_URL + path, data, Headers), onSuccess, onFailed);

    /// <summary>At most one of the two is called, in a later frame. An answer that can't be read, such as the page of a hotel's network, counts as none.</summary>
    protected void SendRequest<T>(IEnumerator<object> request, Action<T>? onSuccess, Action? onFailed)
        where T : class
    {
        if (GameSettings.ONLINE_SERVICES > 0 && BASE_URL.Length > 0)
        {
            host.StartRoutine(Run(request, onSuccess, onFailed));
        }
    }

    private static IEnumerator Run<T>(IEnumerator<object> request, Action<T>? onSuccess, Action? onFailed)
        where T : class
    {
        using (request)
        {
            while (request.MoveNext())
            {
                switch (request.Current)
                {
                    case WebResponse response:
                        Read(response.GetText(), onSuccess, onFailed);
                        break;
                    case WebError error:
                        Log.Error(error.Message);
                        onFailed?.Invoke();
                        break;
                }

                yield return request.Current;
            }
        }
    }

    private static void Read<T>(string text, Action<T>? onSuccess, Action? onFailed)
        where T : class
    {
        if (onSuccess is null)
        {
            return;
        }

        if (JsonRecords.Read<T>(text) is { } record)
        {
            onSuccess(record);
        }
        else
        {
            onFailed?.Invoke();
        }
    }
}
