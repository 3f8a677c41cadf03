namespace Bopster;

/// <summary>Runs the scene after a level of the road: broken, lost, or sung to its end. The play has reported itself already.</summary>
public sealed class ChallengeGameResultController : GameResultSceneController
{
    public ChallengeBrokenGameResult challengeBrokenGameResult = null!;
    public ChallengeGameResult challengeGameResult = null!;

    protected override void ShowResult()
    {
        var play = DataTransaction.Instance;
        if (BaseChallenge.PlayingChallenge is { } challenge && BaseChallenge.PlayingChallengeAchievement is { } level)
        {
            if (play is { gameResult: GameResultType.CHALLENGE_BROKEN, onBrokeChallengeContext: { } context })
            {
                challengeBrokenGameResult.Show(challenge, level, context);
                return;
            }

            if (play is { gameResult: GameResultType.WIN, onFinishedSongActivity: { } finished })
            {
                challengeGameResult.Show(challenge, level, finished);
                return;
            }
        }

        ShowGameOverScreen(play.animCustomGameOver);
    }
}
