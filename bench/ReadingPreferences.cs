using BenchmarkDotNet.Attributes;
using Engine;

namespace Bopster.Bench;

/// <summary>10,000 reads of preferences as a long song list makes them, and one write, which is in the database when it returns.</summary>
public class ReadingPreferences : IDisposable
{
    private const int Reads = 10_000;

    private readonly string[] keys = [.. Enumerable.Range(0, Reads).Select(i => $"score of song {i}")];
    private readonly string folder = Directory.CreateTempSubdirectory("bench").FullName;
    private SqlitePreferences preferences = null!;
    private int written;

    [GlobalSetup]
    public void SetUp()
    {
        preferences = new SqlitePreferences(Path.Combine(folder, "preferences.db"), new LogBook());
        for (int i = 0; i < Reads; i += 2)
        {
            preferences.SetInt(keys[i], i);
        }
    }

    [GlobalCleanup]
    public void Dispose()
    {
        preferences.Dispose();
        Directory.Delete(folder, recursive: true);
        GC.SuppressFinalize(this);
    }

    [Benchmark]
    public int Read()
    {
        int sum = 0;
        foreach (string key in keys)
        {
            sum += preferences.GetInt(key);
        }

        return sum;
    }

    [Benchmark]
    public void Write() => preferences.SetInt("last score", ++written);
}
