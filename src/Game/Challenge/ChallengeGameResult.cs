using System.Collections;

namespace Bopster;

/// <summary>The panel of a level that was sung to its end: won or lost, and how each condition came out.</summary>
public sealed class ChallengeGameResult : ZorvGameResult
{
    public Text txtGameResult = null!;

    /// <summary>A line for each condition, in place of the song's numbers.</summary>
    public Text txtConditions = null!;

    /// <summary>The road in the same scene.</summary>
    public ChallengeController challengeController = null!;

    private BaseChallenge challenge = null!;
    private ChallengeAchievement challengeAchievement = null!;

    /// <summary>The song that was just sung has won its level. Counting conditions don't stand on levels, so it may be asked again.</summary>
    public static bool IsLevelWon => DataTransaction.Instance is { gameResult: GameResultType.WIN, onFinishedSongActivity: { } finished }
        && BaseChallenge.PlayingChallengeAchievement?.Match(finished) == true;

    public void Show(BaseChallenge challenge, ChallengeAchievement challengeAchievement, FinishedSongActivity finishedSongActivity)
    {
        this.challenge = challenge;
        this.challengeAchievement = challengeAchievement;
        bool isWon = IsLevelWon;
        txtGameResult.Content = isWon ? $"<color={TextColors.Green}>WIN</color>" : $"<color={TextColors.Red}>LOSE</color>";
        txtConditions.Content = challengeAchievement.EndUpdate(new(finishedSongActivity.MatchRecorder));
        btnHome?.SetActive(true);
        btnNext?.SetActive(isWon);
        btnReplay?.SetActive(!isWon);
        btnUnlockAndNext?.SetActive(ChallengeCard.IsOffered(challenge, challengeAchievement));
        Object.SetActive(true);
    }

    /// <summary>The way goes on along the road.</summary>
    public override void OnClickBtnNext() => challengeController.Show();

    public override void OnClickBtnUnlockAndNext()
    {
        Log.Info("GET OVER GAME RESULT!!!");
        ChallengeCard.Show(challenge, challengeAchievement, challengeController);
    }

    // Everything is told at once.
    protected override IEnumerator UpdateInfo()
    {
        yield return null;
    }

    protected override void UpdateButtons()
    {
    }

    protected override void Start()
    {
    }
}
