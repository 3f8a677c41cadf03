namespace Bopster;

/// <summary>A condition on a number that only grows while a song is sung.</summary>
public abstract class CountFilter : CheckerFilter
{
    public CompareMode compareModes = CompareMode.LESS_THAN;

    public override string Description => $"{Label} {GameUtils.CompareSymbol(compareModes, TextColors.Red)} {Target}";

    protected abstract string Label { get; }

    protected abstract int Target { get; }

    public override bool IsBroke(MatchRecorder matchRecorder) => compareModes switch
    {
        CompareMode.LESS_THAN => CountIn(matchRecorder) >= Target,
        CompareMode.EQUALS => CountIn(matchRecorder) > Target,
        _ => false,
    };

    public override string LiveUpdate(MatchRecorder matchRecorder) =>
        Line(IsMetBy(matchRecorder), $"{Label} {GameUtils.CompareSymbol(compareModes)} {Target}: {CountIn(matchRecorder)}");

    protected override bool IsMetBy(MatchRecorder record) => GameUtils.Compare(compareModes, CountIn(record), Target);

    protected abstract int CountIn(MatchRecorder record);
}

public sealed class ScoreFilter : CountFilter
{
    public int score;

    protected override string Label => "Score";

    protected override int Target => score;

    protected override int CountIn(MatchRecorder record) => record.Score;
}

/// <summary>A condition on single notes. The record of a battle counts none, and so doesn't meet it.</summary>
public abstract class NoteCountFilter : CountFilter
{
    protected override bool IsMetBy(MatchRecorder record) => record is not DuelSessionRecord && base.IsMetBy(record);
}

public sealed class PerfectFilter : NoteCountFilter
{
    public int perfect;

    protected override string Label => "Perfect";

    protected override int Target => perfect;

    protected override int CountIn(MatchRecorder record) => record.PerfectCount;
}

public sealed class GoodFilter : NoteCountFilter
{
    public int good;

    protected override string Label => "Good";

    protected override int Target => good;

    protected override int CountIn(MatchRecorder record) => record.GoodCount;
}

public sealed class CoolFilter : NoteCountFilter
{
    public int cool;

    protected override string Label => "Cool";

    protected override int Target => cool;

    protected override int CountIn(MatchRecorder record) => record.CoolCount;
}

public sealed class MissFilter : NoteCountFilter
{
    public int totalMiss;

    /// <summary>Every play meets it.</summary>
    public static MissFilter UnlimitMissFilter => new() { totalMiss = int.MaxValue };

    public override string Description => totalMiss < 1 ? "No miss" : base.Description;

    protected override string Label => "Miss";

    protected override int Target => totalMiss;

    protected override int CountIn(MatchRecorder record) => record.MissCount;
}
