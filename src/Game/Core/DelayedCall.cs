using System.Collections;

namespace Bopster;

/// <summary>A routine that waits and then calls an action; the caller starts it on a component of its own.</summary>
public static class DelayedCall
{
    /// <param name="time">Scaled seconds.</param>
    /// <param name="func">Not called when the component that runs the routine ends first.</param>
    public static IEnumerator WaitAndRun(float time, Action? func)
    {
        yield return Wait.Seconds(time);
        func?.Invoke();
    }
}
