namespace Bopster;

/// <summary>Judges the level that is sung: whether a condition is broken, and at the end whether all of them were met.</summary>
[HandlesActivity(typeof(PlayingChallengeSongActivity))]
public sealed class ChallengeEventHandler : ActivityHandler
{
    private static IChallengeEvent Tracker => TrackingHub.Instance.ChallengeTracker;

    /// <summary>Whether a song that has ended has won its level, which is then kept.</summary>
    public static bool Judge(FinishedSongActivity finished)
    {
        if (BaseChallenge.PlayingChallenge is not { } challenge || BaseChallenge.PlayingChallengeAchievement is not { } level)
        {
            return false;
        }

        bool isWon = challenge.Match(finished);
        if (!isWon)
        {
            Tracker.OnBrokeChallengeEndGame(challenge.Id, level.Id);
        }

        return isWon;
    }

    public override void Handle(GameActivity activity)
    {
        // What was left by an earlier song says nothing about this one.
        if (activity is PlayingChallengeSongActivity playing && playing.MatchRecorder == GameController.THIS?.MatchRecorder
            && BaseChallenge.PlayingChallenge is { } challenge && BaseChallenge.PlayingChallengeAchievement is { } level
            && challenge.IsBroke(playing.MatchRecorder))
        {
            GameActivityCenter.Instance.PushActivity(new BrokeChallengeActivity(challenge, playing.MatchRecorder));
            Tracker.OnBrokeChallengePlaying(challenge.Id, level.Id);
        }
    }
}
