namespace Bopster;

/// <summary>One week of an event and the difficulty at which it is played.</summary>
public sealed class EventWeekSetting
{
    /// <summary>From 0, as the songs of the event count their weeks.</summary>
    public int index;
    public string weekName = "";
    public DifficultyMode hardMode;
}

/// <summary>A look that a finished week of an event unlocks.</summary>
public sealed class EventReward
{
    public int weekIndex;
    public RewardType rewardType;
    public string rewardId = "";
    public string rewardName = "";
    public Sprite? rewardIcon;
    public int number = 1;

    /// <summary>The player has the rewards of this week.</summary>
    public bool IsReceived(string eventId) => Prefs.GetInt(ReceivedKey(eventId, weekIndex)) > 0;

    internal static string ReceivedKey(string eventId, int week) => $"{eventId}_reward_{week}";
}

/// <summary>The built-in event: a short story of weeks, each with its rewards. The event's id is also the name of its scene.</summary>
public sealed class EventData
{
    public string eventId = "";
    public string eventName = "";
    public List<EventReward> listEventReward = [];
    public List<EventWeekSetting> listWeekSetting = [];

    public EventWeekSetting? GetWeekSetting(int week) => listWeekSetting.Find(s => s.index == week);

    public List<EventReward> GetWeekReward(int week) => listEventReward.FindAll(r => r.weekIndex == week);

    /// <summary>Gives the player everything that a week has to give.</summary>
    public void ClaimReward(int week)
    {
        // Whoever closes the game in the middle finds the rewards waiting still.
        var rewards = GetWeekReward(week);
        rewards.ForEach(Unlock);
        rewards.ForEach(ClaimReward);
    }

    public void ClaimReward(EventReward reward)
    {
        Unlock(reward);
        Prefs.SetInt(EventReward.ReceivedKey(eventId, reward.weekIndex), 1);
    }

    private static void Unlock(EventReward reward)
    {
        string picker = reward.rewardType switch
        {
            RewardType.GirlFriend => LookKeys.Companion,
            RewardType.OpponentCharacter => LookKeys.Opponent,
            RewardType.ArrowTheme => LookKeys.Notes,
            _ => LookKeys.Singer,
        };
        Prefs.SetInt(LookKeys.Unlocked(picker, reward.rewardId), 1);
    }
}
