namespace Bopster;

/// <summary>What a handler examines of an activity; the class tells what it is.</summary>
public interface IActivityData;

/// <summary>Something that happened in play and that others may want to know.</summary>
public interface IActivity
{
    string Id { get; }

    IActivityData Data { get; }

    /// <summary>Nobody will want it later: it goes after the first round, handled or not.</summary>
    bool DropIfUnhandled { get; }
}

public abstract class GameActivity : IActivity
{
    public string Id => field ??= Chance.Shared.NewGuid();

    public abstract IActivityData Data { get; }

    public virtual bool DropIfUnhandled => false;

    /// <summary>It comes with every hit, so the log would tell of nothing else.</summary>
    public virtual bool IsFrequent => false;
}

/// <summary>A song was won.</summary>
public sealed class FinishedSongActivity(MatchRecorder matchRecorder) : GameActivity
{
    public MatchRecorder MatchRecorder { get; } = matchRecorder;

    public override IActivityData Data => new FinishedSongContext(MatchRecorder);
}

/// <summary>A song was lost.</summary>
public sealed class GameOverActivity(MatchRecorder matchRecorder) : GameActivity
{
    public MatchRecorder MatchRecorder { get; } = matchRecorder;

    public override IActivityData Data => new FinishedSongContext(MatchRecorder);

    public override bool DropIfUnhandled => true;
}

/// <summary>
/// A play has ended, and its result is still to come. What it has earned is kept now, because the window may be closed before; the
/// outcome itself follows when the player is told.
/// </summary>
public sealed class EndedPlayActivity(GameActivity outcome) : GameActivity
{
    public GameActivity Outcome { get; } = outcome;

    public override IActivityData Data => Outcome.Data;

    public override bool DropIfUnhandled => true;
}

/// <summary>A stage animation has reached a moment that has a name.</summary>
public sealed class ActionEventActivity(ActionEvent actionEvent) : GameActivity
{
    public ActionEvent ActionEvent { get; } = actionEvent;

    public override IActivityData Data => new ActionEventContext(ActionEvent);
}

/// <summary>The play of a challenge has changed: a score, a judgement or a miss.</summary>
public sealed class PlayingChallengeSongActivity(MatchRecorder matchRecorder) : GameActivity
{
    public MatchRecorder MatchRecorder { get; } = matchRecorder;

    public override IActivityData Data => new GameSessionMessage(MatchRecorder);

    public override bool IsFrequent => true;
}

/// <summary>What is sung under conditions.</summary>
public interface IChallenge
{
    /// <summary>However the song goes on, a condition can't be met any more.</summary>
    bool IsBroke(MatchRecorder matchRecorder);

    /// <summary>Whether a finished play has met all conditions; it is then kept as won.</summary>
    bool Match(IActivity? activity);
}

/// <summary>A condition of a challenge was broken while it was played.</summary>
public sealed class BrokeChallengeActivity(IChallenge challenge, MatchRecorder matchRecorder) : GameActivity
{
    public IChallenge Challenge { get; } = challenge;

    public MatchRecorder MatchRecorder { get; } = matchRecorder;

    public override IActivityData Data => new BrokeChallengeContext(MatchRecorder, Challenge);
}

public sealed record FinishedSongContext(MatchRecorder MatchRecorder) : IActivityData;

public sealed record ActionEventContext(ActionEvent Event) : IActivityData;

public sealed record BrokeChallengeContext(MatchRecorder MatchRecorder, IChallenge Challenge) : IActivityData;

public sealed record GameSessionMessage(MatchRecorder MatchRecorder) : IActivityData
{
    /// <summary>A message about a play in which nothing has happened yet.</summary>
    public static GameSessionMessage Create() => new(new MatchRecorder());
}

/// <summary>The name of a moment that a stage animation tells of.</summary>
public sealed class ActionEvent
{
    public string eventId = "";

    public string EventId => eventId;
}
