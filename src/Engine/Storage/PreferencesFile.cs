using Microsoft.Data.Sqlite;

namespace Engine;

/// <summary>
/// The database of the preferences and the copy beside it. The file counts only as a whole: one that is damaged, empty or
/// missing gives way to the copy, which is checked first and comes into its place in one move. What is damaged is set aside.
/// Where the disk refuses something, the operations throw (see <see cref="IsRefusal"/>) and leave everything as it was.
/// </summary>
internal sealed class PreferencesFile(string path, LogBook log)
{
    /// <summary>Seconds that a frame, and everything beside it, waits for a file that somebody else has locked.</summary>
    private const int LongestWait = 1;

    private const int NoRoomOnUnix = 28;
    private const int NoRoomOnWindows = unchecked((int)0x80070070);

    private SqliteConnection? database;
    private SqliteCommand? write;
    private SqliteCommand? delete;

    /// <summary>How a file is opened for reading.</summary>
    private enum Access
    {
        /// <summary>Beside other connections.</summary>
        Shared,

        /// <summary>Without the file that connections share, for which a full disk has no room.</summary>
        Alone,

        /// <summary>The bare file, whoever has locked it and even where nothing can be written. Its newest second may be missing.</summary>
        AsItLies,
    }

    public bool IsOpen => database is not null;

    /// <summary>Neither the file nor its copy could be read any more, so a new one has begun.</summary>
    public bool HasLostAll { get; private set; }

    private string CopyPath => path + ".copy";

    /// <summary>Whether the disk refused something, as against an error of the program.</summary>
    public static bool IsRefusal(Exception e) => e is SqliteException or IOException or UnauthorizedAccessException;

    public static bool IsNoRoom(Exception e) => e switch
    {
        SqliteException s => s.SqliteErrorCode == SQLitePCL.raw.SQLITE_FULL || s.SqliteExtendedErrorCode == SQLitePCL.raw.SQLITE_IOERR_SHMSIZE,
        _ => e.HResult is NoRoomOnUnix or NoRoomOnWindows,
    };

    public static bool IsDamage(Exception e) =>
        e is SqliteException { SqliteErrorCode: SQLitePCL.raw.SQLITE_CORRUPT or SQLitePCL.raw.SQLITE_NOTADB or SQLitePCL.raw.SQLITE_ERROR };

    /// <summary>Opens the file for writing, after a repair where it needs one, and returns all that it holds.</summary>
    public Dictionary<string, object> Open()
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var values = Read(path, Access.Shared);
        if (values is not { Count: > 0 })
        {
            var copied = Read(CopyPath, Access.AsItLies);
            if (values is null || copied is { Count: > 0 })
            {
                values = Replace(copied);
            }
        }

