using System.Numerics;

namespace Engine;

/// <summary>
/// Something that can be built many times: a function that makes a fresh object tree. Every copy is one more call,
/// so references inside it lead into the copy, and it has the template's exact name.
/// </summary>
public sealed class Template(string name, Func<SceneObject> build)
{
    public string Name { get; } = name;

    /// <summary>A fresh tree that sleeps until the caller attaches it.</summary>
    public SceneObject Build()
    {
        var made = build();
        (made.Name, made.Template) = (Name, this);
        return made;
    }

    /// <summary>A copy as a root of the active scene.</summary>
    public SceneObject Create() => World.Current.Scenes.Active.Add(Build());

    /// <summary>A copy under a parent, with the template's own local place.</summary>
    public SceneObject Create(SceneObject parent)
    {
        var made = Build();
        made.SetParent(parent, keepWorld: false);
        return made;
    }

    /// <summary>A copy under a parent at a place in the world, not turned.</summary>
    public SceneObject Create(SceneObject parent, Vector3 position)
    {
        var made = Build();
        made.Transform.LocalPosition = parent.Transform.ToLocal(position);
        made.Transform.LocalRotation = Quaternion.Inverse(parent.Transform.Rotation);
        made.SetParent(parent, keepWorld: false);
        return made;
    }

    /// <summary>A copy that carries a component of this kind on its root.</summary>
    public T Create<T>(SceneObject parent)
        where T : class =>
        Create(parent).Get<T>() ?? throw new InvalidOperationException($"The template \"{Name}\" has no {typeof(T).Name}.");

    public override string ToString() => Name;
}
