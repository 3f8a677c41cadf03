namespace Bopster;

/// <content>Cards that pay: what unlocks songs and looks, and brings back to life.</content>
public sealed partial class AdsManager
{
    private IFullScreenAd? rewardedAd;
    private IFullScreenAd? rewardedInterstitialAd;
    private Showing reward = new();

    /// <summary>What the card that is shown brings for good, if it does.</summary>
    public string? Gift => reward.Gift;

    /// <summary>
    /// Shows a card that pays when it ran to its end. Exactly one of the three is called, the fail action before this
    /// returns when there is nothing to show. An interstitial that stands in always pays.
    /// </summary>
    /// <param name="skipCb">The card was closed early.</param>
    /// <param name="isHideLoading">Fades the loading overlay out at the end.</param>
    /// <param name="gift">What stays the player's, and is named then; null for what ends with a song.</param>
    public void ShowRewardedAd(Action? successCb, Action? failCb, Action? skipCb, bool isHideLoading, string? gift = null)
    {
        Action success = () =>
        {
            Finish(successCb);
            lastTimeShowAdsReward = Now;
        };
        reward = new Showing { Success = success, Fail = () => Finish(failCb), Skip = () => Finish(skipCb), Gift = gift };
        if (ShowRewardedCard() || ShowInterstitial(success))
        {
            Veil();
            hideBannerView(true);
            lastTimeShowAdsReward = Now;
        }
        else
        {
            Analytics.Design("Ads:FailedShow:RewardedVideo");
            Log.Info("No RewardedVideo available");
            Take(ref reward.Fail)?.Invoke();
        }

        if (rewardedAd is null)
        {
            RequestRewardedAd();
        }

        void Finish(Action? callback)
        {
            try
            {
                callback?.Invoke();
            }
            finally
            {
                // Whatever the caller's action meets, the player must not stay behind the overlay.
                showBannerView(false);
                if (isHideLoading)
                {
                    AlphaLoading.EndIfShown(OverlayFade);
                }
            }
        }
    }

    /// <summary>
    /// The simpler kind without a stand-in. The caller's success action ends the loading overlay itself.
    /// </summary>
    public void ShowRewardedInterstitialAd(Action? successCb, Action? failCb, Action? skipCb)
    {
        reward = new Showing { Success = successCb, Fail = failCb, Skip = skipCb };
        if (rewardedInterstitialAd is { } held)
        {
            Veil();
            held.Show();
            return;
        }

        RequestRewardedInterstitial();
        Analytics.Design("Ads:FailedShow:rewardedInterstitialAd");
        Log.Info("No reward full video available");
        Take(ref reward.Fail)?.Invoke();
    }

    /// <summary>False starts a load, so a later question may be answered with true.</summary>
    public bool IsRewardedInterstitialAdReady()
    {
        if (rewardedInterstitialAd is null)
        {
            RequestRewardedInterstitial();
        }

        return rewardedInterstitialAd is not null;
    }

    public void RequestRewardedInterstitial()
    {
        IFullScreenAd? requested = null;
        requested = MainNetwork.Load(AdKind.RewardedInterstitial, adsData.main_reward_full_id, new AdEvents
        {
            Loaded = () =>
            {
                Log.Info("Rewarded interstitial ad loaded");
                rewardedInterstitialAd = requested;
            },
            FailedToLoad = message =>
            {
                Analytics.Design("Ads:OnAdFailedToLoad:rewardedInterstitialAd");
                Log.Info("Fail to load rewardedInterstitialAd ads " + message);
            },
            Presented = () =>
            {
                rewardedInterstitialAd = null;
                Log.Info("Rewarded interstitial ad has presented.");
            },
            FailedToShow = _ =>
            {
                rewardedInterstitialAd = null;
                RewardError();
                Log.Info("Rewarded interstitial ad has failed to present.");
            },
            Rewarded = Reward,
            Closed = () =>
            {
                Log.Info("Rewarded interstitial ad has dismissed presentation.");
                RequestRewardedInterstitial();
                SkipUnlessRewarded();
            },
        });
    }

    /// <summary>The reward is due: the pending success action runs in the next frame.</summary>
    public void Reward()
    {
        var earned = reward;
        earned.IsRewarded = true;
        World.Current.Post(() =>
        {
            if (Take(ref earned.Success) is { } success)
            {
                success();
                StampFullScreen();
                if (earned.Gift is { } gift)
                {
                    GiftNote.Show(gift);
                }
            }
        });
    }

    /// <summary>The card was closed early.</summary>
    public void RewardSkip()
    {
        Take(ref reward.Skip)?.Invoke();
        AlphaLoading.EndIfShown(OverlayFade);
        lastTimeShowAdsReward = Now;
    }

    /// <summary>The card could not be shown after all.</summary>
    public void RewardError()
    {
        Take(ref reward.Fail)?.Invoke();
        AlphaLoading.EndIfShown(OverlayFade);
    }

    private bool ShowRewardedCard()
    {
        if (rewardedAd is { IsLoaded: true } ready)
        {
            ready.Show();
            Analytics.AdShown("rewarded video", MainNetwork.Label, adsData.main_reward_video_id);
            return true;
        }

        if (SecondNetwork.IsStarted && isSecondRewardReady)
        {
            SecondNetwork.Show(adsData.second_full_reward_id);
            Analytics.AdShown("rewarded video", SecondNetwork.Label, adsData.second_full_reward_id);
            return true;
        }

        return false;
    }

    private void RequestRewardedAd()
    {
        IFullScreenAd? requested = null;
        rewardedAd = requested = MainNetwork.Load(AdKind.Rewarded, adsData.main_reward_video_id, new AdEvents
        {
            FailedToLoad = message =>
            {
                Analytics.Design("Ads:OnAdFailedToLoad:rewardBasedVideo");
                Log.Info("Fail to load rewardBasedVideo ads " + message);
                rewardedAd = rewardedAd == requested ? null : rewardedAd;
            },
            Rewarded = Reward,
            Closed = () =>
            {
                Log.Info("Done reward video. Try load again");
                RequestRewardedAd();
                SkipUnlessRewarded();
            },
            FailedToShow = _ =>
            {
                Log.Info("Fail to show reward video. Try load again");
                Analytics.Design("Ads:OnAdFailedToShow:rewardBasedVideo");
                RequestRewardedAd();
                SkipUnlessRewarded();
            },
        });
    }

    /// <summary>A network may tell of the reward after it has told of the end, so the question waits for the next frame.</summary>
    private void SkipUnlessRewarded()
    {
        var ended = reward;
        World.Current.Post(() =>
        {
            if (!ended.IsRewarded && ended == reward)
            {
                RewardSkip();
            }
        });
    }

    private void OnSecondRewardedFinished(AdCompletion completion)
    {
        switch (completion)
        {
            case AdCompletion.Skipped:
                Log.Info("The ad was skipped before reaching the end.");
                RewardSkip();
                break;
            case AdCompletion.Completed:
                Log.Info("The ad was successfully shown.");
                Reward();
                break;
            default:
                RewardError();
                break;
        }
    }

    /// <summary>What waits for the outcome of one card that pays. The next card brings its own.</summary>
    private sealed class Showing
    {
        public Action? Success;
        public Action? Fail;
        public Action? Skip;
        public string? Gift;

        public bool IsRewarded { get; set; }
    }
}
