namespace Engine.Motion;

public enum ParameterKind
{
    Trigger,
    Float,
    Bool,
    Int,
}

public sealed record AnimatorParameter(string Name, ParameterKind Kind);

/// <summary>
/// A state plays one clip. <paramref name="SpeedParameter"/> names a float that scales its speed.
/// </summary>
public sealed record AnimatorState(string Name, Clip Clip, float Speed = 1, string? SpeedParameter = null);

/// <summary>
/// From one state (null: from any) to another, when the trigger is set (null: when the clip has reached its end).
/// Of several that apply the first is taken.
/// </summary>
public sealed record AnimatorTransition(string? From, string To, string? Trigger);

/// <summary>States, the clips they play, and what leads from one to another. The first state is the default.</summary>
public sealed class AnimatorController
{
    public required string Name { get; init; }

    public IReadOnlyList<AnimatorParameter> Parameters { get; init; } = [];

    public required IReadOnlyList<AnimatorState> States { get; init; }

    public IReadOnlyList<AnimatorTransition> Transitions { get; init; } = [];

    internal AnimatorState? Find(string name)
    {
        for (int i = 0; i < States.Count; i++)
        {
            if (States[i].Name == name)
            {
                return States[i];
            }
        }

        return FindByClip(name);
    }

    // By itself, because its lambda would cost every call of the other some memory.
    private AnimatorState? FindByClip(string name) => States.FirstOrDefault(s => s.Clip.Name == name);
}

/// <summary>
/// Plays an <see cref="AnimatorController"/> on its object and what hangs below it. What is asked of it while it is
/// hidden happens when it is shown, after the default state has begun.
/// </summary>
[RunOrder(-500)]
public sealed class Animator : Component, IAnimated
{
    // Transitions that lead in a circle would never end.
    private const int MostTransitionsAFrame = 8;

    private readonly Dictionary<Clip, ClipRun> runs = [];
    private readonly HashSet<string> triggers = [];
    private readonly Dictionary<string, float> floats = [];
    private (string State, float? At)? asked;
    private ClipRun? run;

    /// <summary>Can be exchanged on a living object; the new one begins with its default state.</summary>
    public AnimatorController? Controller
    {
        get;
        set
        {
            field = value;
            triggers.Clear();
            if (IsActiveAndEnabled)
            {
                Begin();
            }
        }
    }

    public float Speed { get; set; } = 1;

    /// <summary>The state now playing, also within the call that activates the object.</summary>
    public AnimatorState? State { get; private set; }

    /// <summary>The speed at which the state now plays; 1 is as its clip was made.</summary>
    public float StateSpeed =>
        State is null ? 0 : Speed * State.Speed * (State.SpeedParameter is { } name ? floats.GetValueOrDefault(name, 1) : 1);

    public bool Has(string parameter)
    {
        var parameters = Controller?.Parameters;
        for (int i = 0; i < parameters?.Count; i++)
        {
            if (parameters[i].Name == parameter)
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>Stays set until a transition uses it. An unknown name does no harm.</summary>
    public void SetTrigger(string name)
    {
        if (Has(name))
        {
            triggers.Add(name);
        }
    }

    public void ResetTrigger(string name) => triggers.Remove(name);

    public void SetFloat(string name, float value) => floats[name] = value;

    /// <summary>Plays a state by name; one that already plays goes on. With a share of its length it starts there.</summary>
    public void Play(string state, float? at = null)
    {
        if (!IsActiveAndEnabled)
        {
            asked = (state, at);
        }
        else if (Controller?.Find(state) is { } wanted && (wanted != State || at is not null))
        {
            Enter(wanted, (at ?? 0) * wanted.Clip.Seconds);
        }
    }

    /// <summary>
    /// Finds what the clips move, before any of them has to begin in the middle of a song. Who is shown does it by itself;
    /// who waits in hiding has to be told.
    /// </summary>
    public void Prepare()
    {
        foreach (var state in Controller?.States ?? [])
        {
            RunOf(state.Clip);
        }
    }

    void IAnimated.Animate(float seconds)
    {
        if (Controller is null)
        {
            return;
        }

        for (int i = 0; i < MostTransitionsAFrame && Triggered() is { } next; i++)
        {
            Enter(next, 0);
        }

        if (run is not { } playing)
        {
            return;
        }

        var after = StateAfterEnd();
        playing.Step(seconds * StateSpeed, stopsAtEnd: after is not null);
        if (playing.HasEnded && after is not null && ReferenceEquals(run, playing))
        {
            float beyond = playing.Beyond;
            Enter(after, beyond);
            run?.Step(0, stopsAtEnd: false);
        }
    }

    protected internal override void OnEnable()
    {
        Object.World!.Animations.Add(this);
        Begin();
        if (asked is { } wanted)
        {
            asked = null;
            Play(wanted.State, wanted.At);
        }
    }

    protected internal override void OnDisable() => Object.World!.Animations.Remove(this);

    // All parts are there by now.
    protected internal override void Start() => Prepare();

    private void Begin()
    {
        run = null;
        State = null;
        if (Controller?.States is [var first, ..])
        {
            Enter(first, 0);
        }
    }

    private void Enter(AnimatorState state, float seconds)
    {
        State = state;
        run = RunOf(state.Clip);
        run.Start(seconds);
    }

    private ClipRun RunOf(Clip clip)
    {
        if (!runs.TryGetValue(clip, out var known))
        {
            runs[clip] = known = new ClipRun(clip, Object);
        }

        return known;
    }

    // Uses the trigger up.
    private AnimatorState? Triggered()
    {
        if (triggers.Count == 0)
        {
            return null;
        }

        var transitions = Controller!.Transitions;
        for (int i = 0; i < transitions.Count; i++)
        {
            if (transitions[i].Trigger is { } trigger && LeavesNow(transitions[i]) && triggers.Remove(trigger))
            {
                return Controller.Find(transitions[i].To);
            }
        }

        return null;
    }

    private AnimatorState? StateAfterEnd()
    {
        var transitions = Controller!.Transitions;
        for (int i = 0; i < transitions.Count; i++)
        {
            if (transitions[i].Trigger is null && LeavesNow(transitions[i]))
            {
                return Controller.Find(transitions[i].To);
            }
        }

        return null;
    }

    private bool LeavesNow(AnimatorTransition transition) => transition.From is null || transition.From == State?.Name;
}