        try
        {
            database = Connect(path);
            Execute(database, "PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL");
            write = Prepare("INSERT OR REPLACE INTO preferences VALUES ($key, $value)", "$key", "$value");
            delete = Prepare("DELETE FROM preferences WHERE key = $key", "$key");
            return values;
        }
        catch
        {
            Close();
            throw;
        }
    }

    /// <summary>The best that can be had of the values where the file can't be opened for writing.</summary>
    public Dictionary<string, object> ReadOnly()
    {
        foreach (var (file, access) in ((string, Access)[])[(path, Access.Alone), (path, Access.AsItLies), (CopyPath, Access.AsItLies)])
        {
            try
            {
                if (Read(file, access) is { Count: > 0 } values)
                {
                    return values;
                }
            }
            catch (Exception e) when (IsRefusal(e))
            {
                log.Write(LogLevel.Info, $"\"{Path.GetFileName(file)}\" can't be read in this way: {e.Message}");
            }
        }

        return [];
    }

    /// <summary>Stores a value, or deletes it when it is null. It has reached the database when this returns.</summary>
    public void Write(string key, object? value)
    {
        var command = (value is null ? delete : write)!;
        command.Parameters[0].Value = key;
        if (value is not null)
        {
            command.Parameters[1].Value = value is float.NaN ? DBNull.Value : value;
        }

        command.ExecuteNonQuery();
    }

    /// <summary>Brings what was written from the log of the database into its file, and so safely onto the disk.</summary>
    public void Settle()
    {
        if (!File.Exists(path))
        {
            throw new SqliteException("The file is gone.", SQLitePCL.raw.SQLITE_CORRUPT);
        }

        using var aside = Connect(path);
        Execute(aside, "PRAGMA wal_checkpoint(PASSIVE)");
    }

    /// <summary>Copies a whole file that holds something; any other leaves the copy as it is, and the answer is false.</summary>
    public bool KeepCopy()
    {
        string part = Produce(CopyPath, part => Copy(path, Access.Shared, part));
        if (Read(part, Access.AsItLies) is { Count: > 0 })
        {
            File.Move(part, CopyPath, overwrite: true);
            return true;
        }

        File.Delete(part);
        return false;
    }

    public void Close()
    {
        write?.Dispose();
        delete?.Dispose();
        database?.Dispose();
        database = null;
    }

    private static SqliteConnection Connect(string file, Access access = Access.Shared, SqliteOpenMode mode = SqliteOpenMode.ReadWrite)
    {
        SqliteConnectionStringBuilder how = new()
        {
            DataSource = access == Access.AsItLies ? new Uri(Path.GetFullPath(file)).AbsoluteUri + "?immutable=1" : file,
            Mode = access == Access.AsItLies ? SqliteOpenMode.ReadOnly : mode,
            Pooling = false,
            DefaultTimeout = LongestWait,
        };
        SqliteConnection opened = new(how.ConnectionString);
        try
        {
            opened.Open();
            if (access == Access.Alone)
            {
                Execute(opened, "PRAGMA locking_mode = EXCLUSIVE");
            }

            return opened;
        }
        catch
        {
            opened.Dispose();
            throw;
        }
    }

    private static void Execute(SqliteConnection connection, string sql)
    {
        using var command = connection.CreateCommand();
        command.CommandText = sql;
        command.ExecuteNonQuery();
    }

    private static void Check(SqliteConnection connection)
    {
        using var check = connection.CreateCommand();
        check.CommandText = "PRAGMA integrity_check(1)";
        if (check.ExecuteScalar() is not "ok" and var fault)
        {
            throw new SqliteException($"{fault}", SQLitePCL.raw.SQLITE_CORRUPT);
        }
    }

    /// <summary>Copies a file that is whole, over a connection of its own, so that no frame waits for it.</summary>
    private static void Copy(string from, Access access, string to)
    {
        using var whole = Connect(from, access);
        Check(whole);
        using var copy = whole.CreateCommand();
        copy.CommandText = "VACUUM INTO $file";
        copy.Parameters.AddWithValue("$file", to);
        copy.ExecuteNonQuery();
    }

    /// <summary>Makes a file under another name, whole and on the disk, from where it can be moved into its place.</summary>
    private static string Produce(string target, Action<string> make)
    {
        string part = target + ".part";
        try
        {
            File.Delete(part);
            make(part);
            using var made = File.OpenHandle(part, FileMode.Open, FileAccess.ReadWrite);
            RandomAccess.FlushToDisk(made);
            return part;
        }
        catch
        {
            // Half a file must not fill what little room a disk may have left.
            File.Delete(part);
            throw;
        }
    }

    /// <summary>All values of a file; null when there is none, and with a log line when it is damaged.</summary>
    private Dictionary<string, object>? Read(string file, Access access)
    {
        // A database of no length is one that nobody has written yet, or one of which nothing is left.
        if (new FileInfo(file) is not { Exists: true, Length: > 0 })
        {
            return null;
        }

        try
        {
            using var connection = Connect(file, access);
            Check(connection);
            using var all = connection.CreateCommand();
            all.CommandText = "SELECT key, value FROM preferences";
            using var row = all.ExecuteReader();
            Dictionary<string, object> values = [];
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

            return values;
        }
        catch (SqliteException e) when (IsDamage(e))
        {
            log.Write(LogLevel.Error, $"\"{Path.GetFileName(file)}\" is damaged: {e.Message}");
            return null;
        }
    }

    /// <summary>
    /// Puts the copy, or a new file where there is none, into the place of a file that is of no use. Killed at any point, it
    /// leaves either the old file or none, and the next start does it again.
    /// </summary>
    private Dictionary<string, object> Replace(Dictionary<string, object>? copied)
    {
        string part = Produce(path, part =>
        {
            if (copied is not null)
            {
                Copy(CopyPath, Access.AsItLies, part);
                return;
            }

            using var created = Connect(part, mode: SqliteOpenMode.ReadWriteCreate);
            Execute(created, "CREATE TABLE preferences (key TEXT PRIMARY KEY, value) WITHOUT ROWID");
        });
        if (Read(part, Access.AsItLies) is not { } values || values.Count != (copied?.Count ?? 0))
        {
            throw new IOException("The disk does not keep what is written to it.");
        }

        if (copied is not null)
        {
            log.Write(LogLevel.Warning, $"The copy of the preferences takes their place: {values.Count} values of {File.GetLastWriteTime(CopyPath):yyyy-MM-dd HH:mm}.");
        }
        else
        {
            // Only of a file that holds something is a copy made, so one of no length is all that is left of it.
            HasLostAll = File.Exists(CopyPath) || new FileInfo(path) is { Exists: true, Length: > 0 };
            SetAside(CopyPath);
        }

        // An old log of changes would be played back into the new file.
        SetAside(path);
        File.Move(part, path);
        return values;
    }

    private static void SetAside(string file)
    {
        string aside = $"{file}.damaged-{DateTime.UtcNow:yyyyMMdd-HHmmss}";
        foreach (string part in (string[])["", "-wal", "-shm"])
        {
            if (new FileInfo(file + part) is { Exists: true } old)
            {
                if (old.Length > 0)
                {
                    old.MoveTo(aside + part, overwrite: true);
                }
                else
                {
                    old.Delete();
                }
            }
        }
    }

    private SqliteCommand Prepare(string sql, params string[] parameters)
    {
        var command = database!.CreateCommand();
        command.CommandText = sql;
        foreach (string name in parameters)
        {
            command.Parameters.Add(new SqliteParameter { ParameterName = name });
        }

        command.Prepare();
        return command;
    }
}
