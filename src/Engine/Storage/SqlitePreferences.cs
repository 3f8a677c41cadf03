using Microsoft.Data.Sqlite;

namespace Engine;

/// <summary>
/// Preferences in a database, one row a key. A write has reached the database when its call returns, so the end of the
/// process loses nothing, however sudden; a power cut loses at most the last second. Reads never touch the disk.
/// What can't be written, on a full disk or into a locked file, is tried again with later writes and at the end.
/// A copy beside it, made at each start and end, steps in when the file is damaged.
/// </summary>
public sealed class SqlitePreferences : IPreferences, IDisposable
{
    private static readonly TimeSpan LongestUnsafe = TimeSpan.FromSeconds(1);

    /// <summary>Seconds that the start of the game and a frame wait for a file that somebody else has locked.</summary>
    private const int LongestStart = 5, LongestFrame = 1;

    /// <summary>Milliseconds from a write that has failed to the next try.</summary>
    private const int BetweenTries = 10_000;

    private readonly LogBook log;
    private readonly string path;
    private readonly Dictionary<string, object> values = [];
    private readonly SqliteConnection database;
    private readonly SqliteCommand write;
    private readonly SqliteCommand delete;
    private readonly HashSet<string> unwritten = [];
    private readonly Timer saving;
    private readonly Task copying;
    private bool isOnDisk = true;
    private int isSavingDue;
    private long nextTry;

    public SqlitePreferences(string path, LogBook log)
    {
        this.log = log;
        this.path = path;
        database = Open();
        database.DefaultTimeout = LongestFrame;
        write = Command("INSERT OR REPLACE INTO preferences VALUES ($key, $value)", "$key", "$value");
        delete = Command("DELETE FROM preferences WHERE key = $key", "$key");
        saving = new Timer(_ => Settle());
        copying = Task.Run(KeepCopy);
    }

    private string CopyPath => path + ".copy";

    public int GetInt(string key, int otherwise = 0) => values.GetValueOrDefault(key) is int v ? v : otherwise;

    public float GetFloat(string key, float otherwise = 0) => values.GetValueOrDefault(key) is float v ? v : otherwise;

    public string? GetText(string key, string? otherwise = "") => values.GetValueOrDefault(key) is string v ? v : otherwise;

    public void SetInt(string key, int value) => Set(key, value);

    public void SetFloat(string key, float value) => Set(key, value);

    public void SetText(string key, string value) => Set(key, value);

    public bool Has(string key) => values.ContainsKey(key);

    public void Delete(string key)
    {
        if (values.Remove(key))
        {
            Write(key);
        }
    }

    public void Save()
    {
        WriteAll();
        Settle();
    }

    public void Dispose()
    {
        saving.Dispose();
        copying.Wait();
        nextTry = 0;
        Save();
        KeepCopy();
        write.Dispose();
        delete.Dispose();
        database.Dispose();
    }

    private static bool IsDamage(SqliteException e) => e.SqliteErrorCode is SQLitePCL.raw.SQLITE_CORRUPT or SQLitePCL.raw.SQLITE_NOTADB;

    private static void Execute(SqliteConnection connection, string sql)
    {
        using var command = connection.CreateCommand();
        command.CommandText = sql;
        command.ExecuteNonQuery();
    }

    /// <summary>Brings what was written from the log of the database into its file, and so safely onto the disk.</summary>
    private void Settle()
    {
        if (Interlocked.Exchange(ref isSavingDue, 0) == 0 || !isOnDisk)
        {
            return;
        }

        try
        {
            using var aside = OpenAside();
            Execute(aside, "PRAGMA wal_checkpoint(PASSIVE)");
        }
        catch (SqliteException e)
        {
            log.Write(LogLevel.Warning, $"The preferences are not on the disk yet: {e.Message}");
        }
    }

    private void SetAside(string mark)
    {
        string aside = $"{path}.{mark}-{DateTime.UtcNow:yyyyMMdd-HHmmss}";
        foreach (string part in (string[])["", "-wal", "-shm"])
        {
            if (File.Exists(path + part))
            {
                File.Move(path + part, aside + part, overwrite: true);
            }
        }
    }

