namespace Bopster;

/// <summary>Holds the clients of the hosted services, each made when it is first asked for, and runs their requests through all scenes.</summary>
public sealed class ApplicationClient : Component
{
    private static readonly PerRun<ApplicationClient?> Current = new(static () => null);

    private IAdsBannerClient? adsBannerClient;
    private ISupporterClient? supporterClient;

    public static ApplicationClient Instance => Current.Value!;

    public IAdsBannerClient AdsBannerClient => adsBannerClient ??= new AdsBannerClient(this);

    public ISupporterClient SupporterClient => supporterClient ??= new SupporterClient(this);

    protected override void OnWake()
    {
        if (Current.Value is not null)
        {
            Object.Destroy();
            return;
        }

        Current.Value = this;
        Object.KeepAcrossScenes();
    }
}
