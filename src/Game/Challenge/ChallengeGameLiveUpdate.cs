namespace Bopster;

/// <summary>Shows beside a running song how its conditions stand.</summary>
[HandlesActivity(typeof(PlayingChallengeSongActivity))]
public sealed class ChallengeGameLiveUpdate : Component, IActivityHandler
{
    public Text txtChallengeGameInformation = null!;

    // A hit is reported more than once in its frame.
    private MatchRecorder? news;

    public string Id { get; } = Chance.Shared.NewGuid();

    public void Handle(GameActivity activity)
    {
        if (activity is PlayingChallengeSongActivity playing && playing.MatchRecorder == GameController.THIS?.MatchRecorder)
        {
            news = playing.MatchRecorder;
        }
    }

    public void Dispose() => GameActivityCenter.Instance.Live()?.Unregister(this);

    protected override void Start()
    {
        GameActivityCenter.Instance.Register(this);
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

    protected override void OnDestroy() => Dispose();

    private void Show(MatchRecorder matchRecorder)
    {
        if (BaseChallenge.PlayingChallengeAchievement is { } level)
        {
            txtChallengeGameInformation.Content = level.LiveUpdate(matchRecorder);
        }
    }
}
