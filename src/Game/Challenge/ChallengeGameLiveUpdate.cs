namespace Bopster;

/// <summary>Shows beside a running song how its conditions stand.</summary>
[HandlesActivity(typeof(PlayingChallengeSongActivity))]
public sealed class ChallengeGameLiveUpdate : ActivityHandler
{
    public Text txtChallengeGameInformation = null!;

    // A hit is reported more than once in its frame.
    private MatchRecorder? news;

    public override void Handle(GameActivity activity)
    {
        if (activity is PlayingChallengeSongActivity playing && playing.MatchRecorder == GameController.THIS?.MatchRecorder)
        {
            news = playing.MatchRecorder;
        }
    }

    protected override void Start()
    {
        base.Start();
        Show(GameSessionMessage.Create().MatchRecorder);
    }

    protected override void LateUpdate()
    {
        if (news is { } matchRecorder)
        {
            Show(matchRecorder);
            news = null;
        }
    }

    private void Show(MatchRecorder matchRecorder)
    {
        if (BaseChallenge.PlayingChallengeAchievement is { } level)
        {
            txtChallengeGameInformation.Content = level.LiveUpdate(matchRecorder);
        }
    }
}
