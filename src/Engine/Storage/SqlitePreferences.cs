namespace Engine;

/// <summary>
/// Preferences in a database, one row a key. A write has reached the database when its call returns, so the end of the
/// process loses nothing, however sudden; a power cut loses at most the last second. Reads never touch the disk.
/// What can't be written, on a full disk or into a locked file, is kept in memory and tried again until it is.
/// A copy beside it, made at the start, at the end and now and then between, steps in when the file is damaged or gone.
/// </summary>
public sealed class SqlitePreferences : IPreferences, IDisposable
{
    private static readonly TimeSpan LongestUnsafe = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan BetweenTries = TimeSpan.FromSeconds(3);
    private static readonly TimeSpan BetweenCopies = TimeSpan.FromMinutes(3);

    private readonly LogBook log;
    private readonly PreferencesFile file;
    private readonly Timer tending;

    /// <summary>Held by whoever changes values or writes them.</summary>
    private readonly Lock gate = new();
    private readonly HashSet<string> unwritten = [];
    private Dictionary<string, object> values;
    private int failures;
    private bool isTendingDue;
    private long nextCopy;

    public SqlitePreferences(string path, LogBook log)
    {
        this.log = log;
        file = new PreferencesFile(path, log);
        tending = new Timer(_ => Tend());
        try
        {
            values = file.Open();
            IsNewBeginning = file.HasLostAll;
            TendIn(TimeSpan.Zero);
        }
        catch (Exception e) when (PreferencesFile.IsRefusal(e))
        {
            values = file.ReadOnly();
            Postpone(e);
        }
    }

    /// <inheritdoc/>
    public SaveTrouble Trouble { get; private set; }

    /// <inheritdoc/>
    public bool IsNewBeginning { get; }

    public int GetInt(string key, int otherwise = 0) => values.GetValueOrDefault(key) is int v ? v : otherwise;

    public float GetFloat(string key, float otherwise = 0) => values.GetValueOrDefault(key) is float v ? v : otherwise;

    public string? GetText(string key, string? otherwise = "") => values.GetValueOrDefault(key) is string v ? v : otherwise;

    public void SetInt(string key, int value) => Set(key, value);

    public void SetFloat(string key, float value) => Set(key, value);

    public void SetText(string key, string value) => Set(key, value);

    public bool Has(string key) => values.ContainsKey(key);

    public void Delete(string key) => Set(key, null);

    public void Save()
    {
        lock (gate)
        {
            WriteAll(isRetry: false);
            if (!isTendingDue || !file.IsOpen)
            {
                return;
            }
        }

        Secure(withCopy: false);
    }

    public void Dispose()
    {
        using (ManualResetEvent hasEnded = new(false))
        {
            if (tending.Dispose(hasEnded))
            {
                hasEnded.WaitOne();
            }
        }

        // A file that turns out to be damaged now is replaced by the second round.
        for (int round = 0; round == 0 || (round == 1 && unwritten.Count > 0); round++)
        {
            nextCopy = 0;
            Tend();
        }

        if (unwritten.Count > 0)
        {
            log.Write(LogLevel.Error, $"{unwritten.Count} preferences could not be saved and are lost.");
        }

        file.Close();
    }

    private void Set(string key, object? value)
    {
        lock (gate)
        {
            if (Equals(values.GetValueOrDefault(key), value))
            {
                return;
            }

            if (value is null)
            {
                values.Remove(key);
            }
            else
            {
                values[key] = value;
            }

            unwritten.Add(key);
            WriteAll(isRetry: false);
            TendIn(LongestUnsafe);
        }
    }

    /// <summary>Writes what waits for it. After a failure only the work beside the frames tries again.</summary>
    private void WriteAll(bool isRetry)
    {
        if (unwritten.Count == 0 || (failures > 0 && !isRetry))
        {
            return;
        }

        try
        {
            if (!file.IsOpen)
            {
                Join(file.Open());
            }

            foreach (string key in unwritten)
            {
                file.Write(key, values.GetValueOrDefault(key));
                unwritten.Remove(key);
            }

            if (failures > 0)
            {
                failures = 0;
                Trouble = SaveTrouble.None;
                log.Write(LogLevel.Info, "All preferences are saved again.");
            }
        }
        catch (Exception e) when (PreferencesFile.IsRefusal(e))
        {
            Postpone(e);
        }
    }

    /// <summary>The file may know more than could be read of it at the start; what was changed since then stays.</summary>
    private void Join(Dictionary<string, object> stored)
    {
        foreach (string key in unwritten)
        {
            if (values.TryGetValue(key, out object? value))
            {
                stored[key] = value;
            }
            else
            {
                stored.Remove(key);
            }
        }

        values = stored;
    }

    private void Postpone(Exception e)
    {
        if (PreferencesFile.IsDamage(e))
        {
            // Whatever has happened to the file, the values here are whole, and the next one gets them all.
            file.Close();
            unwritten.UnionWith(values.Keys);
        }

        if (failures++ == 0)
        {
            log.Write(LogLevel.Error, $"The preferences can't be saved yet: {e.Message}");
        }
        else
        {
            // What is over at the second try is no news for a player.
            Trouble = PreferencesFile.IsNoRoom(e) ? SaveTrouble.DiskIsFull : SaveTrouble.FileIsRefused;
        }

        TendIn(BetweenTries);
    }

    private void TendIn(TimeSpan wait)
    {
        if (!isTendingDue)
        {
            isTendingDue = true;
            tending.Change(wait, Timeout.InfiniteTimeSpan);
        }
    }

    /// <summary>The work beside the frames: writes again what could not be written, and sees that all is safe on the disk.</summary>
    private void Tend()
    {
        lock (gate)
        {
            isTendingDue = false;
            WriteAll(isRetry: true);
            if (!file.IsOpen)
            {
                return;
            }
        }

        Secure(withCopy: Environment.TickCount64 >= nextCopy);
    }

    /// <summary>Brings everything written safely onto the disk.</summary>
    private void Secure(bool withCopy)
    {
        try
        {
            file.Settle();
            if (withCopy)
            {
                nextCopy = Environment.TickCount64 + (long)BetweenCopies.TotalMilliseconds;
                if (!file.KeepCopy())
                {
                    nextCopy = 0;
                }
            }
        }
        catch (Exception e) when (PreferencesFile.IsDamage(e))
        {
            lock (gate)
            {
                Postpone(e);
            }
        }
        catch (Exception e) when (PreferencesFile.IsRefusal(e))
        {
            log.Write(LogLevel.Warning, $"The preferences are not on the disk yet, or without a new copy: {e.Message}");
        }
    }
}
