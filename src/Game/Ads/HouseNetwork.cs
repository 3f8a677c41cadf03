namespace Bopster;

/// <summary>The main network: cards from Lantern Bay, drawn for this game. There is always one, and it asks nobody for it.</summary>
public sealed class HouseNetwork : IMainAdNetwork
{
    public string Label => "lantern-post";

    /// <summary>A player who comes to the game is let in without a card.</summary>
    public bool Offers(AdKind kind) => kind != AdKind.AppOpen;

    public void Start(Action completed) => completed();

    public IFullScreenAd Load(AdKind kind, string unitId, AdEvents events) => new HouseAd(kind, events);

    public IBannerAd LoadBanner(string unitId, Action loaded, Action<string> failedToLoad)
    {
        World.Current.Post(loaded);
        return new GossipBanner();
    }

    private sealed class HouseAd : IFullScreenAd
    {
        private readonly AdKind kind;
        private readonly AdEvents events;

        public HouseAd(AdKind kind, AdEvents events)
        {
            this.kind = kind;
            this.events = events;
            World.Current.Post(() =>
            {
                IsLoaded = true;
                events.Loaded?.Invoke();
            });
        }

        public bool IsLoaded { get; private set; }

        public void Show()
        {
            IsLoaded = false;
            if (!HouseCard.Show(pays: kind != AdKind.Interstitial, OnEnd))
            {
                events.FailedToShow?.Invoke("another card is up");
                return;
            }

            events.Presented?.Invoke();
        }

        private void OnEnd(bool ranToItsEnd)
        {
            if (ranToItsEnd)
            {
                events.Rewarded?.Invoke();
            }

            events.Closed?.Invoke();
        }
    }
}
