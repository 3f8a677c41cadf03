namespace Engine;

/// <summary>A set of object trees that come and go together.</summary>
public sealed class Scene
{
    internal Scene(World world, string name)
    {
        World = world;
        Name = name;
    }

    public string Name { get; }

    public IReadOnlyList<SceneObject> Roots => RootList;

    internal List<SceneObject> RootList { get; } = [];

    internal World World { get; }

    /// <summary>False until all its trees stand, and again from the moment in which it ends: nothing wakes in it then.</summary>
    internal bool IsAwake { get; set; }

    /// <summary>Puts a tree into the scene, wherever it stood before; in the active scene it wakes inside this call.</summary>
    public SceneObject Add(SceneObject root)
    {
        if (root.Scene != this || root.Parent is not null)
        {
            root.Move(null, this, keepWorld: root.Parent is not null);
        }

        return root;
    }

    public SceneObject Add(string name) => Add(new SceneObject(name));
}
