using System.Text.Json;

namespace Bopster;

/// <summary>Deals what a content file lists, all of it before anything comes again and never the same twice in a row.</summary>
public sealed class CardDeck<T>(string path)
    where T : class
{
    private static readonly JsonSerializerOptions Options = new(JsonSerializerDefaults.Web);

    private readonly List<T> all = Read(path);
    private readonly Queue<T> left = new();
    private T? last;

    /// <summary>The next one; none when the file is missing or damaged.</summary>
    public T? Next()
    {
        if (left.Count == 0 && all.Count > 0)
        {
            ListShuffler.Shuffle(all);
            if (all[0] == last)
            {
                (all[0], all[^1]) = (all[^1], all[0]);
            }

            all.ForEach(left.Enqueue);
        }

        return left.TryDequeue(out var next) ? last = next : null;
    }

    private static List<T> Read(string path)
    {
        try
        {
            return Resources.Load<TextAsset>(path) is { } file ? JsonSerializer.Deserialize<List<T>>(file.Text, Options) ?? [] : [];
        }
        catch (JsonException e)
        {
            Log.Error($"\"{path}\" can't be read: {e.Message}");
            return [];
        }
    }
}
