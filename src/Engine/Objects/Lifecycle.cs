namespace Engine;

/// <summary>
/// Runs the callbacks that belong to becoming active, inactive and destroyed, in their fixed order.
/// An error in one callback ends that call only.
/// </summary>
internal static class Lifecycle
{
    /// <summary>Brings an object and all below it in line with its switches and its scene.</summary>
    public static void Refresh(SceneObject root)
    {
        root.World?.MarkHierarchyChanged();
        bool active = root.Scene is { IsAwake: true } && root.ActiveSelf && (root.Parent?.IsActive ?? true);
        if (active == root.IsActive)
        {
            return;
        }

        if (!active)
        {
            Deactivate(root);
            return;
        }

        var woken = ListPool<Component>.Take();
        Activate(root, woken);
        WakeAll(woken);
        ListPool<Component>.Return(woken);
    }

    public static void MoveToScene(SceneObject root, Scene? scene)
    {
        if (root.Scene != scene)
        {
            if (root.IsActive && scene is not { IsAwake: true })
            {
                // While it still stands in its world, which its callbacks may need.
                Deactivate(root);
            }

            root.World?.MarkHierarchyChanged();
            SetScene(root, scene);
        }

        Refresh(root);
    }

    /// <summary>Wakes all trees of a scene that has just become the active one.</summary>
    public static void WakeScene(Scene scene)
    {
        scene.World.MarkHierarchyChanged();
        var woken = ListPool<Component>.Take();
        foreach (var root in scene.RootList.ToArray())
        {
            if (root.ActiveSelf)
            {
                Activate(root, woken);
            }
        }

        WakeAll(woken);
        ListPool<Component>.Return(woken);
    }

    public static void Wake(Component component)
    {
        if (!component.IsAwake)
        {
            component.IsAwake = true;
            Guard.Call(component, static c => c.OnWake());
        }

        // Waking may have switched the object or the component off, and that sticks.
        if (component.Enabled && component.Object.IsActive && !component.IsDestroyed)
        {
            SetEnabled(component, true);
        }
    }

    public static void SetEnabled(Component component, bool on)
    {
        if (component.IsEnabledNow == on)
        {
            return;
        }

        component.IsEnabledNow = on;
        component.Object.World?.MarkHierarchyChanged();
        if (on)
        {
            Guard.Call(component, static c => c.OnEnable());
            if (!component.IsStarted && component.IsEnabledNow)
            {
                component.Object.World?.AddPendingStart(component);
            }
        }
        else
        {
            Guard.Call(component, static c => c.OnDisable());
        }
    }

    public static void Destroy(SceneObject root)
    {
        if (root.IsActive)
        {
            Deactivate(root);
        }

        root.World?.MarkHierarchyChanged();
        DestroyTree(root);
        root.Detach();
    }

    public static void Destroy(Component component)
    {
        if (component.IsDestroyed)
        {
            return;
        }

        if (component.IsEnabledNow)
        {
            SetEnabled(component, false);
        }

        component.StopAllRoutines();
        if (component.IsAwake)
        {
            // Once, even if the callback destroys its own object.
            component.IsAwake = false;
            Guard.Call(component, static c => c.OnDestroy());
        }

        component.IsDestroyed = true;
        component.Object.World?.MarkHierarchyChanged();
    }

    /// <summary>Destroys one component and takes it off its object.</summary>
    public static void Remove(Component component)
    {
        Destroy(component);
        component.Object.Forget(component);
    }

    private static void Activate(SceneObject o, List<Component> woken)
    {
        // By index: a walk over the lists' interfaces would take memory for each object.
        o.IsActive = true;
        for (int i = 0; i < o.Components.Count; i++)
        {
            if (!o.Components[i].IsEnabledNow)
            {
                woken.Add(o.Components[i]);
            }
        }

        for (int i = 0; i < o.Children.Count; i++)
        {
            if (o.Children[i].ActiveSelf)
            {
                Activate(o.Children[i], woken);
            }
        }
    }

    private static void WakeAll(List<Component> woken)
    {
        SortByOrder(woken);
        foreach (var component in woken)
        {
            if (component.Object.IsActive && !component.IsDestroyed)
            {
                Wake(component);
            }
        }
    }

    // Nearly every component has order 0, so the stable insertion below is one pass.
    internal static void SortByOrder(List<Component> list)
    {
        for (int i = 1; i < list.Count; i++)
        {
            var moved = list[i];
            int order = moved.TypeKind.Order;
            int at = i;
            while (at > 0 && list[at - 1].TypeKind.Order > order)
            {
                list[at] = list[at - 1];
                at--;
            }

            list[at] = moved;
        }
    }

    // A callback may switch the object on again: then the rest stays as it is.
    private static void Deactivate(SceneObject o)
    {
        o.IsActive = false;
        for (int i = 0; i < o.Components.Count && !o.IsActive; i++)
        {
            var component = o.Components[i];
            if (component.IsEnabledNow)
            {
                SetEnabled(component, false);
            }

            component.StopAllRoutines();
        }

        ForChildren(o, static child =>
        {
            if (child.IsActive && child.Parent is { IsActive: false })
            {
                Deactivate(child);
            }
        });
    }

    private static void DestroyTree(SceneObject o)
    {
        for (int i = 0; i < o.Components.Count; i++)
        {
            Destroy(o.Components[i]);
        }

        ForChildren(o, DestroyTree);
        o.IsActive = false;
        o.IsDestroyed = true;
    }

    // Over a copy of the list: a callback may move or destroy siblings. One that has found another parent is left alone.
    private static void ForChildren(SceneObject o, Action<SceneObject> action)
    {
        if (o.Children.Count == 0)
        {
            return;
        }

        var children = ListPool<SceneObject>.Take();
        children.AddRange(o.Children);
        foreach (var child in children)
        {
            if (child.Parent == o && !child.IsDestroyed)
            {
                action(child);
            }
        }

        ListPool<SceneObject>.Return(children);
    }

    private static void SetScene(SceneObject root, Scene? scene)
    {
        root.Scene = scene;
        foreach (var child in root.Children)
        {
            SetScene(child, scene);
        }
    }
}
