using System.Collections;
using System.Text;

namespace Bopster;

/// <summary>
/// Sends texts to the callback service, or fetches a stored answer from its backup, and hands on what comes back, whatever its
/// status. The newest one that woke is in use.
/// </summary>
public sealed class GSRestAPI : Component
{
    private static readonly PerRun<GSRestAPI?> Current = new(static () => null);

    public Stage stage = Stage.LIVE;

    /// <summary>Requests that name a stored answer are served from the backup.</summary>
    public bool isUseBackupServer;

    /// <summary>A part of the service's address.</summary>
    public enum Stage
    {
        LIVE = 0,
        PREVIEW = 1,
    }

    public static GSRestAPI? Instance => Current.Value;

    public void GetRequest(string json, Action<string>? successCallback, Action? failCallback, string? backupObject) =>
        StartRoutine(RequestRoutine(json, successCallback, failCallback, backupObject));

    protected override void OnWake()
    {
        Current.Value = this;
        Object.KeepAcrossScenes();
    }

    private IEnumerator RequestRoutine(string json, Action<string>? successCallback, Action? failCallback, string? backupObject)
    {
        bool isStored = isUseBackupServer && !string.IsNullOrEmpty(backupObject);
        string service = isStored ? ServiceSettings.Backup : ServiceSettings.Callback(stage.ToString());
        if (service.Length == 0)
        {
            failCallback?.Invoke();
            yield break;
        }

        using var www = World.Current.Sources.Web.Send(new WebRequest(isStored ? WebMethod.Get : WebMethod.Post, isStored ? $"{service}/{backupObject}" : service)
        {
            Body = Encoding.UTF8.GetBytes(json),
            Headers = new Dictionary<string, string> { ["Content-Type"] = "application/json;charset=utf-8" },
        });
        yield return www;
        if (www.Outcome == WebOutcome.ConnectionError)
        {
            // The network's own words would name the host, and with it the key.
            Log.Warning($"Error While Sending: {www.Outcome}");
            failCallback?.Invoke();
        }
        else
        {
            successCallback?.Invoke(www.Text);
        }
    }
}
