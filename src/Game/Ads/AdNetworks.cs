namespace Bopster;

public enum AdKind
{
    /// <summary>Stands between two scenes and pays nothing.</summary>
    Interstitial,

    /// <summary>Pays when it ran to its end.</summary>
    Rewarded,

    /// <summary>Pays too, and is offered without being asked for.</summary>
    RewardedInterstitial,

    /// <summary>Shown when the player comes to the game.</summary>
    AppOpen,
}

/// <summary>What the main network tells about one full-screen card. It may call from any thread.</summary>
public sealed class AdEvents
{
    public Action? Loaded { get; init; }

    public Action<string>? FailedToLoad { get; init; }

    public Action? Presented { get; init; }

    public Action<string>? FailedToShow { get; init; }

    /// <summary>The reward is due; the card is still on the screen.</summary>
    public Action? Rewarded { get; init; }

    public Action? Closed { get; init; }
}

/// <summary>A full-screen card of the main network, from its request on.</summary>
public interface IFullScreenAd
{
    bool IsLoaded { get; }

    void Show();
}

/// <summary>The strip at the bottom of the screen.</summary>
public interface IBannerAd
{
    /// <summary>In pixels; 0 while nothing has loaded.</summary>
    Vector2 Size { get; }

    void Show();

    void Hide();

    void Destroy();
}

/// <summary>Serves every kind of card and the banner.</summary>
public interface IMainAdNetwork
{
    /// <summary>Its name in events.</summary>
    string Label { get; }

    /// <summary>Whether it has cards of a kind at all.</summary>
    bool Offers(AdKind kind);

    void Start(Action completed);

    /// <summary>Starts loading; the events come after this has returned.</summary>
    IFullScreenAd Load(AdKind kind, string unitId, AdEvents events);

    IBannerAd LoadBanner(string unitId, Action loaded, Action<string> failedToLoad);
}

public enum AdCompletion
{
    Completed,
    Skipped,
    Unknown,
}

/// <summary>Steps in where the main network has nothing. It has named placements and tells one listener about them, on the main thread.</summary>
public interface ISecondAdNetwork
{
    string Label { get; }

    bool IsStarted { get; }

    void Start(string gameId, bool isTest, ISecondAdListener listener);

    void Load(string placement);

    void Show(string placement);
}

public interface ISecondAdListener
{
    void OnStarted();

    void OnStartFailed(string message);

    void OnLoaded(string placement);

    void OnFailedToLoad(string placement, string message);

    void OnShowStarted(string placement);

    void OnShowComplete(string placement, AdCompletion completion);

    void OnShowFailed(string placement, string message);
}
