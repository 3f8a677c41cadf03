namespace Bopster;

/// <summary>Under which names the game asks the two networks for their cards.</summary>
public sealed record AdsData
{
    public static AdsData ins { get; } = new();

    public string SECOND_ADS_ID { get; init; } = "1000001";

    public string main_banner_id { get; init; } = "gossip";

    public string main_full_video_id { get; init; } = "between";

    public string main_reward_video_id { get; init; } = "reward";

    public string main_reward_full_id { get; init; } = "reward-between";

    public string main_app_open_ad_id { get; init; } = "welcome";

    public string second_full_video_id { get; init; } = "video";

    public string second_full_reward_id { get; init; } = "rewardedVideo";
}
