using System.Globalization;

namespace Bopster;

/// <summary>The record of one play of one song: what was played, how it went, and when. Achievements and results read it.</summary>
public class MatchRecorder
{
    /// <summary>The lanes that were pressed, each once, in the order of their first press.</summary>
    public readonly List<int> pressedLanes = [];

    public int Score { get; set; }

    public int PerfectCount { get; set; }

    public int GoodCount { get; set; }

    public int CoolCount { get; set; }

    public int BadCount { get; set; }

    public int MissCount { get; set; }

    /// <summary>How far up the play ranks, from 1 for the best to 99; 0 until the record is complete.</summary>
    public int Rating { get; set; }

    /// <summary>Local time at which the record was completed.</summary>
    public DateTime Date { get; set; }

    public DifficultyMode Difficulty { get; set; }

    public int Week { get; set; }

    public string? WeekId { get; set; }

    public virtual GameMode GameMode { get; set; }

    /// <summary>The song was the last of its story week.</summary>
    public bool IsClearWeek { get; set; }

    public bool IsTryWeek { get; set; }

    public string? SongId { get; set; }

    /// <summary>Percent.</summary>
    public float Accuracy { get; set; }

    public bool IsWin { get; set; } = true;

    public virtual void OnPressedLane(int lane)
    {
        if (!pressedLanes.Contains(lane))
        {
            pressedLanes.Add(lane);
        }
    }

    public int CountUsedLanes() => pressedLanes.Count;

    public override string ToString() => string.Create(
        CultureInfo.InvariantCulture,
        $"accuracy: {Accuracy}, miss {MissCount}, rating {Rating}, date {GameUtils.FormatDateTime(Date)}, difficulty {Difficulty}, week {Week}, "
        + $"game mode {GameMode}, clear week {IsClearWeek}, song id {SongId}, pressed lane {CountUsedLanes()}, try week {IsTryWeek}");
}

/// <summary>The record of a battle of two. Achievements for a good rank don't count it.</summary>
public sealed class DuelSessionRecord : MatchRecorder
{
    public override GameMode GameMode => GameMode.TwoBopster;

    /// <summary>Two people press them, so they tell nothing about either.</summary>
    public override void OnPressedLane(int lane)
    {
    }
}
