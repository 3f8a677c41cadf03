using Bopster;

namespace ContentBuilder.Stages;

/// <content>The achievements, and the conditions that they share with the levels of the challenge.</content>
internal sealed partial class NameCheck
{
    private readonly HashSet<string> firedEvents = [];

    private void CheckAchievements(SongCatalogue catalogue)
    {
        file = Path.Combine(content, "achievements.json");
        var achievements = StagePlan.Read<AchievementData[]>(file);
        NeedSprites(achievements.Select(achievement => achievement.Icon));
        foreach (var (id, count) in achievements.CountBy(achievement => achievement.Id))
        {
            Need(ContentId.IsGood(id), id, ContentId.Rule);
            Need(count == 1, id, "another achievement has this id");
        }

        foreach (var achievement in achievements)
        {
            Need(achievement.When.Count > 0 || achievement.Kind == AchievementKind.Lost, achievement.Id, "without a condition any moment on a stage would earn it");
            CheckConditions(catalogue, achievement.Id, achievement.When);
        }
    }

    /// <param name="owner">The achievement or level that lists them.</param>
    /// <param name="isLevel">A level of the challenge: it shows all its conditions, and hears of nothing but its own song.</param>
    private void CheckConditions(SongCatalogue catalogue, string owner, IEnumerable<ConditionData> when, bool isLevel = false)
    {
        foreach (var condition in when)
        {
            CheckSong(condition.Song);
            CheckWeek(condition.Week ?? condition.StoryWeek?.Week);
            Need(condition.Event is null || firedEvents.Contains(condition.Event), owner, $"no stage fires an event \"{condition.Event}\"");
            Need(!isLevel || condition is { Counted: null, CountedTonight: null, Event: null, StoryWeek: null, Mode: null }, owner, "a level can't ask for this");
            if ((condition.Counted ?? condition.CountedTonight) is { } counted)
            {
                Need(counted.When.Count > 0, owner, "a count needs a condition");
                Need(counted.When.All(part => part is { Counted: null, CountedTonight: null }), owner, "a count can't count counts");
                CheckConditions(catalogue, owner, counted.When);
            }
        }

        void CheckSong(IdOrNumber? song)
        {
            string[] songs = [.. catalogue.Weeks.SelectMany(w => w.Songs).Select(s => s.Id)];
            Need(IsIn(songs, song), owner, $"there is no song {song?.Id ?? song?.Number.ToString()}");
        }

        void CheckWeek(IdOrNumber? week) =>
            Need(IsIn([.. catalogue.Weeks.Select(w => w.Id)], week), owner, $"there is no week {week?.Id ?? week?.Number.ToString()}");

        static bool IsIn(string[] ids, IdOrNumber? name) => name switch
        {
            null => true,
            { Id: { } id } => ids.Contains(id),
            { Number: var number } => number >= 0 && number < ids.Length,
        };
    }
}
