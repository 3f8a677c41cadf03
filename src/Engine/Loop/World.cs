using System.Globalization;
using Engine.Audio;

namespace Engine;

/// <summary>
/// One running game: its scenes, clocks and everything that happens in a frame. A process can run many, one after
/// another; <see cref="Current"/> is the one that runs now, and all static entrances of the engine lead to it.
/// </summary>
public sealed partial class World : IDisposable
{
    private static World? current;
    private static int runs;

    public World(Sources sources)
    {
        // Numbers are read and shown alike everywhere: "8.5" must not be read as 85 where people write a comma.
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.DefaultThreadCurrentUICulture = CultureInfo.InvariantCulture;
        CultureInfo.CurrentCulture = CultureInfo.CurrentUICulture = CultureInfo.InvariantCulture;
        current?.Dispose();
        Run = ++runs;
        Sources = sources;
        Log = sources.Log;
        Clock = new FrameClock(sources.Clock);

        // Not before it has its clock, which other threads ask for the time of what they write into the log.
        current = this;
        Chance = new Chance(sources.Seed);
        Routines = new RoutineRunner();
        Tweens = new TweenRunner(this);
        Animations = new Motion.AnimationRunner(Clock);
        Scenes = new Scenes(this);
        Resources = new ResourceStore(sources);
        Screen = new Screen(sources.Window);
        Screen.Resized += () => Canvases.ForEach(static canvas => canvas.Place());
        Input = new InputState(this, sources.Input);
        Audio = new Audio.AudioMixer(sources.AudioOutput);
        phases = Phases;
    }

    public static World Current => current ?? throw new InvalidOperationException("No game is running.");

    public static bool IsRunning => current is not null;

    /// <summary>Counts the games of this process; a value of another run is stale.</summary>
    public int Run { get; }

    public Sources Sources { get; }

    public LogBook Log { get; }

    public FrameClock Clock { get; }

    public Chance Chance { get; }

    public Scenes Scenes { get; }

    public ResourceStore Resources { get; }

    public Screen Screen { get; }

    public InputState Input { get; }

    public Audio.AudioMixer Audio { get; }

    /// <summary>True from the moment in which the game begins to end, before the last objects go.</summary>
    public bool IsQuitting { get; private set; }

    /// <summary>While there is one, only this surface and the real clock run; the picture of the game stays.</summary>
    public IFreezingSurface? FrozenBy { get; private set; }

    internal RoutineRunner Routines { get; }

    internal TweenRunner Tweens { get; }

    internal Contacts Contacts { get; } = new();

    internal Motion.AnimationRunner Animations { get; }

    /// <summary>The canvases now shown; those that stand before the camera follow it at the end of the frame.</summary>
    internal List<UI.Canvas> Canvases { get; } = [];

    internal UI.LayoutQueue Layout { get; } = new();

    /// <summary>Real seconds since the running game began; any thread may ask.</summary>
    internal static double SecondsNow => current?.Clock.RealNow ?? 0;

    /// <summary>The log of the running game, if there is one; any thread may ask, also while the game ends.</summary>
    internal static LogBook? LogNow => current?.Log;

    /// <summary>Stops the game in its place until the surface says that it is done.</summary>
    /// <param name="tune">Heard meanwhile, while everything else is silent.</param>
    public void Freeze(IFreezingSurface surface, AudioClip? tune = null, float volume = 1)
    {
        if (FrozenBy is not null)
        {
            throw new InvalidOperationException("The game is frozen already; the surface that did it has to end first.");
        }

        FrozenBy = surface;
        Audio.Suspend(tune, volume);
    }

    public void Dispose()
    {
        if (IsQuitting)
        {
            return;
        }

        IsQuitting = true;
        Scenes.EndAll();
        Audio.Dispose();
        if (current == this)
        {
            current = null;
        }
    }
}
