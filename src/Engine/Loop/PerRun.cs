namespace Engine;

/// <summary>
/// A static value that belongs to one running game: the next game in the same process starts with a fresh one.
/// A value that is a destroyed object reads as null.
/// </summary>
public sealed class PerRun<T>(Func<T> initial)
{
    private int run = -1;
    private T value = default!;

    public T Value
    {
        get
        {
            int now = World.IsRunning ? World.Current.Run : 0;
            if (run != now)
            {
                run = now;
                value = initial();
            }

            if (value is EngineObject { IsDestroyed: true })
            {
                value = default!;
            }

            return value;
        }

        set
        {
            run = World.IsRunning ? World.Current.Run : 0;
            this.value = value;
        }
    }
}
