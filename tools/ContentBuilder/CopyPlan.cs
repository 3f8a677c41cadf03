namespace ContentBuilder;

/// <summary>
/// Content that the game reads as it was written: every JSON file in the listed folders goes to the place where the game
/// looks for it. A file with a mistake stops the build here, not the game later.
/// </summary>
internal static class CopyPlan
{
    private static readonly (string From, string To)[] Folders =
    [
        ("", ""),
        ("cards", "cards"),
    ];

    public static IEnumerable<BuildItem> Items(string content) =>
        from folder in Folders
        let source = Path.Combine(content, folder.From)
        where Directory.Exists(source)
        from path in Directory.GetFiles(source, "*.json").Order(StringComparer.Ordinal)
        let name = Path.Combine(folder.To, Path.GetFileName(path)).Replace('\\', '/')
        select new BuildItem($"copy {name}", [path], [name], output => Copy(path, name, output));

    private static void Copy(string path, string name, string output)
    {
        byte[] bytes = File.ReadAllBytes(path);
        try
        {
            System.Text.Json.JsonDocument.Parse(bytes, new() { CommentHandling = System.Text.Json.JsonCommentHandling.Skip }).Dispose();
        }
        catch (System.Text.Json.JsonException e)
        {
            throw new ContentException(path, $"line {e.LineNumber + 1}", e.Message);
        }

        File.WriteAllBytes(Path.Combine(output, name), bytes);
    }
}
