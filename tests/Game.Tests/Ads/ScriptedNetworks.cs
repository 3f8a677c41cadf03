namespace Bopster.Game.Tests.Ads;

/// <summary>A main network that has ready what the test says, and ends each card as the test says.</summary>
internal sealed class ScriptedMainNetwork(params AdKind[] stock) : IMainAdNetwork
{
    public string Label => "main";

    /// <summary>The card that is up.</summary>
    public AdEvents? Shown { get; private set; }

    public ScriptedBanner Banner { get; } = new();

    public bool Offers(AdKind kind) => stock.Contains(kind);

    public void Start(Action completed) => completed();

    public IFullScreenAd Load(AdKind kind, string unitId, AdEvents events)
    {
        ScriptedAd ad = new(this, events) { IsLoaded = stock.Contains(kind) };
        if (ad.IsLoaded)
        {
            World.Current.Post(() => events.Loaded?.Invoke());
        }

        return ad;
    }

    public IBannerAd LoadBanner(string unitId, Action loaded, Action<string> failedToLoad) => Banner;

    private sealed class ScriptedAd(ScriptedMainNetwork network, AdEvents events) : IFullScreenAd
    {
        public bool IsLoaded { get; init; }

        public void Show()
        {
            network.Shown = events;
            events.Presented?.Invoke();
        }
    }
}

internal sealed class ScriptedBanner : IBannerAd
{
    public bool IsShown { get; private set; }

    public Vector2 Size => new(720, 60);

    public void Show() => IsShown = true;

    public void Hide() => IsShown = false;

    public void Destroy() => IsShown = false;
}

internal sealed class ScriptedSecondNetwork(params string[] stock) : ISecondAdNetwork
{
    public string Label => "second";

    public bool IsStarted => Listener is not null;

    public ISecondAdListener? Listener { get; private set; }

    /// <summary>The placement that is up.</summary>
    public string? Shown { get; private set; }

    public void Start(string gameId, bool isTest, ISecondAdListener listener)
    {
        Listener = listener;
        listener.OnStarted();
    }

    public void Load(string placement)
    {
        if (stock.Contains(placement))
        {
            Listener!.OnLoaded(placement);
        }
    }

    public void Show(string placement)
    {
        Shown = placement;
        Listener!.OnShowStarted(placement);
    }
}
