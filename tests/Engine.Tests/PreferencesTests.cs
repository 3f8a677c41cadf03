using System.Diagnostics;
using System.Globalization;
using Microsoft.Data.Sqlite;

namespace Engine.Tests;

[Collection("game")]
public sealed class PreferencesTests : IDisposable
{
    private const string FolderVariable = "CUT_OFF_FOLDER";

    // The process that is ended suddenly writes into the folder of the one that ends it.
    private readonly string folder = Environment.GetEnvironmentVariable(FolderVariable) ?? Directory.CreateTempSubdirectory("preferences").FullName;
    private readonly LogBook log = new();

    private string Database => Path.Combine(folder, "preferences.db");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void ValuesOfEveryKindSurviveARestart()
    {
        using (SqlitePreferences first = new(Database, log))
        {
            first.SetInt("count", int.MinValue);
            first.SetFloat("speed", 8.1f);
            first.SetFloat("whole", 3f);
            first.SetFloat("nothing", float.NaN);
            first.SetText("name", "Đêm trăng 'quoted' 🎵");
            first.SetText("empty", "");
            first.SetInt("gone", 1);
            first.Delete("gone");
        }

        using SqlitePreferences second = new(Database, log);
        Assert.Equal(int.MinValue, second.GetInt("count"));
        Assert.Equal(8.1f, second.GetFloat("speed"));
        Assert.Equal(3f, second.GetFloat("whole"));
        Assert.Equal(float.NaN, second.GetFloat("nothing"));
        Assert.Equal("Đêm trăng 'quoted' 🎵", second.GetText("name"));
        Assert.Equal("", second.GetText("empty", "other"));
        Assert.False(second.Has("gone"));
        Assert.Equal(7, second.GetInt("speed", 7));
        Assert.Null(second.GetText("count", null));
        Assert.Empty(log.Errors);
    }

    /// <summary>What the next start finds, and whether the player still has everything.</summary>
    [Theory]
    [InlineData("as it was", true)]
    [InlineData("missing", true)]
    [InlineData("empty", true)]
    [InlineData("without values", true)]
    [InlineData("cut", true)]
    [InlineData("overwritten", true)]
    [InlineData("its end overwritten", true)]
    [InlineData("a page in the wrong place", true)]
    [InlineData("killed while it was repaired", true)]
    [InlineData("damaged like its copy", false)]
    [InlineData("empty like its copy", false)]
    [InlineData("locked", true)]
    [InlineData("on a full disk", true)]
    [InlineData("missing on a full disk", true)]
    [InlineData("read-only", true)]
    public void WhateverHasHappenedToTheFileThePlayerGoesOn(string beginning, bool hasAll)
    {
        using (SqlitePreferences first = new(Database, log))
        {
            Assert.False(first.IsNewBeginning);
            for (int i = 0; i < 500; i++)
            {
                first.SetInt($"score {i}", i);
            }
        }

        byte[] whole = File.ReadAllBytes(Database);
        using (var trouble = Begin(beginning))
        {
            using SqlitePreferences second = new(Database, log);
            Assert.Equal(!hasAll, second.IsNewBeginning);
            Assert.Equal(hasAll ? 500 : 0, Enumerable.Range(0, 500).Count(i => second.GetInt($"score {i}", -1) == i));
            second.SetInt("score 7", 1000);
            trouble?.Dispose();
        }

        Assert.Empty(Directory.GetFiles(folder, "*.part"));
        if (File.Exists(Path.Combine(folder, "damaged")))
        {
            Assert.NotEmpty(log.Errors);
            Assert.Contains(Directory.GetFiles(folder, "preferences.db.damaged*"), f => File.ReadAllBytes(f).SequenceEqual(File.ReadAllBytes(Path.Combine(folder, "damaged"))));
        }

        LogBook quiet = new();
        using SqlitePreferences third = new(Database, quiet);
        Assert.Equal(1000, third.GetInt("score 7"));
        Assert.Equal(hasAll ? 499 : -1, third.GetInt("score 499", -1));
        Assert.Empty(quiet.Errors);

        IDisposable? Begin(string beginning)
        {
            switch (beginning)
            {
                case "as it was":
                    break;
                case "missing":
                    File.Delete(Database);
                    break;
                case "empty":
                    File.WriteAllText(Database, "");
                    break;
                case "without values":
                    using (SqliteConnection other = new($"Data Source={Database};Pooling=False"))
                    {
                        other.Open();
                        using var delete = other.CreateCommand();
                        delete.CommandText = "DELETE FROM preferences";
                        delete.ExecuteNonQuery();
                    }

                    break;
                case "cut":
                    Damage(Database, whole[..(whole.Length / 2)]);
                    break;
                case "overwritten":
                    Damage(Database, [.. Enumerable.Repeat((byte)0xAB, whole.Length)]);
                    break;
                case "its end overwritten":
                    Damage(Database, [.. whole[..^6000], .. new byte[6000]]);
                    break;
                case "a page in the wrong place":
                    Damage(Database, [.. whole[..8192], .. whole[4096..8192], .. whole[12288..]]);
                    break;
                case "killed while it was repaired":
                    File.Delete(Database);
                    File.WriteAllBytes(Database + ".part", whole[..5000]);
                    File.WriteAllBytes(Database + "-wal", whole);
                    break;
                case "damaged like its copy":
                    Damage(Database, whole[..5000]);
                    File.WriteAllBytes(Database + ".copy", whole[..5000]);
                    break;
                case "empty like its copy":
                    File.WriteAllText(Database, "");
                    File.WriteAllText(Database + ".copy", "");
                    break;
                case "locked":
                    SqliteConnection locking = new($"Data Source={Database};Pooling=False");
                    locking.Open();
                    using (var own = locking.CreateCommand())
                    {
                        own.CommandText = "PRAGMA locking_mode = EXCLUSIVE; BEGIN EXCLUSIVE";
                        own.ExecuteNonQuery();
                    }

                    return locking;
                case "on a full disk" when OperatingSystem.IsLinux():
                    return new FullDisk();
                case "missing on a full disk" when OperatingSystem.IsLinux():
                    File.Delete(Database);
                    return new FullDisk();
                case "read-only" when OperatingSystem.IsLinux():
                    return new ReadOnlyFolder(folder);
                default:
                    Assert.Skip("This system can't play it.");
                    break;
            }

            return null;
        }

        void Damage(string file, byte[] bytes)
        {
            File.WriteAllBytes(file, bytes);
            File.WriteAllBytes(Path.Combine(folder, "damaged"), bytes);
        }
    }

