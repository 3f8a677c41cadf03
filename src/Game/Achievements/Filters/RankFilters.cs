namespace Bopster;

/// <summary>Percent. It rises and falls while a song is sung, so only the end decides.</summary>
public sealed class AccuracyFilter : CheckerFilter
{
    public float accuracy;
    public CompareMode compareModes = CompareMode.LESS_THAN;

    public override string Description => $"Accuracy {GameUtils.CompareSymbol(compareModes, TextColors.Red)} {accuracy}%";

    private string Label => $"Accuracy {GameUtils.CompareSymbol(compareModes)} {accuracy}";

    public override string LiveUpdate(MatchRecorder matchRecorder) => Line(IsMetBy(matchRecorder), $"{Label}%: {matchRecorder.Accuracy}%");

    public override string EndUpdate(FinishedSongContext context) => Line(Match(context), $"{Label}: {context.MatchRecorder.Accuracy}");

    // The record of a battle has no accuracy.
    protected override bool IsMetBy(MatchRecorder record) =>
        record is not DuelSessionRecord && GameUtils.Compare(compareModes, record.Accuracy, accuracy);
}

/// <summary>A place among the best players, which only the end of a song decides.</summary>
public abstract class RankFilter : CheckerFilter
{
    public override string Description => $"Get into {Share}";

    protected abstract string Share { get; }

    public override string LiveUpdate(MatchRecorder matchRecorder) => Line(isMet: false, Share);

    public override string EndUpdate(FinishedSongContext context) => Line(Match(context), Share);

    protected override bool IsMetBy(MatchRecorder record) => record is not DuelSessionRecord && IsReachedBy(record.Rating);

    protected abstract bool IsReachedBy(int topPercent);
}

public sealed class TopPercentFilter : RankFilter
{
    /// <summary>The rank has to be better than this.</summary>
    public float rating;

    protected override string Share => $"{rating}% of top players";

    protected override bool IsReachedBy(int topPercent) => topPercent < rating;
}

public sealed class MaxTopPercentFilter : RankFilter
{
    protected override string Share => "1% of top players";

    protected override bool IsReachedBy(int topPercent) => topPercent <= 1;
}
