namespace Bopster;

/// <summary>Shows beside a running song how its conditions stand.</summary>
[HandlesActivity(typeof(PlayingChallengeSongActivity))]
public sealed class ChallengeGameLiveUpdate : ActivityHandler
{
    public Text txtChallengeGameInformation = null!;

    private MatchRecorder? play;

    // A hit is reported more than once in its frame.
    private bool hasNews;

    public override void Handle(GameActivity activity) =>
        hasNews |= activity is PlayingChallengeSongActivity playing && playing.MatchRecorder == GameController.THIS?.MatchRecorder;

    protected override void LateUpdate()
    {
        if (GameController.THIS?.MatchRecorder is not { } current)
        {
            return;
        }

        if (current != play)
        {
            // Also when the song is sung again from its start.
            play = current;
            Show(GameSessionMessage.Create().MatchRecorder);
        }
        else if (hasNews)
        {
            Show(current);
        }

        hasNews = false;
    }

    private void Show(MatchRecorder matchRecorder)
    {
        if (BaseChallenge.PlayingChallengeAchievement is { } level)
        {
            txtChallengeGameInformation.Content = level.LiveUpdate(matchRecorder);
        }
    }
}
