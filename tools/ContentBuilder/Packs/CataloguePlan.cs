using System.Text.Json;
using Band.Notation;
using Bopster;

namespace ContentBuilder.Packs;

/// <summary>The lists of songs: checked, and completed with what the scores know.</summary>
internal static class CataloguePlan
{
    private const string Main = "catalogue.json";
    private const string CharacterTest = "character-test.json";

    /// <summary>Lists that sing songs of the main one in another way.</summary>
    private static readonly (string Source, string Target)[] others = [(CharacterTest, "SongDataCharacterTest.json"), ("event.json", "songs/event.json")];

    public static SongCatalogue Read(string content) => ReadFile(FileOf(content, Main));

    public static IEnumerable<BuildItem> Items(string content, SongCatalogue catalogue)
    {
        Check(content, catalogue);
        yield return Item(content, Main, "songs/" + Main, catalogue);
        foreach (var (source, target) in others)
        {
            var other = ReadFile(FileOf(content, source));
            CheckOther(FileOf(content, source), other, catalogue);
            yield return Item(content, source, target, other);
        }

        yield return RosterPlan.Item(content, ReadFile(FileOf(content, CharacterTest)));
    }

    private static SongCatalogue ReadFile(string file)
    {
        try
        {
            return DataFile.Parse<SongCatalogue>(File.ReadAllBytes(file));
        }
        catch (JsonException e)
        {
            throw new ContentException(file, DataFile.WhereIn(e), e.Message);
        }
    }

    private static BuildItem Item(string content, string source, string target, SongCatalogue catalogue)
    {
        string[] scores = [.. catalogue.Weeks.SelectMany(w => w.Songs).Select(s => ScoreOf(content, s.Id))];
        return new BuildItem(target, [FileOf(content, source), .. scores], [target], output =>
        {
            var complete = catalogue with
            {
                Weeks = [.. catalogue.Weeks.Select(w => w with { Songs = [.. w.Songs.Select(s => Complete(content, s))] })],
            };
            File.WriteAllBytes(Path.Combine(output, target), DataFile.ToBytes(complete));
        });
    }

    private static SongEntry Complete(string content, SongEntry song)
    {
        var score = SongReader.Read(ScoreOf(content, song.Id));
        return song with { Title = score.Title, Vocals = score.HasVocalTrack, SidesSwapped = score.SidesSwapped };
    }

    private static void CheckOther(string file, SongCatalogue other, SongCatalogue catalogue)
    {
        foreach (var song in other.Weeks.SelectMany(w => w.Songs))
        {
            // A pack is named by the week that a song has in the main list.
            if (!catalogue.Weeks.Any(w => w.Songs.Any(s => s.Id == song.Id && !s.Packed)))
            {
                throw new ContentException(file, song.Id, "the main catalogue has no song of this name that comes with the game");
            }
        }
    }

    private static void Check(string content, SongCatalogue catalogue)
    {
        string file = FileOf(content, Main);
        string[] ids = [.. catalogue.Weeks.SelectMany(w => w.Songs).Select(s => s.Id)];
        string[] folders = [.. SongFolder.All(content).Select(song => song.Id)];
        foreach (string id in ids)
        {
            Need(ContentId.IsGood(id), id, ContentId.Rule);
            Need(folders.Contains(id), id, "there is no folder of this name with the song's score");
            Need(ids.Count(other => other.EndsWith(id, StringComparison.Ordinal)) == 1, id, "no id may be the end of another");
        }

        foreach (string folder in folders.Except(ids))
        {
            Need(false, folder, "this song is missing in the catalogue");
        }

        foreach (string id in catalogue.New)
        {
            Need(ids.Contains(id), id, "no song of this name can be new");
        }

        Need(catalogue.AfterStory.Length == 0 || catalogue.Weeks.Any(w => w.Songs.Any(s => s.Id == catalogue.AfterStory && !s.Story)), "afterStory",
            "this is a song with \"story\": false, which the end of the story opens");

        foreach (var week in catalogue.Weeks)
        {
            Need(week.Songs.Any(s => s.Story && s.NoteUp) || !week.Songs.Any(s => s.Story), week.Id, "a story week needs a song that both stories can play");
        }

        void Need(bool isTrue, string where, string problem)
        {
            if (!isTrue)
            {
                throw new ContentException(file, where, problem);
            }
        }
    }

    private static string FileOf(string content, string name) => Path.Combine(content, "songs", name);

    private static string ScoreOf(string content, string id) => SongFolder.Of(content, id).Score;
}
