namespace Engine;

/// <summary>
/// A thing in a scene: a name, a place, components and children. A tree built with <c>new</c> sleeps until it is
/// attached to a scene (<see cref="Scene.Add"/>) or to an object that stands in one; then it wakes inside that call.
/// </summary>
public sealed class SceneObject : EngineObject
{
    private readonly List<SceneObject> children = [];
    private readonly List<Component> components = [];
    private bool activeSelf = true;

    public SceneObject(string name)
        : this(name, new Transform())
    {
    }

    /// <summary>An object with a transform of its own kind, such as the rectangle of a control.</summary>
    public SceneObject(string name, Transform transform)
    {
        Name = name;
        Transform = transform;
        transform.Object = this;
    }

    /// <summary>Creates the object and attaches it at once.</summary>
    public SceneObject(string name, SceneObject parent)
        : this(name) => SetParent(parent, keepWorld: false);

    public string Name { get; set; }

    public string Tag { get; set; } = "";

    /// <summary>What it is a copy of; null for an object that was put together by itself.</summary>
    public Template? Template { get; internal set; }

    public Transform Transform { get; }

    public SceneObject? Parent { get; private set; }

    public IReadOnlyList<SceneObject> Children => children;

    public IReadOnlyList<Component> Components => components;

    /// <summary>The scene in which the object stands; null while it only exists as a tree.</summary>
    public Scene? Scene { get; internal set; }

    /// <summary>The object's own switch.</summary>
    public bool ActiveSelf => activeSelf;

    /// <summary>True when the object stands in a scene and neither it nor anything above it is switched off.</summary>
    public bool IsActive { get; internal set; }

    /// <summary>The place among the siblings. Setting it clamps.</summary>
    public int SiblingIndex
    {
        get => SiblingList?.IndexOf(this) ?? 0;
        set
        {
            if (SiblingList is not { } list)
            {
                return;
            }

            list.Remove(this);
            list.Insert(Math.Clamp(value, 0, list.Count), this);
            World?.MarkHierarchyChanged();
            Parent?.Transform.ChildrenChanged();
        }
    }

    internal World? World => Scene?.World;

    internal bool IsMarkedForDestroy { get; set; }

    private List<SceneObject>? SiblingList => Parent is not null ? Parent.children : Scene?.RootList;

    public void MoveToEnd() => SiblingIndex = int.MaxValue;

    /// <summary>Switches the object on or off. Wake, enable and disable run inside this call.</summary>
    public void SetActive(bool active)
    {
        ThrowIfDestroyed();
        if (activeSelf == active)
        {
            return;
        }

        activeSelf = active;
        Lifecycle.Refresh(this);
        Parent?.Transform.ChildrenChanged();
    }

    /// <summary>Hangs the object under another, or makes it a root of its scene. By default it stays where it is in the world.</summary>
    public void SetParent(SceneObject? parent, bool keepWorld = true)
    {
        ThrowIfDestroyed();
        parent?.ThrowIfDestroyed();
        for (var above = parent; above is not null; above = above.Parent)
        {
            if (above == this)
            {
                throw new InvalidOperationException($"\"{Name}\" can't hang under itself.");
            }
        }

        if (parent != Parent)
        {
            Move(parent, parent is null ? Scene : parent.Scene, keepWorld);
        }
    }

    public SceneObject AddChild(string name) => new(name, this);

    public SceneObject AddChild(SceneObject child)
    {
        child.SetParent(this, keepWorld: false);
        return child;
    }

    public T Add<T>()
        where T : Component, new() => (T)Add(new T());

    /// <summary>Adds a component and lets the caller set it up before it wakes.</summary>
    public T Add<T>(Action<T> setUp)
        where T : Component, new()
    {
        var component = new T();
        AddRequired(component);
        component.Object = this;
        setUp(component);
        return (T)Add(component);
    }

    /// <summary>Adds a component that was made elsewhere. On an active object it wakes inside this call.</summary>
    public Component Add(Component component)
    {
        ThrowIfDestroyed();
        if (component.TypeKind.IsSingle && components.Find(c => c.GetType() == component.GetType()) is { } first)
        {
            return first;
        }

        AddRequired(component);
        component.Object = this;
        components.Add(component);
        World?.MarkHierarchyChanged();
        if (IsActive)
        {
            Lifecycle.Wake(component);
        }

        return component;
    }

