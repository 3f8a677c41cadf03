using System.Collections;

namespace Engine;

/// <summary>
/// A piece of behaviour on a <see cref="SceneObject"/>. Override the callbacks that it needs; they run in this order:
/// OnWake, OnEnable, Start, then each frame FixedStep, Update, LateUpdate, and at the end OnDisable, OnDestroy.
/// Public fields are what a scene sets while it builds the object.
/// </summary>
public abstract class Component : EngineObject
{
    private bool enabled = true;

    /// <summary>The object that carries this component.</summary>
    public SceneObject Object { get; internal set; } = null!;

    public Transform Transform => Object.Transform;

    /// <summary>Switches this component alone on or off. Its routines go on.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
            {
                return;
            }

            enabled = value;
            if (IsAwake && Object.IsActive)
            {
                Lifecycle.SetEnabled(this, value);
            }
        }
    }

    /// <summary>True while the callbacks of each frame reach this component.</summary>
    public bool IsActiveAndEnabled => IsEnabledNow && !IsDestroyed;

    /// <summary>A component stands for its object wherever one is asked for, such as the parent of a new control.</summary>
    public static implicit operator SceneObject(Component component) => component.Object;

    /// <summary>What its type takes part in.</summary>
    internal ComponentKind TypeKind => field ??= ComponentKind.Of(GetType());

    internal bool IsAwake { get; set; }

    /// <summary>True between OnEnable and OnDisable.</summary>
    internal bool IsEnabledNow { get; set; }

    internal bool IsStarted { get; set; }

    internal bool IsStartPending { get; set; }

    internal bool IsMarkedForDestroy { get; set; }

    internal List<Routine>? Routines { get; set; }

    /// <summary>Runs a routine up to its first wait and returns its handle. It ends with this component, and as soon as the object is switched off.</summary>
    public Routine StartRoutine(IEnumerator steps) => Routine.Start(this, steps);

    /// <summary>Stops every routine that was started on this component.</summary>
    public void StopAllRoutines()
    {
        for (int i = (Routines?.Count ?? 0) - 1; i >= 0 && Routines is not null; i--)
        {
            if (i < Routines.Count)
            {
                Routines[i].Stop();
            }
        }
    }

    /// <summary>Removes this component alone at the end of the frame.</summary>
    public void DestroyComponent()
    {
        if (Object.World is { } world)
        {
            world.MarkForDestroy(this);
        }
        else
        {
            DestroyNow();
        }
    }

    public void DestroyNow()
    {
        if (!IsDestroyed)
        {
            Lifecycle.Remove(this);
        }
    }

    public T? Get<T>()
        where T : class => Object.Get<T>();

    public override string ToString() => $"{Object?.Name} ({GetType().Name})";

    /// <summary>Once, when the object first becomes active in a scene.</summary>
    protected internal virtual void OnWake()
    {
    }

    protected internal virtual void OnEnable()
    {
    }

    /// <summary>Once, before the first update.</summary>
    protected internal virtual void Start()
    {
    }

    /// <summary>Every 0.02 s of scaled time, as often as is due.</summary>
    protected internal virtual void FixedStep()
    {
    }

    protected internal virtual void Update()
    {
    }

    /// <summary>After updates, routines, tweens and animations of the frame.</summary>
    protected internal virtual void LateUpdate()
    {
    }

    protected internal virtual void OnDisable()
    {
    }

    protected internal virtual void OnDestroy()
    {
    }

    /// <summary>
    /// After an error in one of these callbacks or in a routine of this component. It is logged already and has ended what it
    /// happened in; here a component can see to what now never comes.
    /// </summary>
    protected internal virtual void OnError()
    {
    }
}

/// <summary>
/// Where a component type stands in wake, start and updates: lower first, 0 when absent, then by place in the hierarchy.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class RunOrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}

/// <summary>An object carries at most one component of this type; adding a second gives back the first.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class SingleAttribute : Attribute;

/// <summary>Adds the named component to the object first when it isn't there yet.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class RequiresAttribute(Type component) : Attribute
{
    public Type Component { get; } = component;
}
