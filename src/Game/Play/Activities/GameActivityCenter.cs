using System.Reflection;

namespace Bopster;

/// <summary>Wants to hear of the activities that its class declares with <see cref="HandlesActivityAttribute"/>.</summary>
public interface IActivityHandler : IDisposable
{
    /// <summary>Different for each handler, and the same as long as it lives.</summary>
    string Id { get; }

    void Handle(GameActivity activity);
}

/// <summary>A handler that hears of activities as long as its object lives.</summary>
public abstract class ActivityHandler : Component, IActivityHandler
{
    public string Id { get; } = Chance.Shared.NewGuid();

    public abstract void Handle(GameActivity activity);

    public void Dispose()
    {
        GameActivityCenter.Instance.Live()?.Unregister(this);
        GC.SuppressFinalize(this);
    }

    protected override void Start() => GameActivityCenter.Instance.Register(this);

    protected override void OnDestroy() => Dispose();
}

/// <summary>Declares which kinds of activities a handler class takes. What its base classes declare doesn't count.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class HandlesActivityAttribute(params Type[] activityTypes) : Attribute
{
    public Type[] ActivityTypes { get; } = activityTypes;

    public bool CanHandle(Type kind)
    {
        foreach (var type in ActivityTypes)
        {
            if (type.Name == kind.Name)
            {
                return true;
            }
        }

        return false;
    }
}

/// <summary>
/// Brings what happened in play to those who want to know, once a frame. What nobody wants yet waits, also over changes of
/// scene, until somebody does.
/// </summary>
public sealed class GameActivityCenter : Singleton<GameActivityCenter>
{
    public List<GameActivity> activityQueue = [];
    public List<IActivityHandler> handlers = [];

    /// <summary>What each class of handlers declares.</summary>
    private static readonly Dictionary<Type, HandlesActivityAttribute?> Declared = [];

    // While a song is sung there is a round in nearly every frame with a hit; these are used again in each.
    private readonly List<GameActivity> round = [];
    private readonly List<GameActivity> handled = [];
    private readonly List<IActivityHandler> takers = [];

    // What nobody wanted in one round nobody wants in the next, unless something or somebody has come.
    private bool hasNews;

    public void PushActivity(GameActivity activity)
    {
        if (activityQueue.Contains(activity))
        {
            Log.Warning("Double activity: " + activity.Id);
        }
        else
        {
            activityQueue.Add(activity);
            hasNews = true;
        }

        if (!activity.IsFrequent)
        {
            Log.Info($"PushActivity, {activity.GetType().Name}, handler: {handlers.Count}");
        }
    }

    public void Register(IActivityHandler handler)
    {
        Log.Info("REGISTER HANDLER: " + handler.Id);
        string name = handler.GetType().Name;
        if (handlers.Exists(h => h.Id == handler.Id))
        {
            Log.Warning($"Handler type: {name} is existing");
            return;
        }

        Log.Info($"REGISTER HANDLER: {name}, act: {activityQueue.Count}");
        handlers.Add(handler);
        Declared[handler.GetType()] = handler.GetType().GetCustomAttribute<HandlesActivityAttribute>(inherit: false);
        hasNews = true;
    }

    public void Unregister(IActivityHandler handler)
    {
        Log.Info("UNREGISTER HANDLER: " + handler.Id);
        handlers = handlers.FindAll(h => h.Id != handler.Id);
    }

    protected override void Update()
    {
        if (!hasNews || activityQueue.Count == 0 || handlers.Count == 0)
        {
            return;
        }

        hasNews = false;
        bool isTold = activityQueue.Exists(static activity => !activity.IsFrequent);
        if (isTold)
        {
            Log.Info("CURRENT UNHANDLE ACTIVITY: " + activityQueue.Count);
        }

        // What a handler pushes meanwhile waits for the next frame.
        round.AddRange(activityQueue);
        foreach (var activity in round)
        {
            FindTakers(activity);
            if (takers.Count == 0 && !activity.DropIfUnhandled)
            {
                continue;
            }

            handled.Add(activity);
            if (!activity.IsFrequent)
            {
                Log.Info("HANDLER: " + string.Join(", ", takers.Select(h => h.GetType().Name)));
            }

            foreach (var taker in takers)
            {
                Hand(activity, taker);
            }
        }

        if (isTold)
        {
            Log.Info("HANDLED: " + handled.Count);
        }

        activityQueue.RemoveAll(handled.Contains);
        round.Clear();
        handled.Clear();
        takers.Clear();
    }

    private void FindTakers(GameActivity activity)
    {
        takers.Clear();
        foreach (var handler in handlers)
        {
            if (CanHandle(handler, activity))
            {
                takers.Add(handler);
            }
        }
    }

    private static bool CanHandle(IActivityHandler handler, GameActivity activity) =>
        Declared[handler.GetType()]?.CanHandle(activity.GetType()) ?? false;

    // A handler that fails doesn't keep the others from hearing.
    private static void Hand(GameActivity activity, IActivityHandler taker)
    {
        if (!activity.IsFrequent)
        {
            Log.Info("HANDLER: START " + taker.Id);
        }

        try
        {
            taker.Handle(activity);
        }
        catch (Exception e)
        {
            Log.Exception(e, taker.GetType().Name);
        }

        if (!activity.IsFrequent)
        {
            Log.Info("HANDLER: END " + taker.Id);
        }
    }
}
