namespace Bopster;

public sealed class GameModeFilter : PlayFilter, IKeywordFilter
{
    public GameMode gameMode;

    public GameMode GameMode => gameMode;

    public override string Description => $"Finish song in {ModeName} mode";

    private string ModeName => $"<color={TextColors.Green}>{PlayMode.Of(gameMode).Title}</color>";

    public string ReplaceKeywords(string text) => text.Replace("~mode~", ModeName, StringComparison.Ordinal);

    protected override bool IsMetBy(MatchRecorder record) => record.GameMode == gameMode;
}

public sealed partial class DifficultyModeFilter : PlayFilter
{
    public DifficultyMode difficultMode;

    public override string Description => $"Play in {difficultMode} mode";

    protected override bool IsMetBy(MatchRecorder record) => record.Difficulty == difficultMode;
}

/// <summary>Exactly so many of the lanes are pressed, with or without a note.</summary>
public sealed class LimitLaneFilter : PlayFilter
{
    public int limitLane;

    public override string Description => $"Only press on {limitLane} lanes";

    protected override bool IsMetBy(MatchRecorder record) => record.CountUsedLanes() == limitLane;
}

/// <summary>The day and the hour at which the play ends. Both hours count; none of them lies beyond midnight.</summary>
public sealed class PlayAtDayOfWeekFilter : PlayFilter
{
    public DayOfWeek dayOfWeek;
    public float fromHour;
    public float toHour;

    public override string Description => $"Playing from {fromHour} to {toHour} on {dayOfWeek}";

    protected override bool IsMetBy(MatchRecorder record) =>
        record.Date.DayOfWeek == dayOfWeek && fromHour <= record.Date.Hour && toHour >= record.Date.Hour;
}
