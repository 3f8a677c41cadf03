using System.Collections;

namespace Bopster;

/// <summary>
/// Tells whether the network answers, by asking one address for a page: once for whoever wants to know, or again and again until it has
/// failed too often. Without an address it goes by whether the machine has a network.
/// </summary>
public sealed partial class NetworkConnectionStatus : Component
{
    private static readonly PerRun<NetworkConnectionStatus?> Current = new(static () => null);

    /// <summary>Asks again and again.</summary>
    public bool isActive;

    /// <summary>False once so many questions in a row have failed.</summary>
    public bool isConnected = true;

    /// <summary>The address that is asked, in place of the one in the settings.</summary>
    public string? checkNetworkURL;
    public float currentTime;

    /// <summary>Seconds between two questions.</summary>
    public float checkNetworkTime = 10;
    public int numberError;

    /// <summary>Failures in a row that mean that the network is lost.</summary>
    public int checkNetworkCount = 3;
    public bool activeOnEnable;

    public static NetworkConnectionStatus? ins => Current.Value;

    /// <summary>
    /// Runs the action when play may begin. Without the setting, or without anybody who watches the network, that is now.
    /// </summary>
    /// <param name="refuse">Runs instead when it may not.</param>
    public static void BeforePlay(Action start, Action? refuse = null)
    {
        if (GameSettings.CheckNetworkOnPlay != 1 || ins is null)
        {
            start();
            return;
        }

        ins.checkNetwork(isReachable =>
        {
            if (isReachable)
            {
                start();
            }
            else
            {
                ToastManager.Instance.showToast("Network is not available, please try again later!");
                refuse?.Invoke();
            }
        });
    }

    /// <summary>Asks once; the answer comes later.</summary>
    public void checkNetwork(Action<bool> done) => StartRoutine(AskRoutine(done));

    protected override void OnEnable() => isActive |= activeOnEnable;

    protected override void Start() => Current.Value = this;

    protected override void Update()
    {
        if (!isActive)
        {
            return;
        }

        currentTime += Time.FrameSeconds;
        if (currentTime > checkNetworkTime)
        {
            checkNetwork(Count);
            currentTime = 0;
        }
    }

    private IEnumerator AskRoutine(Action<bool> done)
    {
        string address = checkNetworkURL ?? ServiceSettings.NetworkCheck;
        if (address.Length == 0)
        {
            done(World.Current.Sources.Web.IsReachable);
            yield break;
        }

        using var www = World.Current.Sources.Web.Send(new WebRequest(WebMethod.Get, address));
        yield return www;
        done(www.Outcome == WebOutcome.Success);
    }

    private void Count(bool isReachable)
    {
        numberError = isReachable ? 0 : numberError + 1;
        isConnected = numberError < checkNetworkCount;
        if (!isConnected)
        {
            Log.Warning("CHECKED NETWORK ERROR :: PING URL " + (checkNetworkURL ?? ServiceSettings.NetworkCheck));
            isActive = false;
        }
    }
}
