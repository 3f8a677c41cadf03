namespace Bopster;

/// <summary>
/// A service that exists once, outlives the scenes and can be made anew after it was destroyed. A second component of
/// its kind removes itself when it wakes.
/// </summary>
/// <typeparam name="T">The deriving class itself.</typeparam>
public abstract class SingletonComponent<T> : Component
    where T : SingletonComponent<T>, new()
{
    private static readonly PerRun<T?> Held = new(static () => null);

    public static T Instance
    {
        get
        {
            if (Held.Value is { } held)
            {
                return held;
            }

            // The new component asks for the instance while it wakes, and must find itself then.
            var found = World.Current.Scenes.Find<T>() ?? World.Current.Scenes.Kept.Add(typeof(T).Name).Add<T>();
            Held.Value = found;
            found.Object.KeepAcrossScenes();
            return found;
        }
    }

    protected override void OnWake() => DestroyIfDuplicate();

    /// <summary>True when this is the one instance; any other component removes itself and leaves its object alone.</summary>
    protected bool DestroyIfDuplicate()
    {
        if (Instance == this)
        {
            return true;
        }

        DestroyComponent();
        return false;
    }
}
