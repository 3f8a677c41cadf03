using System.Runtime.CompilerServices;

// All statics belong to the one game that runs.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]

namespace Bopster.Game.Tests;

/// <summary>
/// The real game without window, sound or clock of its own, stepped by hand at 60 frames a second. Its files live in a
/// folder of their own; hand the preferences of one run to the next to see what survives.
/// </summary>
internal class GameRun : IInputSource, IDisposable
{
    public const double FrameSeconds = 1.0 / 60;

    /// <summary>Notes and beats come so many seconds after their time in the chart.</summary>
    public const float HitDelay = 0.225f;

    private readonly string folder = Path.Combine(Path.GetTempPath(), "bopster-tests-" + Guid.NewGuid().ToString("N"));

    /// <param name="firstScene">Null starts with an empty scene.</param>
    public GameRun(string? firstScene = null, IPreferences? preferences = null, IRemoteValues? remote = null, IWeb? web = null,
        IAudioOutput? sound = null)
    {
        Preferences = preferences ?? new MemoryPreferences();
        Data = new DataFolder(Path.Combine(folder, "data"));
        World = BopsterGame.Start(
            new Sources
            {
                Clock = Clock,
                Window = Window,
                Input = this,
                AudioOutput = sound ?? new SilentOutput(),
                Preferences = Preferences,
                Data = Data,
                Package = Folders.Content(),
                Remote = remote ?? new NoRemoteValues(),
                Web = web ?? new NoWeb(),
                RunsInline = true,
            },
            firstScene);
    }

    public World World { get; }

    public ScriptedClock Clock { get; } = new();

    public ScriptedInput Input { get; } = new();

    /// <summary>Called once a frame, when the game asks for its input.</summary>
    public Action<ScriptedInput>? Player { get; set; }

    /// <summary>Called after each frame.</summary>
    public Action? Looks { get; set; }

    public FixedWindow Window { get; } = new(720, 1280);

    public IPreferences Preferences { get; }

    public DataFolder Data { get; }

    /// <summary>The song that is played now.</summary>
    public GameController Game => GameController.THIS!;

    public float SongTime => Game.musicController.GetCurrentTimePlay();

    public List<BoxBase> Notes => [.. Game.Notes];

    public IEnumerable<string> Log => World.Log.Recent.Select(l => l.Text);

    public IReadOnlyList<LogLine> Errors => World.Log.Errors;

    public static float DueTime(BoxBase note) => note.noteStartTime + HitDelay;

    public void Frame(double seconds = FrameSeconds)
    {
        Clock.Seconds += seconds;
        World.Frame();
        Looks?.Invoke();
    }

    public void Frames(int count = 1)
    {
        for (int i = 0; i < count; i++)
        {
            Frame();
        }
    }

    public void Seconds(double seconds) => Frames((int)Math.Ceiling((seconds / FrameSeconds) - 1e-6));

    /// <summary>Runs until something is so; fails when it isn't within some seconds of game time.</summary>
    public void Until(Func<bool> isSo, [CallerArgumentExpression(nameof(isSo))] string what = "", double within = 60)
    {
        for (double end = Clock.Seconds + within; !isSo(); Frame())
        {
            Assert.True(Clock.Seconds < end, $"It never came in {World.Scenes.Active.Name}: {what}. Errors: {string.Join("; ", Errors.Select(e => e.Text))}");
        }
    }

    /// <summary>A component on a fresh object of the active scene.</summary>
    public T Add<T>(Action<T>? setUp = null)
        where T : Component, new() => World.Scenes.Active.Add(typeof(T).Name).Add(setUp ?? (static _ => { }));

    public void Read(InputFrame frame)
    {
        Player?.Invoke(Input);
        Input.Read(frame);
    }

    public void Dispose()
    {
        World.Dispose();
        if (Directory.Exists(folder))
        {
            Directory.Delete(folder, recursive: true);
        }
    }
}
