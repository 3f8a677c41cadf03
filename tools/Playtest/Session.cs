using System.Diagnostics;
using Bopster;
using Engine;
using Engine.Audio;
using Engine.Platform;

namespace Playtest;

/// <summary>
/// One run of the real game with a player in it: with a window and sound where they are asked for, otherwise without any device.
/// It ends at the song's result, or when nothing moves any more.
/// </summary>
internal sealed partial class Session : IInputSource, IDisposable
{
    private const double FrameSeconds = 1.0 / 60;

    /// <summary>Game time, without that of songs, after which a run that has not reached its result is given up.</summary>
    private const double LongestRun = 400;
    private const double LongestTour = 1500;

    private const double MemoryLookSeconds = 0.1;
    private const int Megabyte = 1024 * 1024;

    private readonly Options options;
    private readonly DesktopWindow? window;
    private readonly ScriptedClock scriptedClock = new();
    private readonly ScriptedInput input = new();
    private readonly Keyboard keys;
    private readonly IPlayer player;
    private readonly Action playerTurn;
    private readonly MenuWalker walker;
    private readonly Photographer? photographer;
    private readonly Promptness? promptness;
    private readonly FrameFigures figures = new();
    private readonly List<string> screens = [];
    private readonly string dataFolder;
    private readonly SqlitePreferences preferences;
    private readonly HttpWeb web = new();
    private readonly SilentApplication application = new();
    private readonly LocalServices? services;
    private readonly World world;
    private readonly NewBadges badges;
    private readonly Stopwatch wall = new();

    private double songStartWall = double.NaN;
    private double songLastWall;
    private double songSeconds;
    private double sungSeconds;
    private double maxGap;
    private long songMemory;
    private double nextMemoryLook;
    private Report counts = new();

    public Session(Options options)
    {
        this.options = options;
        keys = new Keyboard(input);
        player = Players.Of(options);
        playerTurn = () => player.Play(Game!, Game!.musicController.GetCurrentTimePlay(), keys);
        walker = new MenuWalker(options, input);
        dataFolder = options.Data ?? Path.Combine(Path.GetTempPath(), "bopster-playtest-" + Guid.NewGuid().ToString("N"));
        if (options.Screenshots is not null || options.IsShown)
        {
            window = new DesktopWindow("Bopster", (options.Width, options.Height))
            {
                IsPaced = options.IsRealSpeed,
                IsShown = options.IsRealSpeed || options.IsShown,
            };
            promptness = options.IsRealSpeed ? new Promptness(window) : null;
            photographer = options.Screenshots is { } folder ? new Photographer(window, folder, options.IsTour || options is { IsRoad: true, Song: null } ? 20 : 1, options.CloseUp) : null;
        }

        DataFolder data = new(dataFolder);
        LogBook log = new();
        preferences = new SqlitePreferences(data.PathOf("preferences.db")!, log);
        IRemoteValues tuning = RemoteTable.Read(log, "remote.json", Folders.Content(), data);
        services = options.Services is { } answers ? new LocalServices(data, answers) : null;
        world = BopsterGame.Start(new Sources
        {
            Clock = options.IsRealSpeed ? new RealClock() : scriptedClock,
            Window = window ?? (IWindow)new FixedWindow(options.Width, options.Height),
            Input = this,
            AudioOutput = options.IsHeard ? new DeviceOutput(log) : new SilentOutput(),
            Preferences = preferences,
            Data = data,
            Package = Folders.Content(),
            Remote = services is null ? tuning : LocalServices.Over(tuning, options.UsesSlots),
            Web = services is null ? new NoWeb() : web,
            Application = application,
            Log = log,
            Seed = options.Seed,
            RunsInline = !options.IsRealSpeed,
        }, firstScene: null);
        badges = new NewBadges();
        walker.Prepare();
    }

    private static GameController? Game => GameController.THIS;

    private bool IsSongRunning => Game is { gameState: GameState.PLAYING or GameState.PAUSE_TUTORIAL };

    public Report Run()
    {
        wall.Start();
        if (window is not null)
        {
            window.Run(world, BeforeFrame, AfterFrame);
        }
        else
        {
            while (!IsOver())
            {
                BeforeFrame();
                world.Frame();
                AfterFrame();
                if (options.IsRealSpeed)
                {
                    Thread.Sleep(TimeSpan.FromSeconds(FrameSeconds));
                }
            }
        }

        return MakeReport();
    }

    /// <summary>The game asks for its input: the moment in which the player looks at the notes and acts.</summary>
    public void Read(InputFrame frame)
    {
        if (IsSongRunning)
        {
            figures.LeaveOut(playerTurn);
        }

        input.Read(frame);
        promptness?.Look(frame);
    }

    public void Dispose()
    {
        world.Dispose();
        preferences.Dispose();
        window?.Dispose();
        services?.Dispose();
        web.Dispose();
        if (options.Data is null && Directory.Exists(dataFolder))
        {
            Directory.Delete(dataFolder, recursive: true);
        }
    }

    private void BeforeFrame()
    {
        scriptedClock.Seconds += FrameSeconds;
        promptness?.BeginFrame();
        walker.Step();
        figures.Begin();
    }

