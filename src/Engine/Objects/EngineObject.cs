namespace Engine;

/// <summary>
/// Something that can be destroyed while others still refer to it: scene objects and their components.
/// Ask a reference with <see cref="Liveness.IsAlive"/>, never with a bare null test.
/// </summary>
public abstract class EngineObject
{
    /// <summary>True once the object is gone for good. Until the end of the frame in which it was destroyed it still lives.</summary>
    public bool IsDestroyed { get; internal set; }

    internal void ThrowIfDestroyed()
    {
        if (IsDestroyed)
        {
            throw new DestroyedException(ToString() ?? GetType().Name);
        }
    }
}

/// <summary>Something was asked of an object that is destroyed; the message names it.</summary>
public sealed class DestroyedException(string name)
    : InvalidOperationException($"\"{name}\" is destroyed and can't be used any more.");

/// <summary>The one way to ask whether a reference still leads to a living object.</summary>
public static class Liveness
{
    /// <summary>False for null and for destroyed objects alike; true for everything else, also behind an interface.</summary>
    public static bool IsAlive([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] this object? x) =>
        x is EngineObject o ? !o.IsDestroyed : x is not null;

    /// <summary>The object while it lives, otherwise null: <c>target.Live()?.Show()</c>.</summary>
    public static T? Live<T>(this T? x)
        where T : class => x.IsAlive() ? x : null;
}