    private SqliteConnection Open()
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
            try
            {
                return ReadAll(path);
            }
            catch (SqliteException e) when (IsDamage(e))
            {
                log.Write(LogLevel.Error, $"The preferences are damaged and set aside; their last copy takes their place: {e.Message}");
                return OpenCopy();
            }
        }
        catch (Exception e) when (e is SqliteException or IOException or UnauthorizedAccessException)
        {
            log.Write(LogLevel.Error, $"The preferences can't be kept and last only until the game ends: {e.Message}");
            isOnDisk = false;
            return ReadAll(":memory:");
        }
    }

    private SqliteConnection OpenCopy()
    {
        SetAside("damaged");
        if (File.Exists(CopyPath))
        {
            try
            {
                File.Copy(CopyPath, path);
                return ReadAll(path);
            }
            catch (SqliteException e) when (IsDamage(e))
            {
                log.Write(LogLevel.Error, $"The copy is damaged too; the game starts with no preferences: {e.Message}");
                SetAside("damaged-copy");
            }
        }

        return ReadAll(path);
    }

    private void KeepCopy()
    {
        if (!isOnDisk)
        {
            return;
        }

        try
        {
            string part = CopyPath + ".part";
            File.Delete(part);
            using var aside = OpenAside();
            using var copy = aside.CreateCommand();
            copy.CommandText = "VACUUM INTO $file";
            copy.Parameters.AddWithValue("$file", part);
            copy.ExecuteNonQuery();
            File.Move(part, CopyPath, overwrite: true);
        }
        catch (Exception e) when (e is SqliteException or IOException or UnauthorizedAccessException)
        {
            log.Write(LogLevel.Warning, $"There is no new copy of the preferences: {e.Message}");
        }
    }

    /// <summary>A connection of its own, so that a frame never waits for the disk.</summary>
    private SqliteConnection OpenAside()
    {
        SqliteConnection aside = new(database.ConnectionString);
        aside.Open();
        return aside;
    }

    private SqliteConnection ReadAll(string path)
    {
        values.Clear();
        SqliteConnection opened = new(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false, DefaultTimeout = LongestStart }.ConnectionString);
        try
        {
            opened.Open();
            Execute(opened, """
                PRAGMA journal_mode = WAL;
                PRAGMA synchronous = NORMAL;
                CREATE TABLE IF NOT EXISTS preferences (key TEXT PRIMARY KEY, value) WITHOUT ROWID;
                """);
            using var all = opened.CreateCommand();
            all.CommandText = "SELECT key, value FROM preferences";
            using var row = all.ExecuteReader();
            while (row.Read())
            {
                if (row.IsDBNull(0))
                {
                    throw new SqliteException("A value has no key.", SQLitePCL.raw.SQLITE_CORRUPT);
                }

                values[row.GetString(0)] = row.GetValue(1) switch
                {
                    long number => (int)number,
                    double number => (float)number,
                    string text => text,
                    _ => float.NaN, // The database knows no such number and keeps nothing in its place.
                };
            }

            return opened;
        }
        catch
        {
            opened.Dispose();
            throw;
        }
    }

    private SqliteCommand Command(string sql, params string[] parameters)
    {
        var command = database.CreateCommand();
        command.CommandText = sql;
        foreach (string name in parameters)
        {
            command.Parameters.Add(new SqliteParameter { ParameterName = name });
        }

        command.Prepare();
        return command;
    }

    private void Set(string key, object value)
    {
        if (!values.TryGetValue(key, out object? old) || !old.Equals(value))
        {
            values[key] = value;
            Write(key);
        }
    }

    private void Write(string key)
    {
        unwritten.Add(key);
        WriteAll();
    }

    private void WriteAll()
    {
        if (unwritten.Count == 0 || Environment.TickCount64 < nextTry)
        {
            return;
        }

        try
        {
            foreach (string key in unwritten)
            {
                var command = values.TryGetValue(key, out object? value) ? write : delete;
                command.Parameters[0].Value = key;
                if (command == write)
                {
                    command.Parameters[1].Value = value is float.NaN ? DBNull.Value : value;
                }

                command.ExecuteNonQuery();
                unwritten.Remove(key);
            }
        }
        catch (SqliteException e)
        {
            nextTry = Environment.TickCount64 + BetweenTries;
            log.Write(LogLevel.Error, $"{unwritten.Count} preferences could not be saved yet: {e.Message}");
        }

        if (Interlocked.Exchange(ref isSavingDue, 1) == 0)
        {
            saving.Change(LongestUnsafe, Timeout.InfiniteTimeSpan);
        }
    }
}