    private void AfterFrame()
    {
        figures.End(IsSongRunning);
        string scene = world.Scenes.Active.Name;
        if (scene.Length > 0 && (screens.Count == 0 || screens[^1] != scene))
        {
            screens.Add(scene);
        }

        if (IsSongRunning)
        {
            MeasureSong();
        }

        if (Game is { isGameStarted: true } game)
        {
            CountHits(game);
        }

        MeasureWait();

        // A lesson stops the song; its picture is taken like that of a screen.
        bool isLesson = Game is { gameState: GameState.PAUSE_TUTORIAL };
        string state = isLesson ? "-lesson" : Game is { isGameStarted: true } && !IsSongRunning ? "-halted" : "";
        photographer?.Look(walker.ScreenName + state, IsSongRunning && !isLesson ? songSeconds : null);
        if (window is not null && IsOver())
        {
            window.Close();
        }
    }

    private void MeasureSong()
    {
        if (double.IsNaN(songStartWall))
        {
            songStartWall = wall.Elapsed.TotalSeconds;
        }

        double before = songSeconds;
        songSeconds = Game!.musicController.GetCurrentTimePlay();
        if (songSeconds > before)
        {
            sungSeconds += songSeconds - before;
            MeasureGap();
        }

        songLastWall = wall.Elapsed.TotalSeconds;
        if (songLastWall >= nextMemoryLook)
        {
            songMemory = Math.Max(songMemory, Environment.WorkingSet);
            nextMemoryLook = songLastWall + MemoryLookSeconds;
        }
    }

    private void CountHits(GameController game) => counts = new Report
    {
        Song = game.musicController.currentSong.id,
        Difficulty = LevelController.ins!.gameDifficultMode.ToString(),
        Notes = game.perfectCount + game.goodCount + game.coolCount + game.badCount + game.missCount,
        Perfect = game.perfectCount,
        Good = game.goodCount,
        Cool = game.coolCount,
        Bad = game.badCount,
        Miss = game.missCount,
        Score = game.score,
        Health = Math.Round(game.healthBar.currentHealth / game.healthBar.MAX_HEALTH, 3),
        Revivals = LevelController.ins.numRevival,
        Battle = BattleReport.Of(game),
    };

    // A note's height tells the song time that the notes show; the music knows the real one. Before the music starts or goes on,
    // the notes travel ahead of it.
    private void MeasureGap()
    {
        if (HopPlayer.ShownSeconds() is { } shownByBall)
        {
            maxGap = Math.Max(maxGap, Math.Abs(shownByBall - songSeconds));
        }

        foreach (var note in NotePlayer.NotesOnTheWay(Game!))
        {
            if (note.isTouched || Game!.gameState != GameState.PLAYING)
            {
                continue;
            }

            double shown = NotePlayer.DueSeconds(note) + (Game.PassedLine(note) / Game.boxSpeed);
            maxGap = Math.Max(maxGap, Math.Abs(shown - songSeconds));
            return;
        }
    }

    private bool IsOver() => walker.IsDone || IsLeftWaiting
        || world.Clock.RealNow - sungSeconds > (options.IsTour || options.IsRoad ? LongestTour : LongestRun);

    private Report MakeReport()
    {
        var result = DataTransaction.Instance;
        var record = result.matchRecorder;
        bool hasResult = walker.HasSeenResult && record is not null;
        using var process = Process.GetCurrentProcess();
        return player.Tell(counts with
        {
            Outcome = walker.HasSeenResult && counts.Battle is { } battle ? battle.Outcome : hasResult ? result.gameResult.ToString() : IsLeftWaiting ? Waits : null,
            LongestWaitSeconds = longestWait is { } waited ? Math.Round(waited, 2) : null,
            Accuracy = hasResult ? Math.Round(record!.Accuracy, 2) : 0,
            WonLevels = walker.WonLevels,
            Errors = [.. world.Log.Errors.Select(static e => e.Text).Where(e => services?.Causes(e) != true)],
            Collected = badges.Titles,
            Screens = screens,
            Services = services is null ? null
                : [.. services.Received.Select(static r => $"{r.Method} {r.Address} {r.Body}"), .. application.OpenedLinks.Select(static l => $"opened {l}")],
            SongSeconds = Math.Round(songSeconds, 3),
            WallSeconds = Math.Round(wall.Elapsed.TotalSeconds - (double.IsNaN(songStartWall) ? 0 : songStartWall), 3),
            FramesPerSecond = double.IsNaN(songStartWall) ? 0 : Math.Round(figures.Count / (songLastWall - songStartWall), 1),
            FrameMsP50 = Math.Round(figures.MedianMs, 4),
            FrameMsP99 = Math.Round(figures.WorstHundredthMs, 4),
            PressToPictureMs = promptness is null ? null : Math.Round(promptness.LongestMs, 1),
            SongMemoryMb = (int)(songMemory / Megabyte),
            PeakMemoryMb = (int)(process.PeakWorkingSet64 / Megabyte),
            AllocatedBytesPerFrame = Math.Round(figures.BytesPerFrame, 1),
            MostBytesInAFrame = figures.MostBytes,
            MaxMusicNoteGapMs = Math.Round(maxGap * 1000, 3),
        });
    }
}
