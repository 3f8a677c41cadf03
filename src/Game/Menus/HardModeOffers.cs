namespace Bopster;

/// <summary>
/// The two questions about a locked hard difficulty, the same for a song and for a story week: unlock it by a reward
/// card, or play on normal.
/// </summary>
internal static class HardModeOffers
{
    private const string Title = "HARD MODE";
    private const string NotNow = "NOT NOW";

    /// <summary>Asked when the player taps the locked hard difficulty.</summary>
    /// <param name="what">"song" or "week".</param>
    public static void OfferUnlock(string what, Action unlock)
    {
        if (CommonPopup.ins is not { } box)
        {
            ShowCard(unlock);
            return;
        }

        box.Show(Title, $"Sing this {what} on normal and it opens. Or watch a card.", Notices.ShowCard, () => ShowCard(unlock), NotNow, Close, true);
    }

    /// <summary>
    /// Asked when play is to start on a locked hard difficulty. Without a message box the play starts on normal.
    /// </summary>
    public static void AskBeforePlay(SelectMode selector, Action unlock, Action play)
    {
        if (CommonPopup.ins is not { } box)
        {
            SingOnNormal();
            return;
        }

        box.Show(
            Title,
            "Still locked. Watch a card to open it, or sing on normal first.",
            Notices.ShowCard,
            () => ShowCard(unlock, play),
            "SING IT ON NORMAL",
            SingOnNormal,
            NotNow,
            Close,
            true);

        void SingOnNormal()
        {
            selector.currentDifficultMode = DifficultyMode.normal;
            play();
            Close();
        }
    }

    private static void ShowCard(Action unlock, Action? play = null)
    {
        AdsManager.ins?.ShowRewardedAd(Earned, Notices.TellNoAds, null, true, gift: "Hard mode");

        void Earned()
        {
            unlock();
            Close();
            play?.Invoke();
        }
    }

    private static void Close() => CommonPopup.ins?.Hide();
}
