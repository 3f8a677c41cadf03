using System.Collections;

namespace Bopster;

/// <summary>Runs a routine on a host of its own, which survives changes of scene and goes away when the routine has ended.</summary>
public static class RoutineRunner
{
    /// <returns>The handle of the host's routine; it ends after the given one.</returns>
    public static Routine Run(IEnumerator iterationResult) =>
        World.Current.Scenes.Kept.Add("Coroutiner").Add<CoroutinerInstance>().ProcessWork(iterationResult);
}

/// <summary>The host of one routine of <see cref="RoutineRunner"/>.</summary>
public sealed class CoroutinerInstance : Component
{
    public Routine ProcessWork(IEnumerator iterationResult) => StartRoutine(DestroyWhenComplete(iterationResult));

    public IEnumerator DestroyWhenComplete(IEnumerator iterationResult)
    {
        try
        {
            yield return iterationResult;
        }
        finally
        {
            // Also when the routine was stopped, so that no empty host stays behind.
            Object.Destroy();
        }
    }

    protected override void OnWake() => Object.KeepAcrossScenes();
}
