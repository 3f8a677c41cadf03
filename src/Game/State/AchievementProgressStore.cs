namespace Bopster;

/// <summary>What achievements and their filters remember between plays.</summary>
public interface IAchievementStore : IPrefsStore
{
    /// <summary>Songs of a story week that were finished without a miss. Every achievement shares the week's list.</summary>
    IReadOnlyList<string> GetNoMissedSongsInWeek(string achievementId, int week);

    /// <summary>Adds a song and returns the week's list without repeats.</summary>
    IReadOnlyList<string> SaveNoMissedStoryModeSong(string achievementId, int week, string? songId);

    void RemoveMissedStoryModeSong(string achievementId, int week, string? songId);

    int GetCounter(string achievementId);

    void Increment(string achievementId);

    void Collect(string achievementId);

    bool IsCollected(string achievementId);
}

public sealed class AchievementProgressStore : PrefsStoreBase, IAchievementStore
{
    public IReadOnlyList<string> GetNoMissedSongsInWeek(string achievementId, int week) =>
        Get(WeekKey(week), "").Split(',', StringSplitOptions.RemoveEmptyEntries);

    public IReadOnlyList<string> SaveNoMissedStoryModeSong(string achievementId, int week, string? songId)
    {
        var songs = GetNoMissedSongsInWeek(achievementId, week);
        if (string.IsNullOrEmpty(songId))
        {
            return songs;
        }

        string[] all = [.. songs.Append(songId).Distinct()];
        Set(WeekKey(week), string.Join(',', all));
        return all;
    }

    public void RemoveMissedStoryModeSong(string achievementId, int week, string? songId)
    {
        if (!string.IsNullOrEmpty(songId))
        {
            Set(WeekKey(week), string.Join(',', GetNoMissedSongsInWeek(achievementId, week).Where(s => s != songId)));
        }
    }

    public int GetCounter(string achievementId) => Get(CounterKey(achievementId), 0);

    public void Increment(string achievementId) => Set(CounterKey(achievementId), GetCounter(achievementId) + 1);

    public void Collect(string achievementId)
    {
        Set(CollectedKey(achievementId), 1);
        TrackingHub.Instance.CustomGameTracker.OnCollectedAchievement(achievementId);
    }

    public bool IsCollected(string achievementId) => Get(CollectedKey(achievementId), 0) == 1;

    private static string WeekKey(int week) => $"NoMissedSongsInWeekKey_{week}";

    private static string CounterKey(string achievementId) => "AchievementCounterKey_" + achievementId;

    private static string CollectedKey(string achievementId) => "AchievementStorage_Collected_" + achievementId;
}
