namespace Bopster;

/// <summary>Opens the way behind a level that the player can't win yet, for a card.</summary>
internal static class ChallengeCard
{
    /// <summary>There is something behind it, and it isn't open already.</summary>
    public static bool IsOffered(BaseChallenge challenge, ChallengeAchievement level) => !level.IsLevelGotOver(challenge.Id) && challenge.HasNextChallenge;

    public static void Show(BaseChallenge challenge, ChallengeAchievement level, ChallengeController road) => AdsManager.ins?.ShowRewardedAd(
        () =>
        {
            level.MarkGotOverByAds(challenge.Id);
            road.Show();
            TrackingHub.Instance.ChallengeTracker.OnWatchAdsToGetOver(challenge.Id, level.Id);
        },
        Notices.TellNoAds,
        null,
        true,
        gift: "Free passage");
}