    /// <summary>A disk may lose the file under the running game, which still knows everything.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhatTheGameKnowsOutlivesItsFile(bool isCut)
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "It lets nobody delete or cut a file that is open.");
        using (SqlitePreferences first = new(Database, log))
        {
            first.SetInt("score", 1000);
            first.Save();
            foreach (string file in Directory.GetFiles(folder))
            {
                if (!isCut)
                {
                    File.Delete(file);
                }
                else if (!file.EndsWith("-shm", StringComparison.Ordinal))
                {
                    // The third one is memory that the connections share. No disk cuts that, and who does ends the process.
                    File.WriteAllText(file, "no database");
                }
            }

            first.SetInt("stars", 3);
        }

        using SqlitePreferences second = new(Database, log);
        Assert.Equal((1000, 3), (second.GetInt("score"), second.GetInt("stars")));
    }

    [Fact]
    public void AFolderMayBeNamedWithASlashAtItsEnd()
    {
        DataFolder named = new(folder + Path.DirectorySeparatorChar);
        named.WriteText("songs/own.txt", "la");

        Assert.Equal("la", new DataFolder(folder).ReadText("songs/own.txt"));
    }

    [Fact]
    public void WithoutAPlaceToWriteTheGameGoesOn()
    {
        File.WriteAllText(Path.Combine(folder, "file"), "");

        using LogFile file = new(log, new DataFolder(Path.Combine(folder, "file", "data")));
        using SqlitePreferences preferences = new(Path.Combine(folder, "file", "preferences.db"), log);
        preferences.SetInt("fresh", 1);
        preferences.Save();

        Assert.Equal(1, preferences.GetInt("fresh"));
        Assert.Single(log.Errors);
    }

    [Fact]
    public void WhatALockedFileRefusesIsSavedInTheEnd()
    {
        using (SqlitePreferences preferences = new(Database, log))
        {
            preferences.SetInt("old", 1);
            using SqliteConnection other = new($"Data Source={Database};Pooling=False");
            other.Open();
            using (other.BeginTransaction())
            {
                var waited = Stopwatch.StartNew();
                preferences.SetInt("score", 5000);
                preferences.SetText("song", "rain-check");
                preferences.Delete("old");
                Assert.InRange(waited.Elapsed.TotalSeconds, 0, 5);
                Assert.Single(log.Errors);
            }
        }

        using SqlitePreferences later = new(Database, log);
        Assert.Equal(5000, later.GetInt("score"));
        Assert.Equal("rain-check", later.GetText("song"));
        Assert.False(later.Has("old"));
        Assert.Single(log.Errors);
    }

    [Fact]
    public void AfterASuddenEndEveryWriteThatReturnedIsThere()
    {
        ProcessStartInfo start = new(Environment.ProcessPath!,
            ["-explicit", "only", "-method", $"{typeof(PreferencesTests).FullName}.{nameof(WritesUntilItIsKilled)}"])
        {
            RedirectStandardOutput = true,
            Environment = { [FolderVariable] = folder },
        };
        using var writer = Process.Start(start)!;
        string progress = Path.Combine(folder, "progress");
        var waited = Stopwatch.StartNew();
        while ((!File.Exists(progress) || new FileInfo(progress).Length < 3000) && waited.Elapsed < TimeSpan.FromSeconds(30))
        {
            Thread.Sleep(5);
        }

        writer.Kill();
        writer.WaitForExit();

        int returned = File.ReadAllLines(progress).Count(line => line.Length == 5);
        Assert.InRange(returned, 500, int.MaxValue);
        using SqlitePreferences preferences = new(Database, log);
        for (int i = 0; i < returned; i++)
        {
            Assert.Equal(i, preferences.GetInt($"int {i}", -1));
            Assert.Equal(i + 0.5f, preferences.GetFloat($"float {i}", -1));
            Assert.Equal($"{i}.5", preferences.GetText($"text {i}"));
        }

        Assert.Empty(log.Errors);
    }

    /// <summary>Runs in the process that <see cref="AfterASuddenEndEveryWriteThatReturnedIsThere"/> ends.</summary>
    [Fact(Explicit = true)]
    public void WritesUntilItIsKilled()
    {
        // As a game does it, whatever the system's language is.
        CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = CultureInfo.GetCultureInfo("vi-VN");
        using TestWorld test = new();
        using SqlitePreferences preferences = new(Database, log);
        using FileStream progress = new(Path.Combine(folder, "progress"), FileMode.Create, FileAccess.Write, FileShare.ReadWrite, bufferSize: 0);
        for (int i = 0; i < 100_000; i++)
        {
            preferences.SetInt($"int {i}", i);
            preferences.SetFloat($"float {i}", float.Parse($"{i + 0.5f}"));
            preferences.SetText($"text {i}", (i + 0.5f).ToString());
            progress.Write(System.Text.Encoding.ASCII.GetBytes($"{i:00000}\n"));
        }
    }
}
