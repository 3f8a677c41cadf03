using Bopster;

namespace ContentBuilder.Stages;

/// <content>The road of challenges.</content>
internal sealed partial class NameCheck
{
    private void CheckRoad(SongCatalogue catalogue)
    {
        file = Path.Combine(content, "challenge.json");
        var buoys = StagePlan.Read<ChallengeData[]>(file);
        foreach (var (where, problem) in ChallengeData.ProblemsOf(buoys))
        {
            Need(false, where, problem);
        }

        foreach (var buoy in buoys)
        {
            foreach (var (id, count) in buoy.Levels.Select(level => level.Id).Append(buoy.Id).CountBy(id => id))
            {
                Need(ContentId.IsGood(id), id, ContentId.Rule);
                Need(count == 1, id, "on one buoy every id is another one");
            }

            foreach (var level in buoy.Levels)
            {
                Need(catalogue.Weeks.Any(week => week.Songs.Any(song => song.Id == level.Song)), level.Id, $"there is no song {level.Song}");
                CheckConditions(catalogue, level.Id, level.When, isLevel: true);
            }
        }
    }
}
