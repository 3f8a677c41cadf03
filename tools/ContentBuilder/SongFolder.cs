namespace ContentBuilder;

/// <summary>What is a song's own lies in one folder, <c>songs/ID</c>, under names that are the same for every song: a copy is a song.</summary>
internal sealed record SongFolder(string Id, string Path)
{
    public string Score => System.IO.Path.Combine(Path, "score.song");

    /// <summary>Who sings where, and what happens on the stage.</summary>
    public string Stage => System.IO.Path.Combine(Path, "stage.json");

    /// <summary>What is said before the song; not every song has it.</summary>
    public string Talk => System.IO.Path.Combine(Path, "talk.json");

    public static SongFolder Of(string content, string id) => new(id, System.IO.Path.Combine(content, "songs", id));

    public static IEnumerable<SongFolder> All(string content) =>
        Directory.EnumerateDirectories(System.IO.Path.Combine(content, "songs")).Order(StringComparer.Ordinal).Select(path => new SongFolder(System.IO.Path.GetFileName(path), path));
}
