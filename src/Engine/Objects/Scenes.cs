namespace Engine;

/// <summary>A change of scene under way.</summary>
public sealed class SceneLoad : Operation
{
    internal SceneLoad(string name) => Name = name;

    public string Name { get; }

    /// <summary>While false, the load stops at 0.9 and nothing of the new scene runs.</summary>
    public bool AllowActivation { get; set; } = true;

    internal Task? Reading { get; set; }
}

/// <summary>
/// The scenes by name, the active one, and the changes between them. A change happens at the start of a frame:
/// the old objects end, then the new scene wakes.
/// </summary>
public sealed class Scenes
{
    private readonly World world;
    private readonly Dictionary<string, SceneRecipe> recipes = [];
    private readonly List<SceneLoad> loads = [];

    internal Scenes(World world)
    {
        this.world = world;
        Kept = new Scene(world, "") { IsAwake = true };
        Active = new Scene(world, "") { IsAwake = true };
    }

    /// <summary>The scene of the objects that survive changes.</summary>
    public Scene Kept { get; }

    public Scene Active { get; private set; }

    /// <summary>Builds what stands there in place of a scene that can't be built. Without it, half of the scene does.</summary>
    public Action<Scene>? WayOut { get; set; }

    /// <summary>
    /// Makes a scene known. <paramref name="build"/> puts its trees into the scene, which wakes when all stand;
    /// <paramref name="read"/>, if given, reads what it needs beforehand, on another thread.
    /// </summary>
    public void Register(string name, Action<Scene> build, Action? read = null) => recipes[name] = new(build, read);

    public bool Knows(string name) => recipes.ContainsKey(name);

    /// <summary>Starts a change of scene. An unknown name is an error line and a load that has failed.</summary>
    public SceneLoad Load(string name, bool allowActivation = true)
    {
        SceneLoad load = new(name) { AllowActivation = allowActivation };
        if (!recipes.TryGetValue(name, out var recipe))
        {
            Log.Error($"There is no scene \"{name}\".");
            load.HasFailed = true;
            load.IsDone = true;
            return load;
        }

        if (recipe.Read is { } read)
        {
            load.Reading = world.Sources.RunAside(read);
        }

        loads.Add(load);
        return load;
    }

    /// <summary>The objects of the loaded scenes, kept ones first, that carry a component of this kind.</summary>
    public List<T> FindAll<T>(bool hidden = false)
        where T : class
    {
        List<T> found = [];
        foreach (var root in Kept.RootList)
        {
            root.CollectInChildren(found, hidden);
        }

        foreach (var root in Active.RootList)
        {
            root.CollectInChildren(found, hidden);
        }

        return found;
    }

    public T? Find<T>(bool hidden = false)
        where T : class
    {
        foreach (var root in Kept.RootList)
        {
            if (root.GetInChildren<T>(hidden) is { } found)
            {
                return found;
            }
        }

        foreach (var root in Active.RootList)
        {
            if (root.GetInChildren<T>(hidden) is { } found)
            {
                return found;
            }
        }

        return null;
    }

    internal void ActivateDue()
    {
        SceneLoad? due = null;
        foreach (var load in loads)
        {
            bool isRead = load.Reading?.IsCompleted ?? true;
            load.Progress = isRead ? 0.9f : 0.5f;
            if (isRead && load.AllowActivation && due is null)
            {
                due = load;
            }
        }

        if (due is null)
        {
            return;
        }

        // The first to activate wins; the others are dropped unseen, and whoever waits for one of them goes on.
        foreach (var load in loads)
        {
            load.HasFailed = load.IsDone = load != due;
        }

        loads.Clear();
        if (due.Reading?.Exception is { } problem)
        {
            Log.Exception(problem.GetBaseException(), $"scene \"{due.Name}\"");
        }

        Change(due);
    }

    internal void EndAll()
    {
        Kept.IsAwake = false;
        End(Active);
        End(Kept);
    }

    private static void End(Scene scene)
    {
        // What its objects leave behind at their end never wakes, or a service that makes itself anew would do so for ever.
        scene.IsAwake = false;
        while (scene.RootList.Count > 0)
        {
            Lifecycle.Destroy(scene.RootList[0]);
        }
    }

    private void Change(SceneLoad load)
    {
        End(Active);
        Active = new Scene(world, load.Name);
        world.Clock.StartScene();
        world.Input.StartScene();
        try
        {
            recipes[load.Name].Build(Active);
        }
        catch (Exception e)
        {
            Log.Exception(e, $"scene \"{load.Name}\"");
            load.HasFailed = true;
            if (WayOut is not null)
            {
                End(Active);
                WayOut(Active);
            }
        }

        Active.IsAwake = true;
        Lifecycle.WakeScene(Active);
        load.Progress = 1;
        load.IsDone = true;
    }

    private sealed record SceneRecipe(Action<Scene> Build, Action? Read);
}
