using System.Text;
using System.Text.Json;
using Band.Notation;
using Bopster;

namespace ContentBuilder.Stages;

/// <summary>
/// The data files of stages, sceneries, singers, note skins, films and conversations. They are read as the game will read them,
/// their names are followed, and then they are copied to where the game looks for them.
/// </summary>
internal static class StagePlan
{
    /// <summary>Each of these ids stands for "nothing chosen" and must lead to a real asset.</summary>
    private static readonly string[] DefaultSingers = [SingerIds.DefaultPlayer, SingerIds.DefaultOpponent, SingerIds.DefaultCompanion];

    public static IEnumerable<BuildItem> Items(string content)
    {
        string singers = Path.Combine(content, "singers"), stages = Path.Combine(content, "stages"), sceneries = Path.Combine(stages, "sceneries");
        foreach (string id in DefaultSingers)
        {
            Need(singers, id, "singers", "the game's own default");
        }

        Need(stages, SingerIds.DefaultStage, "stages", "the game's own default");
        Need(Path.Combine(content, "notes"), SingerIds.DefaultNotes, "notes", "the game's own default");
        foreach (string file in Files(singers))
        {
            yield return Item<SingerData>(file, $"chars/{Path.GetFileName(file)}", _ => { });
        }

        foreach (string file in Files(sceneries))
        {
            yield return Item<SceneryData>(file, $"stages/{Path.GetFileName(file)}", _ => { });
        }

        foreach (var (id, file) in Stages(content))
        {
            string text = TextOfStage(content, id, file), target = $"maps/{id}.json";
            new StageCheck(content, id, file, Parse<StageData>(file, text)).Run();
            yield return new BuildItem(target, [file], [target], output => File.WriteAllText(Path.Combine(output, target), text)) { Planned = text };
        }

        foreach (SongFolder song in SongFolder.All(content).Where(song => File.Exists(song.Talk)))
        {
            yield return Item<Conversation>(song.Talk, $"maps/{song.Id}Dialogue.json", talk => talk.Check(song.Talk));
        }

        foreach (string file in Files(Path.Combine(content, "notes")))
        {
            yield return Item<NoteSkinData>(file, $"notes/{Path.GetFileName(file)}", _ => { });
        }

        foreach (string file in Files(Path.Combine(content, "films")))
        {
            yield return Item<VideoClip>(file, $"videos/{Path.GetFileName(file)}", _ => { });
        }

        foreach (string file in Files(Path.Combine(content, "texts")))
        {
            yield return Item<Conversation>(file, $"maps/{Path.GetFileName(file)}", talk => talk.Check(file));
        }
    }

    /// <summary>The stages of all songs, and those that belong to none.</summary>
    public static IEnumerable<(string Id, string File)> Stages(string content) =>
    [
        .. Files(Path.Combine(content, "stages")).Select(file => (Path.GetFileNameWithoutExtension(file), file)),
        .. SongFolder.All(content).Select(song => File.Exists(song.Stage)
            ? (song.Id, song.Stage)
            : throw new ContentException(song.Path, "", $"this folder needs the song's stage, {Path.GetFileName(song.Stage)}")),
    ];

    private static IEnumerable<string> Files(string folder) => Directory.EnumerateFiles(folder, "*.json").Order(StringComparer.Ordinal);

    private static BuildItem Item<T>(string file, string target, Action<T> check)
        where T : class
    {
        return new BuildItem(target, [file], [target], output =>
        {
            check(Read<T>(file));
            File.Copy(file, Path.Combine(output, target), overwrite: true);
        });
    }

    /// <summary>A song's stage names its moments by their place in the score; the game gets them in seconds.</summary>
    public static StageData ReadStage(string content, string id, string file) => Parse<StageData>(file, TextOfStage(content, id, file));

    public static T Read<T>(string file)
        where T : class => Parse<T>(file, File.ReadAllText(file));

    private static string TextOfStage(string content, string id, string file)
    {
        string text = File.ReadAllText(file), score = SongFolder.Of(content, id).Score;
        try
        {
            return File.Exists(score) ? new SongMoments(SongReader.Read(score)).InSeconds(text) : text;
        }
        catch (FormatException e)
        {
            throw new ContentException(file, "at", e.Message);
        }
    }

    private static T Parse<T>(string file, string text)
        where T : class
    {
        try
        {
            return DataFile.Parse<T>(Encoding.UTF8.GetBytes(text));
        }
        catch (JsonException e)
        {
            throw new ContentException(file, DataFile.WhereIn(e), e.Message);
        }
    }

    private static void Need(string folder, string id, string where, string what)
    {
        if (!File.Exists(Path.Combine(folder, id + ".json")))
        {
            throw new ContentException(where, id, $"{what} needs a file {Path.GetFileName(folder)}/{id}.json");
        }
    }
}
