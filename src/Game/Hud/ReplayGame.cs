namespace Bopster;

/// <summary>
/// Offers to go on with a lost song: for free, for an advertisement, or not at all. The first choice ends the offer, and
/// the points of the song are counted at its end only.
/// </summary>
public sealed class ReplayGame : Component
{
    private const int Seconds = 3;
    private const float OverlayFade = 0.5f;

    /// <summary>Starts the advertisement by itself when it has run out.</summary>
    public TimeCountDown? txtCountDown;
    public SceneObject? btnRevival;
    public SceneObject? btnFreeRevival;

    private static GameController? Game => GameController.THIS;

    /// <summary>Once a start of the program for a new player, and always for a song that was lost in its first seconds.</summary>
    public static bool IsFree(GameController game) =>
        (!PlayerStats.isFreeRevivalUsed && PlayerStats.GetNumberTimePlayGame() <= GameSettings.FREE_REVIVAL_LAUNCHES) || IsEarly(game);

    public void FreeRevival()
    {
        Close();
        if (Game is { } game)
        {
            game.Revival(IsEarly(game));
            AudioManager2.Instance.StopBGM();
        }
    }

    /// <summary>Without an advertisement, or when it is closed early, the song is lost.</summary>
    public void ShowAdsRewardToRevival()
    {
        Close();
        if (AdsManager.ins is not { } ads)
        {
            Lose();
            return;
        }

        ads.ShowRewardedInterstitialAd(
            () =>
            {
                Game?.Revival(false);
                AlphaLoading.EndIfShown(OverlayFade);
                AudioManager2.Instance.StopBGM();
            },
            Lose,
            Lose);
    }

    /// <summary>Gives the song up.</summary>
    public void Skip()
    {
        Close();
        Game?.gameOver();
    }

    protected override void OnEnable()
    {
        txtCountDown?.StartRun(Seconds, _ => ShowAdsRewardToRevival(), null);
        if (btnFreeRevival is not null && btnRevival is not null && Game is { } game)
        {
            bool isFree = IsFree(game);
            btnFreeRevival.SetActive(isFree);
            btnRevival.SetActive(!isFree);
        }
    }

    private static bool IsEarly(GameController game) =>
        game.musicController.GetCurrentTimePlay() <= GameSettings.FREE_REVIVAL_EARLY_SECONDS;

    private static void Lose()
    {
        Game?.gameOver();
        AlphaLoading.EndIfShown(OverlayFade);
    }

    private void Close()
    {
        txtCountDown?.Stop();
        Object.SetActive(false);
    }
}
