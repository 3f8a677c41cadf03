using System.Collections;

namespace Bopster;

/// <summary>The screen on which the player writes to the makers. What the support service knows of the player is fetched once.</summary>
public sealed class CustomerSupportController : Component
{
    private const float OverlayFade = 0.5f;

    /// <summary>Seconds after which a dialog opens without what the service knows.</summary>
    private const double Patience = 10;

    public SubmitEmailUI submitEmailUI = null!;
    public SubmitFeedbackUI submitFeedbackUI = null!;

    public GetUserInformationResponse? userInformation;

    /// <summary>The service has answered, or could not be reached.</summary>
    public bool isUserInformationLoaded;

    public void GetUserInformation()
    {
        if (!isUserInformationLoaded)
        {
            ApplicationClient.Instance.SupporterClient.GetUserInformation(OnGotUserInformation, OnGetUserInformationFailed);
        }
    }

    public void ShowFeedbackScreen() => StartRoutine(OpenRoutine(submitFeedbackUI));

    public void ShowSubmitEmailScreen() => StartRoutine(OpenRoutine(submitEmailUI));

    public void OnClickFacebook() => Application.OpenLink(GameSettings.SUPPORT_FACEBOOK_LINK);

    public void OnClickDiscord() => Application.OpenLink(GameSettings.SUPPORT_DISCORD_LINK);

    public void OnClickTiktok() => Application.OpenLink(GameSettings.SUPPORT_TIKTOK_LINK);

    public void OnClickYoutube() => Application.OpenLink(GameSettings.SUPPORT_YOUTUBE_LINK);

    protected override void Start() => GetUserInformation();

    private void OnGotUserInformation(GetUserInformationResponse response)
    {
        userInformation = response;
        isUserInformationLoaded = true;
    }

    private void OnGetUserInformationFailed() => isUserInformationLoaded = true;

    private IEnumerator OpenRoutine(SubmitDialog dialog)
    {
        AlphaLoading.Instance.StartLoading(OverlayFade);
        try
        {
            double end = Time.RealNow + Patience;
            yield return Wait.Until(() => isUserInformationLoaded || Time.RealNow >= end);
        }
        finally
        {
            // Also when the screen is gone before the answer.
            AlphaLoading.EndIfShown(OverlayFade);
        }

        dialog.Show(userInformation);
    }
}

/// <summary>Leads to the support screen, as long as there is a service behind it.</summary>
public sealed class CustomerSupportButton : Component
{
    public static bool HasService => GameSettings.ONLINE_SERVICES > 0 && ServiceSettings.Support.Length > 0;

    protected override void Start() => Object.SetActive(HasService);
}

/// <summary>Says which version of the game this is.</summary>
public sealed class GameVersionInfo : Component
{
    public Text gameVersionText = null!;

    protected override void Start() => gameVersionText.Content = "version " + GameSettings.VERSION_TEXT;
}
