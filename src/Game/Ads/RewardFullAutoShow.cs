using System.Collections;

namespace Bopster;

/// <summary>
/// An offer that plays itself: three seconds after it can be seen it shows a card that pays. It ends with exactly one of its two
/// actions, and at once when there is no card.
/// </summary>
public sealed class RewardFullAutoShow : Component
{
    private const int Seconds = 3;
    private const float OverlayFade = 0.5f;

    /// <summary>The card was seen to its end.</summary>
    public Action? onAutoRun;

    /// <summary>There was no card, it was closed early, or the player didn't want it.</summary>
    public Action? onSkip;

    public TimeCountDown txtCountDown = null!;

    /// <summary>Seconds until the offer can be seen.</summary>
    public float comesAfter;

    public void ShowAdsReward()
    {
        if (AdsManager.ins is not { } ads)
        {
            Skip();
            return;
        }

        ads.ShowRewardedInterstitialAd(
            () =>
            {
                onAutoRun?.Invoke();
                AlphaLoading.EndIfShown(OverlayFade);
            },
            Fail,
            Fail);

        void Fail()
        {
            Skip();
            AlphaLoading.EndIfShown(OverlayFade);
        }
    }

    /// <summary>Ends the offer without a reward.</summary>
    public void Skip()
    {
        Object.SetActive(false);
        txtCountDown.Stop();
        onSkip?.Invoke();
    }

    protected override void OnEnable()
    {
        if (AdsManager.ins?.IsRewardedInterstitialAdReady() == true)
        {
            txtCountDown.setText(Seconds.ToString());
            StartRoutine(CountDownRoutine());
        }
        else
        {
            Skip();
        }
    }

    private IEnumerator CountDownRoutine()
    {
        yield return Wait.RealSeconds(comesAfter);
        txtCountDown.StartRun(Seconds, OnCountdownEnd, null);
    }

    private void OnCountdownEnd(bool isOver)
    {
        Object.SetActive(false);
        ShowAdsReward();
    }
}
