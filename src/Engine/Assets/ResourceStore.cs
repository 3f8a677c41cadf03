namespace Engine;

/// <summary>A text that came with the game or with a pack.</summary>
public sealed record TextAsset(string Name, string Text);

/// <summary>A resource on its way; routines can wait for it. A resource that is missing gives none, not an error.</summary>
public sealed class ResourceLoad<T> : Operation
    where T : class
{
    public T? Result { get; internal set; }
}

/// <summary>
/// Everything that is loaded by kind and path. What a path stands for is answered by loaders, newest first: the engine
/// brings those for sprites, texts and sounds, the game adds its own. Each asset exists once in a run.
/// </summary>
public sealed class ResourceStore
{
    private readonly Sources sources;
    private readonly Dictionary<Type, List<Func<string, object?>>> loaders = [];
    private readonly Dictionary<(Type, string), object?> loaded = [];
    private readonly Lock gate = new();

    internal ResourceStore(Sources sources)
    {
        this.sources = sources;
        Sprites = new SpriteLibrary(sources.Package, sources.Window);
        AddLoader(Sprites.Find);
        AddLoader(path => sources.Package.ReadText(path) is { } text ? new TextAsset(Path.GetFileName(path), text) : null);
        AddLoader(path => sources.Package.ReadText(path + ".json") is { } text ? new TextAsset(Path.GetFileName(path), text) : null);
        AddLoader(path => Audio.AudioClip.Open(sources.Package, path));
    }

    public SpriteLibrary Sprites { get; }

    /// <summary>Teaches the store to find one kind of asset. The loader gets the path and answers null when it has none; any thread may call it.</summary>
    public void AddLoader<T>(Func<string, T?> loader)
        where T : class
    {
        lock (gate)
        {
            if (!loaders.TryGetValue(typeof(T), out var list))
            {
                loaders[typeof(T)] = list = [];
            }

            list.Insert(0, loader);
        }
    }

    /// <summary>Makes one asset known that is made in code, such as the template of an overlay.</summary>
    public void Register<T>(string path, T asset)
        where T : class
    {
        lock (gate)
        {
            loaded[(typeof(T), path)] = asset;
        }
    }

    /// <summary>The asset, or null when it is missing or of another kind.</summary>
    public T? Load<T>(string path)
        where T : class
    {
        Func<string, object?>[] candidates;
        lock (gate)
        {
            if (loaded.TryGetValue((typeof(T), path), out object? known))
            {
                return (T?)known;
            }

            candidates = loaders.TryGetValue(typeof(T), out var list) ? [.. list] : [];
        }

        object? found = null;
        foreach (var loader in candidates)
        {
            try
            {
                found = loader(path);
            }
            catch (Exception e)
            {
                Log.Error($"\"{path}\" can't be loaded: {e.Message}");
            }

            if (found is not null)
            {
                break;
            }
        }

        lock (gate)
        {
            // Another thread may have been first; an asset exists only once. What is missing is asked for again next time.
            if (loaded.TryGetValue((typeof(T), path), out object? first) && first is not null)
            {
                return (T)first;
            }

            if (found is not null)
            {
                loaded[(typeof(T), path)] = found;
            }
        }

        return (T?)found;
    }

    /// <summary>Loads on another thread; done in a later frame.</summary>
    public ResourceLoad<T> LoadAside<T>(string path)
        where T : class
    {
        ResourceLoad<T> load = new();
        var world = World.Current;
        sources.RunAside(() =>
        {
            var result = Load<T>(path);
            world.Post(() =>
            {
                load.Result = result;
                load.HasFailed = result is null;
                load.Progress = 1;
                load.IsDone = true;
            });
        });
        return load;
    }
}

/// <summary>The resources of the running game.</summary>
public static class Resources
{
    public static T? Load<T>(string path)
        where T : class => World.Current.Resources.Load<T>(path);

    public static ResourceLoad<T> LoadAside<T>(string path)
        where T : class => World.Current.Resources.LoadAside<T>(path);

    /// <summary>A sprite by its full name, such as "menus/button-teal-rest". A missing one is an error line and null.</summary>
    public static Sprite? Sprite(string name)
    {
        var sprite = World.Current.Resources.Load<Sprite>(name);
        if (sprite is null)
        {
            Log.Error($"There is no sprite \"{name}\".");
        }

        return sprite;
    }
}
