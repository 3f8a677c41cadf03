namespace Bopster;

/// <summary>A condition on a number that only grows while a song is sung.</summary>
public abstract class CountFilter(string label, Func<MatchRecorder, int> countIn) : CheckerFilter
{
    public CompareMode compareModes = CompareMode.LESS_THAN;

    public override string Description => $"{label} {GameUtils.CompareSymbol(compareModes, TextColors.Red)} {Target}";

    /// <summary>The number that the count is compared with; each condition has a name of its own for it.</summary>
    protected int Target { get; set; }

    public override bool IsBroke(MatchRecorder matchRecorder) => compareModes switch
    {
        CompareMode.LESS_THAN => countIn(matchRecorder) >= Target,
        CompareMode.EQUALS => countIn(matchRecorder) > Target,
        _ => false,
    };

    public override string LiveUpdate(MatchRecorder matchRecorder) =>
        Line(IsMetBy(matchRecorder), $"{label} {GameUtils.CompareSymbol(compareModes)} {Target}: {countIn(matchRecorder)}");

    protected override bool IsMetBy(MatchRecorder record) => GameUtils.Compare(compareModes, countIn(record), Target);
}

public sealed class ScoreFilter() : CountFilter("Score", static record => record.Score)
{
    public int score { get => Target; set => Target = value; }
}

/// <summary>A condition on single notes. The record of a battle counts none, and so doesn't meet it.</summary>
public abstract class NoteCountFilter(string label, Func<MatchRecorder, int> countIn) : CountFilter(label, countIn)
{
    protected override bool IsMetBy(MatchRecorder record) => record is not DuelSessionRecord && base.IsMetBy(record);
}

public sealed class PerfectFilter() : NoteCountFilter("Perfect", static record => record.PerfectCount)
{
    public int perfect { get => Target; set => Target = value; }
}

public sealed class GoodFilter() : NoteCountFilter("Good", static record => record.GoodCount)
{
    public int good { get => Target; set => Target = value; }
}

public sealed class CoolFilter() : NoteCountFilter("Cool", static record => record.CoolCount)
{
    public int cool { get => Target; set => Target = value; }
}

public sealed class MissFilter() : NoteCountFilter("Miss", static record => record.MissCount)
{
    /// <summary>Every play meets it.</summary>
    public static MissFilter UnlimitMissFilter => new() { totalMiss = int.MaxValue };

    public bool IsUnlimited => totalMiss == int.MaxValue;

    public override string Description => totalMiss < 1 ? "No miss" : base.Description;

    public int totalMiss { get => Target; set => Target = value; }
}
