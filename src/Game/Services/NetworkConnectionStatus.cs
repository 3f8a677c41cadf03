namespace Bopster;

/// <summary>Tells whether the network can be reached, for games that are set to play only with one.</summary>
public sealed class NetworkConnectionStatus : Component
{
    private static readonly PerRun<NetworkConnectionStatus?> Current = new(static () => null);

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

    public void checkNetwork(Action<bool> done) => done(World.Current.Sources.Web.IsReachable);

    protected override void OnWake() => Current.Value = this;
}
