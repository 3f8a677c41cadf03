namespace Bopster;

/// <summary>Which levels of the challenge map the player has passed, by play or by watching a card.</summary>
public interface IChallengeStore : IPrefsStore
{
    void SetLevelGotOver(string challengeId, string levelId);

    bool IsLevelGotOver(string challengeId, string levelId);

    void SetLevelGotOverByAds(string challengeId, string levelId);

    bool IsLevelGotOverByAds(string challengeId, string levelId);

    void ClearLevelGotOverByAds(string challengeId, string levelId);

    /// <summary>Counts every node as passed, for good; the levels keep their own marks.</summary>
    void UnlockAll();

    bool IsAllUnlocked();
}

public sealed class ChallengeProgressStore : PrefsStoreBase, IChallengeStore
{
    private const string AllUnlockedKey = "UnlockAllChallengeKey";

    public void SetLevelGotOver(string challengeId, string levelId) => Set(MakeKeyForGotOver(challengeId, levelId), 1);

    public bool IsLevelGotOver(string challengeId, string levelId) => Get(MakeKeyForGotOver(challengeId, levelId), 0) == 1;

    public void SetLevelGotOverByAds(string challengeId, string levelId) => Set(MakeKeyForGotOverByAds(challengeId, levelId), 1);

    public bool IsLevelGotOverByAds(string challengeId, string levelId) => Get(MakeKeyForGotOverByAds(challengeId, levelId), 0) == 1;

    public void ClearLevelGotOverByAds(string challengeId, string levelId) => Set(MakeKeyForGotOverByAds(challengeId, levelId), 0);

    public void UnlockAll() => Set(AllUnlockedKey, 1);

    public bool IsAllUnlocked() => Get(AllUnlockedKey, 0) == 1;

    private static string MakeKeyForGotOver(string challengeId, string levelId) => $"ChallengeStorage_GetOver_{challengeId}_{levelId}";

    private static string MakeKeyForGotOverByAds(string challengeId, string levelId) =>
        $"ChallengeStorage_GetOverByAds_{challengeId}_{levelId}";
}