    /// <summary>The first component of a class or interface on this object, hidden or not; null when there is none.</summary>
    public T? Get<T>()
        where T : class
    {
        foreach (var component in components)
        {
            if (component is T wanted && !component.IsDestroyed)
            {
                return wanted;
            }
        }

        return null;
    }

    public T GetOrAdd<T>()
        where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>Gives a message to every component of this object that answers to it, in their order, and tells whether any did.</summary>
    public bool Tell<T>(Action<T> message)
        where T : class
    {
        bool isHeard = false;
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is T listener && !components[i].IsDestroyed)
            {
                isHeard = true;
                Guard.Call(listener, message);
            }
        }

        return isHeard;
    }

    /// <summary>The nearest component on this object or above it.</summary>
    public T? GetInParent<T>(bool hidden = false)
        where T : class
    {
        for (var o = this; o is not null; o = o.Parent)
        {
            if ((hidden || o.IsActive) && o.Get<T>() is { } found)
            {
                return found;
            }
        }

        return null;
    }

    /// <summary>The first component on this object and below, depth first.</summary>
    public T? GetInChildren<T>(bool hidden = false)
        where T : class
    {
        if (!hidden && !IsActive)
        {
            return null;
        }

        if (Get<T>() is { } own)
        {
            return own;
        }

        foreach (var child in children)
        {
            if (child.GetInChildren<T>(hidden) is { } found)
            {
                return found;
            }
        }

        return null;
    }

    /// <summary>All components on this object and below, depth first.</summary>
    public List<T> GetAllInChildren<T>(bool hidden = false)
        where T : class
    {
        List<T> found = [];
        CollectInChildren(found, hidden);
        return found;
    }

    /// <summary>A child by name, or by a path with "/"; hidden ones too. A plain name matches direct children only.</summary>
    public SceneObject? Find(string path)
    {
        var at = this;
        foreach (var range in path.AsSpan().Split('/'))
        {
            var name = path.AsSpan(range);
            SceneObject? next = null;
            foreach (var child in at.children)
            {
                if (name.SequenceEqual(child.Name))
                {
                    next = child;
                    break;
                }
            }

            if (next is null)
            {
                return null;
            }

            at = next;
        }

        return at;
    }

    /// <summary>Destroys the object with all below it at the end of the frame. Twice does no harm.</summary>
    public void Destroy()
    {
        if (IsDestroyed || IsMarkedForDestroy)
        {
            return;
        }

        if (World is { } world)
        {
            world.MarkForDestroy(this);
        }
        else
        {
            DestroyNow();
        }
    }

    /// <summary>Destroys the object after some scaled seconds.</summary>
    public void Destroy(float seconds) => (World ?? Engine.World.Current).DestroyLater(this, seconds);

    public void DestroyNow()
    {
        if (!IsDestroyed)
        {
            Lifecycle.Destroy(this);
        }
    }

    /// <summary>From now on the object, with all below it, survives changes of scene. It becomes a root.</summary>
    public void KeepAcrossScenes() => (World ?? Engine.World.Current).Scenes.Kept.Add(this);

    public override string ToString() => Name;

    internal void CollectInChildren<T>(List<T> found, bool hidden)
        where T : class
    {
        if (!hidden && !IsActive)
        {
            return;
        }

        foreach (var component in components)
        {
            if (component is T wanted && !component.IsDestroyed)
            {
                found.Add(wanted);
            }
        }

        foreach (var child in children)
        {
            child.CollectInChildren(found, hidden);
        }
    }

    internal void Forget(Component component) => components.Remove(component);

    internal void Detach()
    {
        SiblingList?.Remove(this);
        Parent?.Transform.ChildrenChanged();
        Parent = null;
    }

    /// <summary>The one way to another parent or scene. Without either the tree sleeps.</summary>
    internal void Move(SceneObject? parent, Scene? scene, bool keepWorld)
    {
        ThrowIfDestroyed();
        bool keepsPose = keepWorld && parent != Parent;
        var pose = keepsPose ? Transform.WorldPose : default;
        Detach();
        Parent = parent;
        (parent is not null ? parent.children : scene?.RootList)?.Add(this);
        Transform.ParentChanged();
        if (keepsPose)
        {
            Transform.WorldPose = pose;
        }

        parent?.Transform.ChildrenChanged();
        Lifecycle.MoveToScene(this, scene);
    }

    private void AddRequired(Component component)
    {
        foreach (var type in component.TypeKind.Required)
        {
            if (!components.Exists(type.IsInstanceOfType))
            {
                Add((Component)Activator.CreateInstance(type)!);
            }
        }
    }
}
