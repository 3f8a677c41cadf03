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

    /// <summary>Keeps it as collected, and as something that the player has still to be told.</summary>
    void Collect(string achievementId);

    bool IsCollected(string achievementId);

    /// <summary>It was collected, and the player knows nothing of it.</summary>
    bool IsUntold(string achievementId);

    void SetTold(string achievementId);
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
        // In this order: whenever the game is killed, what is collected will be told.
        Set(UntoldKey(achievementId), 1);
        Set(CollectedKey(achievementId), 1);
        TrackingHub.Instance.CustomGameTracker.OnCollectedAchievement(achievementId);
    }

    public bool IsCollected(string achievementId) => Get(CollectedKey(achievementId), 0) == 1;

    public bool IsUntold(string achievementId) => IsCollected(achievementId) && Get(UntoldKey(achievementId), 0) == 1;

    public void SetTold(string achievementId) => Delete(UntoldKey(achievementId));

    private static string WeekKey(int week) => $"NoMissedSongsInWeekKey_{week}";

    private static string CounterKey(string achievementId) => "AchievementCounterKey_" + achievementId;

    private static string CollectedKey(string achievementId) => "AchievementStorage_Collected_" + achievementId;

    private static string UntoldKey(string achievementId) => "AchievementStorage_Untold_" + achievementId;
}
