namespace Bopster;

/// <summary>
/// The two questions about a locked hard difficulty, the same for a song and for a story week: unlock it by a reward
/// card, or play on normal.
/// </summary>
internal static class HardModeOffers
{
    /// <summary>Asked when the player taps the locked hard difficulty.</summary>
    /// <param name="what">"song" or "week".</param>
    public static void OfferUnlock(string what, Action unlock)
    {
        if (CommonPopup.ins is null)
        {
            ShowReward(unlock);
            return;
        }

        CommonPopup.ins.Show(
            "HARD MODE",
            $"Sing this {what} on normal and it opens. Or watch a card.",
            Notices.ShowCard,
            () => ShowReward(() =>
            {
                unlock();
                CommonPopup.ins?.Hide();
            }),
            "NOT NOW",
            () => CommonPopup.ins?.Hide(),
            true);
    }

    /// <summary>
    /// Asked when play is to start on a locked hard difficulty. Without a message box the play starts on normal.
    /// </summary>
    public static void AskBeforePlay(SelectMode selector, Action unlock, Action play)
    {
        if (CommonPopup.ins is null)
        {
            selector.currentDifficultMode = DifficultyMode.normal;
            play();
            return;
        }

        CommonPopup.ins.Show(
            "HARD MODE",
            "Still locked. Watch a card to open it, or sing on normal first.",
            Notices.ShowCard,
            () => ShowReward(() =>
            {
                unlock();
                CommonPopup.ins?.Hide();
                play();
            }),
            "SING IT ON NORMAL",
            () =>
            {
                selector.currentDifficultMode = DifficultyMode.normal;
                play();
                CommonPopup.ins?.Hide();
            },
            "NOT NOW",
            () => CommonPopup.ins?.Hide(),
            true);
    }

    private static void ShowReward(Action earned) =>
        AdsManager.ins?.ShowRewardedAd(earned, Notices.TellNoAds, null, true, gift: "Hard mode");
}
