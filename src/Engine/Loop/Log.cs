namespace Engine;

public enum LogLevel
{
    Info,
    Warning,
    Error,
    Exception,
}

public readonly record struct LogLine(LogLevel Level, string Text, double Seconds);

/// <summary>
/// Takes the lines of one game. It keeps the newest ones, and all errors up to a limit, and hands each to its listeners.
/// Any thread may write.
/// </summary>
public sealed class LogBook
{
    private const int Kept = 2000;

    private readonly Lock gate = new();
    private readonly Queue<LogLine> recent = new(Kept + 1);
    private readonly List<LogLine> errors = [];

    /// <summary>Called for each line, on the thread that wrote it.</summary>
    public event Action<LogLine>? Written;

    public IReadOnlyList<LogLine> Errors
    {
        get
        {
            lock (gate)
            {
                return [.. errors];
            }
        }
    }

    public IReadOnlyList<LogLine> Recent
    {
        get
        {
            lock (gate)
            {
                return [.. recent];
            }
        }
    }

    public void Write(LogLevel level, string text)
    {
        LogLine line = new(level, text, World.SecondsNow);
        lock (gate)
        {
            recent.Enqueue(line);
            if (recent.Count > Kept)
            {
                recent.Dequeue();
            }

            if (level >= LogLevel.Error && errors.Count < Kept)
            {
                errors.Add(line);
            }
        }

        Written?.Invoke(line);
    }
}

/// <summary>Writes to the log of the running game. Without one, errors go to the standard error stream.</summary>
public static class Log
{
    public static void Info(string text) => Write(LogLevel.Info, text);

    public static void Warning(string text) => Write(LogLevel.Warning, text);

    public static void Error(string text) => Write(LogLevel.Error, text);

    public static void Exception(Exception e, object? where = null) =>
        Write(LogLevel.Exception, where is null ? e.ToString() : $"{where}: {e}");

    private static void Write(LogLevel level, string text)
    {
        if (World.LogNow is { } log)
        {
            log.Write(level, text);
        }
        else if (level >= LogLevel.Error)
        {
            Console.Error.WriteLine(text);
        }
    }
}
