namespace Engine.Tests;

/// <summary>A game without window, sound or clock of its own, stepped by hand at 60 frames a second.</summary>
internal sealed class TestWorld : IDisposable
{
    public const double FrameSeconds = 1.0 / 60;

    private readonly string folder = Path.Combine(Path.GetTempPath(), "engine-tests-" + Guid.NewGuid().ToString("N"));

    public TestWorld(Audio.IAudioOutput? audio = null, int seed = 1)
    {
        World = new World(new Sources
        {
            Clock = Clock,
            Window = Window,
            Input = Input,
            AudioOutput = audio ?? new Audio.SilentOutput(),
            Preferences = new MemoryPreferences(),
            Data = new DataFolder(Path.Combine(folder, "data")),
            Package = new DataFolder(Path.Combine(folder, "package")),
            Seed = seed,
            RunsInline = true,
        });
        World.Frame();
    }

    public World World { get; }

    public ScriptedClock Clock { get; } = new();

    public ScriptedInput Input { get; } = new();

    public FixedWindow Window { get; } = new(720, 1280);

    public Scene Scene => World.Scenes.Active;

    public IReadOnlyList<LogLine> Errors => World.Log.Errors;

    /// <summary>The memory that some work takes in every round. The runtime itself takes something now and then.</summary>
    public static long LeastBytes(Action work)
    {
        const int Rounds = 3;
        long least = long.MaxValue;
        for (int round = 0; round < Rounds; round++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            work();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }

        return least;
    }

    public void Frames(int count = 1)
    {
        for (int i = 0; i < count; i++)
        {
            Clock.Seconds += FrameSeconds;
            World.Frame();
        }
    }

    public void Seconds(double seconds) => Frames((int)Math.Ceiling((seconds / FrameSeconds) - 1e-6));

    public void Dispose()
    {
        World.Dispose();
        if (Directory.Exists(folder))
        {
            Directory.Delete(folder, recursive: true);
        }
    }
}

