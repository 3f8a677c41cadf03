namespace Bopster;

/// <summary>The one way past a card that may stand between two screens: what waits behind it goes on exactly once.</summary>
public static class AdGate
{
    /// <summary>For scene changes and song starts. In the player's first launches the way is free.</summary>
    public static void PassIntoScene(Action then)
    {
        if (PlayerStats.GetNumberTimePlayGame() < GameSettings.GATE_FREE_LAUNCHES)
        {
            then();
        }
        else
        {
            Pass(isMain: false, then);
        }
    }

    /// <param name="isMain">True after a song and at its result; it chooses the least gap.</param>
    public static void Pass(bool isMain, Action then)
    {
        if (AdsManager.ins is not { } ads)
        {
            then();
            return;
        }

        ads.ShowAdsAndLoading(
            isMain,
            isShown =>
            {
                if (!isShown)
                {
                    then();
                }
            },
            then);
    }
}
