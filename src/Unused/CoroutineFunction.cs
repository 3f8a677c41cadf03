namespace Bopster;

/// <summary>Delayed calls for code that has no component of its own.</summary>
public sealed class CoroutineFunction : SingletonComponent<CoroutineFunction>
{
    public void PlayAfterTime(float time, Action? func) => StartRoutine(DelayedCall.WaitAndRun(time, func));
}
