using System.Globalization;
using System.Text;
using BenchmarkDotNet.Attributes;
using Engine;

namespace Bopster.Bench;

/// <summary>A chart of 5,000 notes, many times as long as a song's, is read anew before a play. It may take 10 ms.</summary>
public class ReadingCharts : IDisposable
{
    private const int Notes = 5000;

    private readonly string folder = Directory.CreateTempSubdirectory("bench").FullName;
    private World world = null!;

    [GlobalSetup]
    public void SetUp()
    {
        StringBuilder rows = new();
        for (int i = 0; i < Notes; i++)
        {
            rows.Append(CultureInfo.InvariantCulture, $$"""{{(i > 0 ? "," : "")}}[{"note_id":{{i % 4}},"mustHitSection":true,"start_time":{{i * 0.125 + 4.615}},"length":0,"midi":45,"notes":[{"note_id":{{i % 4}},"start_time":{{i * 0.125 + 4.615}},"length":0,"vol":1}]}]""");
        }

        Directory.CreateDirectory(Path.Combine(folder, "Level"));
        File.WriteAllText(Path.Combine(folder, "Level", "long.json"), $$"""{"songName":"Long","bpm":120,"num_note":{{Notes}},"track_1":[{"speed":1,"notes":[{{rows}}]}]}""");
        world = new World(HeadlessSources.Make(new ScriptedClock(), package: new DataFolder(folder)));
        if (Read() != Notes)
        {
            throw new InvalidOperationException("The chart isn't read to its end.");
        }
    }

    [Benchmark]
    public int Read() => new LevelChartData("long", "long", null).segments.Sum(static segment => segment.notes.Count);

    [GlobalCleanup]
    public void Dispose()
    {
        world.Dispose();
        Directory.Delete(folder, recursive: true);
        GC.SuppressFinalize(this);
    }
}
