using System.Globalization;

namespace Engine;

/// <summary>
/// Writes the lines of a log into "log.txt" of a folder. At each start, and when it is full, the file becomes
/// "log-before.txt", so the two never grow beyond their limit. Where it can't write, the game goes on without the file.
/// </summary>
public sealed class LogFile : IDisposable
{
    private const long MostBytes = 1_000_000;

    /// <summary>Lines reach the disk together, at the latest after so long; errors do so at once.</summary>
    private static readonly TimeSpan LongestBuffered = TimeSpan.FromSeconds(1);

    private readonly LogBook book;
    private readonly string path;
    private readonly Lock gate = new();
    private readonly Timer flushing;
    private StreamWriter? writer;
    private bool isFlushDue;

    public LogFile(LogBook book, DataFolder folder)
    {
        this.book = book;
        path = Path.Combine(folder.Root, "log.txt");
        flushing = new Timer(_ => Try(Flush));
        book.Written += Write;
        Try(Open);
    }

    public void Dispose()
    {
        book.Written -= Write;
        flushing.Dispose();
        Try(() =>
        {
            writer?.Dispose();
            writer = null;
        });
    }

    private void Open()
    {
        writer?.Dispose();
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        if (File.Exists(path))
        {
            File.Move(path, Path.Combine(Path.GetDirectoryName(path)!, "log-before.txt"), overwrite: true);
        }

        writer = new(path);
    }

    private void Write(LogLine line) => Try(() =>
    {
        if (writer is not null)
        {
            if (writer.BaseStream.Position > MostBytes)
            {
                Open();
            }

            writer.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{line.Seconds,9:0.000} {line.Level}: {line.Text}"));
            if (line.Level >= LogLevel.Error)
            {
                Flush();
            }
            else if (!isFlushDue)
            {
                isFlushDue = true;
                flushing.Change(LongestBuffered, Timeout.InfiniteTimeSpan);
            }
        }
    });

    private void Flush()
    {
        isFlushDue = false;
        writer?.Flush();
    }

    // A full disk must not become an error of whoever wrote the line.
    private void Try(Action work)
    {
        try
        {
            lock (gate)
            {
                work();
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            writer = null;
            book.Written -= Write;
            book.Write(LogLevel.Warning, $"The log is not kept in a file: {e.Message}");
        }
    }
}
