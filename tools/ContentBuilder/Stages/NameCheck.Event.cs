using Bopster;

namespace ContentBuilder.Stages;

/// <content>The event: its landings, and what they bring home.</content>
internal sealed partial class NameCheck
{
    private void CheckEvent()
    {
        file = Path.Combine(content, "songs", "event.json");
        foreach (var week in StagePlan.Read<SongCatalogue>(file).Weeks)
        {
            Need(week.Songs.Count > 0, week.Id, "nobody can get past a landing without songs");
            foreach (var reward in week.Rewards)
            {
                string folder = reward.Type == RewardType.ArrowTheme ? "notes" : "singers";
                Need(File.Exists(Path.Combine(content, folder, reward.Id + ".json")), reward.Id, $"there is no such look in {folder}");
                NeedSprites([reward.Icon]);
            }
        }
    }
}
