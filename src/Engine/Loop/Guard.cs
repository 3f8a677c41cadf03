namespace Engine;

/// <summary>Calls what the game has written. An error there is logged and ends that call only.</summary>
internal static class Guard
{
    public static void Call(Action action) => Call(action, static a => a());

    /// <summary>Without a closure, for what is called in every frame; the log names the target.</summary>
    public static void Call<T>(T target, Action<T> call)
        where T : notnull
    {
        try
        {
            call(target);
        }
        catch (Exception e)
        {
            Log.Exception(e, target is Delegate ? null : target);
        }
    }
}
