/*
 * Turns each entry of a when list into one filter, in the order of the list. The first pattern
 * that fits decides, so an entry that sets two properties yields only the filter of the upper one.
 * Counted entries carry a list of their own, which goes through the same reading again.
 */
namespace Bopster;

/// <summary>Makes the conditions that the data files list in their <c>when</c>. A new kind of condition gets its line here.</summary>
internal static class Conditions
{
    /// <summary>
    /// An empty list gives no filters, and MeetsAllFilters is then true for whatever happens. One
    /// entry that fits no pattern throws, and the whole list is lost with it.
    /// </summary>
    public static BaseAchievementFilter[] Read(IEnumerable<ConditionData> when) => [.. when.Select(Read)];

    /// <summary>
    /// The order matters for Top: 1 has to be tested before the general pattern, which would take
    /// it too. So 1 makes a MaxTopPercentFilter, and 5 a TopPercentFilter with rating 5.
    /// </summary>
    private static BaseAchievementFilter Read(ConditionData condition) => condition switch
    {
        { Perfect: { } limit } => new PerfectFilter { perfect = limit.Number, compareModes = limit.Mode },
        { Good: { } limit } => new GoodFilter { good = limit.Number, compareModes = limit.Mode },
        { Cool: { } limit } => new CoolFilter { cool = limit.Number, compareModes = limit.Mode },
        { Score: { } limit } => new ScoreFilter { score = limit.Number, compareModes = limit.Mode },
        { Misses: { } limit } => Misses(limit),
        { Accuracy: { } limit } => new AccuracyFilter { accuracy = limit.Number, compareModes = limit.Mode },
        { Top: 1 } => new MaxTopPercentFilter(),
        { Top: { } rank } => new TopPercentFilter { rating = rank },
        { Mode: { } mode } => new GameModeFilter { gameMode = mode },
        { Difficulty: { } difficulty } => new DifficultyModeFilter { difficultMode = difficulty },
        { Lanes: { } lanes } => new LimitLaneFilter { limitLane = lanes },
        { PlayedOn: { } time } => new PlayAtDayOfWeekFilter { dayOfWeek = time.Day, fromHour = time.From, toHour = time.To },
        { Event: { } name } => new ActionEventFilter { eventId = name },
        { Song: { } song } => new SongFilter { targetSpecificSong = song.Id is not null, songId = song.Id ?? "", songIndex = song.Number },
        { Week: { } week } => Week(week),
        { StoryWeek: { } all } => new StoryModeWeekFilter { weekFilter = Week(all.Week), missFilter = all.Misses is { } limit ? Misses(limit) : MissFilter.UnlimitMissFilter },
        { Counted: { } counted } => Count(new NoneVolatineCountableFilter(), counted),
        { CountedTonight: { } counted } => Count(new VolatineCountableFilter(), counted),
        _ => throw new NotSupportedException($"No line here makes a filter of {condition}."),
    };

    private static MissFilter Misses(Comparison<int> limit) => new() { totalMiss = limit.Number, compareModes = limit.Mode };

    /// <summary>
    /// Without an id the flag stays false, and only the number tells the week.
    /// </summary>
    private static WeekFilter Week(IdOrNumber week) => new() { useWeekId = week.Id is not null, weekId = week.Id ?? "", week = week.Number };

    /// <summary>
    /// Fills the filter that the caller chose and hands the same one back, so both ways of counting
    /// share these steps.
    /// </summary>
    private static BaseCountableFilter Count(BaseCountableFilter filter, CountedData counted)
    {
        (filter.compareModes, filter.count, filter.targets) = (counted.Times.Mode, counted.Times.Number, Read(counted.When));
        return filter;
    }
}
