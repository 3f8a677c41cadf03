/*
 * Each getter fills its own field on the first call and returns that same object from then on, so
 * callers that go through Instance share one store and its state. They get the interface, while
 * the concrete class is picked in the getter.
 */
namespace Bopster;

/// <summary>Hands out the one store of each kind, made on first request.</summary>
public sealed partial class StorageRegistry
{
    private IChallengeStore? challengeStore;
    private IAchievementStore? achievementStore;
    private IAdsBannerStore? adsBannerStore;
    private ILoadoutStore? loadoutStore;
    private IGameIntroStore? gameIntroStore;
    private IHardModeUnlockStore? hardModeUnlockStore;

    /// <summary>
    /// Keeps other classes from making a second registry with separate stores.
    /// </summary>
    private StorageRegistry()
    {
    }

    public static StorageRegistry Instance { get; } = new();

    public IChallengeStore GetChallengeStore() => challengeStore ??= new ChallengeProgressStore();

    public IAchievementStore GetAchievementStore() => achievementStore ??= new AchievementProgressStore();

    public IAdsBannerStore GetAdsBannerStore() => adsBannerStore ??= new AdsBannerStore();

    public ILoadoutStore GetLoadoutStore() => loadoutStore ??= new LoadoutStore();

    public IHardModeUnlockStore GetHardModeUnlockStore() => hardModeUnlockStore ??= new HardModeUnlockStore();

    public IGameIntroStore GetGameIntroStore() => gameIntroStore ??= new GameIntroStore();
}
