namespace Engine;

/// <summary>Raises an event as a scene expects it: one failing or missing listener keeps nobody else from hearing of it.</summary>
public static class Events
{
    /// <summary>Tells every listener in order; one whose component is destroyed is passed over.</summary>
    public static void Raise(this Action? listeners)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            if (listener.Target is not EngineObject { IsDestroyed: true })
            {
                Guard.Call(listener);
            }
        }
    }

    /// <inheritdoc cref="Raise(Action?)"/>
    public static void Raise<T>(this Action<T>? listeners, T value)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            if (listener.Target is not EngineObject { IsDestroyed: true })
            {
                // Written out, because a closure would take memory in every frame.
                try
                {
                    listener(value);
                }
                catch (Exception e)
                {
                    Guard.Report(e, where: null);
                }
            }
        }
    }
}
