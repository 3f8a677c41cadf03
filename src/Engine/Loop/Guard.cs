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
            Report(e, target is Delegate ? null : target);
        }
    }

    /// <summary>Logs an error and tells the component in which it happened.</summary>
    public static void Report(Exception e, object? where)
    {
        Log.Exception(e, where);
        try
        {
            (where as Component)?.OnError();
        }
        catch (Exception another)
        {
            Log.Exception(another, where);
        }
    }
}
