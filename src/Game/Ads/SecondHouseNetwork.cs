namespace Bopster;

/// <summary>The second network: the same town's cards by another door, for the moment in which the first has none ready.</summary>
public sealed class SecondHouseNetwork : ISecondAdNetwork
{
    private ISecondAdListener? listener;

    public string Label => "town-board";

    public bool IsStarted => listener is not null;

    public void Start(string gameId, bool isTest, ISecondAdListener listener)
    {
        this.listener = listener;
        listener.OnStarted();
    }

    public void Load(string placement) => World.Current.Post(() => listener?.OnLoaded(placement));

    public void Show(string placement)
    {
        bool pays = placement == AdsData.ins.second_full_reward_id;
        if (!HouseCard.Show(pays, ranToItsEnd => OnEnd(placement, ranToItsEnd)))
        {
            listener?.OnShowFailed(placement, "another card is up");
            return;
        }

        listener?.OnShowStarted(placement);
    }

    // The card tells of its end while the game still stands; the listener hears of it on the game's own frame.
    private void OnEnd(string placement, bool ranToItsEnd) =>
        World.Current.Post(() => listener?.OnShowComplete(placement, ranToItsEnd ? AdCompletion.Completed : AdCompletion.Skipped));
}
