namespace Bopster;

/// <summary>The panel of a level that ended when one of its conditions was broken.</summary>
public sealed class ChallengeBrokenGameResult : Component
{
    /// <summary>The conditions as they stood then.</summary>
    public Text txtContent = null!;
    public Button btnUnlockWithAds = null!;

    /// <summary>The road in the same scene.</summary>
    public ChallengeController challengeController = null!;

    private BaseChallenge challenge = null!;
    private ChallengeAchievement challengeAchievement = null!;

    public void Show(BaseChallenge challenge, ChallengeAchievement challengeAchievement, BrokeChallengeContext context)
    {
        this.challenge = challenge;
        this.challengeAchievement = challengeAchievement;
        txtContent.Content = challengeAchievement.LiveUpdate(context.MatchRecorder);
        btnUnlockWithAds.Object.SetActive(ChallengeCard.IsOffered(challenge, challengeAchievement));
        Object.SetActive(true);
    }

    public void OnUnlockByAdsButtonClicked() => ChallengeCard.Show(challenge, challengeAchievement, challengeController);

    public void OnClickBtnReplay() => GameResultSceneController.ins?.ReplayFrom(this);
}
