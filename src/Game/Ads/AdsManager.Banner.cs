namespace Bopster;

/// <content>The strip at the bottom of the screen.</content>
public sealed partial class AdsManager
{
    private static readonly PerRun<Func<bool>> InGame = new(static () => static () => false);

    private IBannerAd? bannerView;
    private bool isShowBanner;

    /// <summary>Whether a song is played now; said by who knows the scenes of the modes.</summary>
    public static Func<bool> IsInGame
    {
        get => InGame.Value;
        set => InGame.Value = value;
    }

    /// <summary>Asks for the strip; with the check it stays away while a song is played, unless the settings want it there.</summary>
    public void showBannerView(bool isCheckInGame)
    {
        if (isCheckInGame && IsInGame() && !(GameSettings.IN_GAME_BANNER >= 1 && PlayerStats.GetNumberTimePlaySong() >= GameSettings.IN_GAME_BANNER_MIN_SONGS))
        {
            Log.Info("Skip show banner ads in game because of config");
            return;
        }

        Log.Info("showBannerView");
        isShowBanner = true;
        if (bannerView is null)
        {
            Analytics.Design("Ads:FailedShow:bannerView");
            RequestBanner();
            return;
        }

        bannerView.Show();
        UpdateBannerShape();
    }

    /// <summary>Takes the strip away; without force it stays where the settings keep it.</summary>
    public void hideBannerView(bool isForce)
    {
        if (!isForce && (GameSettings.IN_GAME_BANNER > 0 || PlayerStats.GetNumberTimePlaySong() >= GameSettings.IN_GAME_BANNER_MIN_SONGS))
        {
            return;
        }

        Log.Info("Hide banner view");
        if (bannerView is not null)
        {
            bannerView.Hide();
            BannerArea.heightDevideWidth = 0;
        }

        isShowBanner = false;
    }

    private void UpdateBannerShape()
    {
        if (isShowBanner && bannerView?.Size is { X: > 0 } size)
        {
            BannerArea.heightDevideWidth = size.Y / size.X;
        }
    }

    private void RequestBanner() =>
        bannerView ??= MainNetwork.LoadBanner(
            adsData.main_banner_id,
            () =>
            {
                if (isShowBanner)
                {
                    showBannerView(true);
                }
                else
                {
                    hideBannerView(false);
                }
            },
            message =>
            {
                bannerView?.Destroy();
                bannerView = null;
                Analytics.Design("Ads:OnAdFailedToLoad:BannerView");
                Log.Info("Fail to load banner " + message);
            });
}
