namespace Bopster;

/// <summary>
/// A service that exists once and outlives the scenes. <see cref="Instance"/> finds it in the loaded scenes or makes it.
/// Once one of its kind was destroyed, the game is ending and none is handed out any more.
/// </summary>
/// <typeparam name="T">The deriving class itself.</typeparam>
public abstract class Singleton<T> : Component
    where T : Singleton<T>, new()
{
    private static readonly PerRun<T?> Held = new(static () => null);
    private static readonly PerRun<bool> IsQuitting = new(static () => false);
    private static readonly Lock CreationLock = new();

    /// <summary>The one component, or none once the game is ending.</summary>
    public static T Instance
    {
        get
        {
            if (IsQuitting.Value)
            {
                Log.Warning($"[Singleton] Instance '{typeof(T).Name}' already destroyed on application quit. Won't create again - returning null.");
                return null!;
            }

            lock (CreationLock)
            {
                return Held.Value ?? FindOrCreate()!;
            }
        }
    }

    protected override void OnWake() => Held.Value = (T)this;

    protected override void OnDestroy() => IsQuitting.Value = true;

    /// <summary>Called once on a component that <see cref="Instance"/> made, never on one that it found.</summary>
    protected virtual void OnCreated()
    {
    }

    private static T? FindOrCreate()
    {
        var found = World.Current.Scenes.FindAll<T>();
        if (found.Count > 0)
        {
            Held.Value = found[0];
            if (found.Count > 1)
            {
                Log.Error("[Singleton] Something went really wrong  - there should never be more than 1 singleton! Reopening the scene might fix it.");
                return found[0];
            }

            Log.Info($"[Singleton] Using instance already created: {found[0].Object.Name}");
            found[0].Object.KeepAcrossScenes();
            return found[0];
        }

        var host = World.Current.Scenes.Kept.Add($"(singleton) {typeof(T).Name}");
        var made = host.Add<T>();
        Held.Value = made;
        made.OnCreated();
        Log.Info($"[Singleton] An instance of {typeof(T).Name} is needed in the scene, so '{host}' was created with {nameof(SceneObject.KeepAcrossScenes)}.");
        return Held.Value;
    }
}
