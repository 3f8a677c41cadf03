namespace Engine;

/// <summary>A piece of work that goes on over several frames; routines can wait for it.</summary>
public abstract class Operation
{
    /// <summary>From 0 to 1.</summary>
    public virtual float Progress { get; protected internal set; }

    public bool IsDone { get; protected internal set; }

    public bool HasFailed { get; protected internal set; }
}
