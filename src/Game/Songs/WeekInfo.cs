namespace Bopster;

/// <summary>What the menus say of a story week; taken from its first song.</summary>
public sealed class WeekInfo
{
    public int week;
    public string weekId = "";
    public string weekName = "";
    public Sprite? iconMyPlayer;
    public Sprite? iconOP;

    /// <summary>One record for each week that has songs, in their order.</summary>
    public static List<WeekInfo> OfAllWeeks()
    {
        var level = LevelController.ins!;
        var firstSongs = Enumerable.Range(0, level.GetMaxWeekLocal() + 1).Select(week => level.GetWeekSong(week).FirstOrDefault()).OfType<Song>();
        return
        [
            .. firstSongs.Select(static first => new WeekInfo
            {
                week = first.week,
                weekId = first.weekId,
                weekName = first.singer,
                iconOP = first.opCharacterIcon,
            }),
        ];
    }
}
