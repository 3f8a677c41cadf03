using Band.Sound;
using Bopster;
using ContentBuilder.Stages;

namespace ContentBuilder.Packs;

/// <summary>The singers that the player can be: each needs a figure, a voice for every lane, and tunes of the list that goes with them.</summary>
internal static class RosterPlan
{
    private const string Target = "CharacterConfig.json";

    public static BuildItem Item(string content, SongCatalogue tunes)
    {
        string file = Path.Combine(content, "songs", "character-test-singers.json");
        Check(content, file, tunes);
        return new BuildItem(Target, [file], [Target], output => File.Copy(file, Path.Combine(output, Target), overwrite: true));
    }

    private static void Check(string content, string file, SongCatalogue tunes)
    {
        foreach (var singer in StagePlan.Read<RosterData>(file).Singers)
        {
            Need(File.Exists(Path.Combine(content, "singers", singer.Id + ".json")), singer.Id, "there is no singer of this name");
            Need(Singers.Names.Contains(singer.Id), singer.Id, "nobody of this name has a voice");
            Need(singer.Tunes.Count > 0, singer.Id, "a singer needs a tune");
            foreach (string tune in singer.Tunes.Concat(singer.TuneTunings.Keys))
            {
                Need(tunes.Weeks.Any(week => week.Songs.Any(song => song.Id == tune)), tune, "the list of the character test has no song of this name");
            }
        }

        void Need(bool isTrue, string where, string problem)
        {
            if (!isTrue)
            {
                throw new ContentException(file, where, problem);
            }
        }
    }
}
