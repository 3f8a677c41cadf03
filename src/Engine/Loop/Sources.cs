using Engine.Audio;

namespace Engine;

/// <summary>
/// Everything that comes from outside the game. The program passes the real things; a test or the playtest tool passes
/// scripted ones, and the same game runs without window, sound card, network or clock.
/// </summary>
public sealed class Sources
{
    public required IClock Clock { get; init; }

    public required IWindow Window { get; init; }

    public required IInputSource Input { get; init; }

    public required IAudioOutput AudioOutput { get; init; }

    public required IPreferences Preferences { get; init; }

    /// <summary>The player's own files.</summary>
    public required DataFolder Data { get; init; }

    /// <summary>The game's packaged content.</summary>
    public required DataFolder Package { get; init; }

    public IWeb Web { get; init; } = new NoWeb();

    /// <summary>Tuning values from outside the program.</summary>
    public IRemoteValues Remote { get; init; } = new NoRemoteValues();

    public IApplication Application { get; init; } = new SilentApplication();

    public LogBook Log { get; init; } = new();

    public int Seed { get; init; } = 1;

    /// <summary>True when work beside the frame is done at once instead, so that a run can be repeated exactly.</summary>
    public bool RunsInline { get; init; }

    /// <summary>Does work on another thread.</summary>
    public Task RunAside(Action work)
    {
        if (!RunsInline)
        {
            return Task.Run(work);
        }

        try
        {
            work();
            return Task.CompletedTask;
        }
        catch (Exception e)
        {
            return Task.FromException(e);
        }
    }
}

public interface IClock
{
    /// <summary>A clock that only ever runs forward.</summary>
    double Seconds { get; }

    DateTime LocalDate { get; }

    DateTime UtcDate { get; }
}

public interface IWindow
{
    int Width { get; }

    int Height { get; }

    /// <summary>How high the picture may become, such as on the full screen.</summary>
    int LargestHeight => Height;

    /// <summary>The last picture showed all that belongs into it. What has to be read first may come some pictures later.</summary>
    bool IsWhole => true;
}

/// <summary>A clock that stands still until it is moved.</summary>
public sealed class ScriptedClock : IClock
{
    public double Seconds { get; set; }

    public DateTime Start { get; set; } = new(2026, 1, 5, 12, 0, 0, DateTimeKind.Utc);

    public DateTime LocalDate => Start.AddSeconds(Seconds);

    public DateTime UtcDate => Start.AddSeconds(Seconds);
}

public sealed class FixedWindow(int width, int height) : IWindow
{
    public int Width { get; set; } = width;

    public int Height { get; set; } = height;
}
