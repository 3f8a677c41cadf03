using System.Text;
using Bopster;

namespace Playtest;

/// <summary>Lets people of every kind sing songs many times, on every level, and tells how exactly they did.</summary>
internal static class Crowd
{
    private static readonly string[] Levels = ["easy", "normal", "hard"];

    /// <summary>A table with a row for each song: the mean accuracy, and in brackets how many plays were lost for good.</summary>
    public static string Sing(Options options, int plays)
    {
        var columns = Levels.SelectMany(static level => Person.Names.Select(name => (Level: level, Name: name))).ToList();
        StringBuilder table = new();
        table.Append("| song |").AppendJoin("", columns.Select(static c => $" {c.Level}, {c.Name} |"));
        table.Append("\n|---|").AppendJoin("", columns.Select(static _ => "---|"));
        foreach (string song in options.Song is { } one ? [one] : AllSongs(options))
        {
            table.Append($"\n| {song} |");
            foreach (var (level, name) in columns)
            {
                table.Append($" {Tell(options with { Song = song, Difficulty = level, Player = name }, plays)} |");
            }
        }

        return table.ToString();
    }

    private static List<string> AllSongs(Options options)
    {
        using Session session = new(options);
        return [.. LevelController.ins!.listSong.Select(static s => s.id)];
    }

    private static string Tell(Options options, int plays)
    {
        double accuracy = 0;
        int lost = 0;
        for (int seed = 1; seed <= plays; seed++)
        {
            using Session session = new(options with { Seed = seed });
            var report = session.Run();
            accuracy += report.Accuracy;
            lost += report.Outcome == nameof(GameResultType.WIN) ? 0 : 1;
        }

        return $"{accuracy / plays:0}" + (lost > 0 ? $" ({lost})" : "");
    }
}
