namespace Bopster;

/// <summary>Judges the level that is sung: whether a condition is broken, and at the end whether all of them were met.</summary>
[HandlesActivity(typeof(PlayingChallengeSongActivity), typeof(FinishedSongActivity))]
public sealed class ChallengeEventHandler : ActivityHandler
{
    private static IChallengeEvent Tracker => TrackingHub.Instance.ChallengeTracker;

    public override void Handle(GameActivity activity)
    {
        if (BaseChallenge.PlayingChallenge is not { } challenge || BaseChallenge.PlayingChallengeAchievement is not { } level)
        {
            return;
        }

        // What was left by an earlier song says nothing about this one.
        var running = GameController.THIS?.MatchRecorder;
        if (activity is PlayingChallengeSongActivity playing && playing.MatchRecorder == running)
        {
            if (challenge.IsBroke(playing.MatchRecorder))
            {
                GameActivityCenter.Instance.PushActivity(new BrokeChallengeActivity(challenge, playing.MatchRecorder));
                Tracker.OnBrokeChallengePlaying(challenge.Id, level.Id);
            }
        }
        else if (activity is FinishedSongActivity finished && finished.MatchRecorder == running && !challenge.Match(finished))
        {
            Tracker.OnBrokeChallengeEndGame(challenge.Id, level.Id);
        }
    }
}
