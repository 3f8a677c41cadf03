namespace Engine;

/// <summary>One frame of the game: its phases, in their order, and what each of them does.</summary>
public sealed partial class World
{
    private const int MostFixedStepsPerFrame = 20;

    /// <summary>More than a full stage has, so that the lists don't grow in the middle of a song.</summary>
    private const int UsualComponents = 2000;

    private readonly Action[] phases;
    private readonly List<Component> pendingStarts = [];
    private readonly List<Component> active = new(UsualComponents);
    private readonly List<Component> updated = new(UsualComponents);
    private readonly List<Component> lateUpdated = new(UsualComponents);
    private readonly List<Component> fixedStepped = new(UsualComponents);
    private readonly List<EngineObject> doomed = [];
    private readonly List<(double At, SceneObject Object)> doomedLater = [];
    private readonly Lock postLock = new();
    private List<Action> posted = [];
    private List<Action> running = [];
    private long changes = 1;
    private long collected;
    private long sorted;

    private Action[] Phases =>
    [
        Scenes.ActivateDue,
        RunPosted,
        Input.Read,
        RunPendingStarts,
        RunFixedSteps,
        RunUpdates,
        Routines.RunDue,
        Tweens.Run,
        Animations.Run,
        RunLateUpdates,
        Routines.RunAtEndOfFrame,
        DestroyMarked,
        LayOut,
        Audio.HandOver,
    ];

    /// <summary>All components that are active now, in the order of the hierarchy, kept objects first.</summary>
    internal List<Component> ActiveComponents
    {
        get
        {
            if (collected != changes)
            {
                collected = changes;
                active.Clear();
                Collect(Scenes.Kept.RootList);
                Collect(Scenes.Active.RootList);
            }

            return active;
        }
    }

    /// <summary>Counts the phases and fixed steps that have begun; a wait for one of them never ends in the one that it began in.</summary>
    internal long Moment { get; private set; }

    /// <summary>Runs one frame. Drawing comes after it and changes nothing.</summary>
    public void Frame()
    {
        Clock.Advance(isFrozen: FrozenBy is not null);
        Screen.Refresh();
        Audio.Frame(Clock.RealFrameSeconds + Clock.CutOff);
        if (FrozenBy is { } surface)
        {
            RunFrozen(surface);
            return;
        }

        foreach (var phase in phases)
        {
            Moment++;
            Guard.Call(phase);
        }
    }

    /// <summary>Runs an action on the main thread in the next frame that has not yet come to it. Any thread may call this.</summary>
    public void Post(Action action)
    {
        lock (postLock)
        {
            posted.Add(action);
        }
    }

    internal void MarkHierarchyChanged() => changes++;

    internal void AddPendingStart(Component component)
    {
        if (!component.IsStartPending)
        {
            component.IsStartPending = true;
            pendingStarts.Add(component);
        }
    }

    internal void MarkForDestroy(SceneObject o)
    {
        o.IsMarkedForDestroy = true;
        doomed.Add(o);
    }

    internal void MarkForDestroy(Component component)
    {
        if (!component.IsMarkedForDestroy && !component.IsDestroyed)
        {
            component.IsMarkedForDestroy = true;
            doomed.Add(component);
        }
    }

    internal void DestroyLater(SceneObject o, float seconds) => doomedLater.Add((Clock.Now + seconds, o));

    private void RunFrozen(IFreezingSurface surface)
    {
        try
        {
            Input.ReadForSurface(surface);
            if (surface.Run(Clock.RealFrameSeconds))
            {
                return;
            }
        }
        catch (Exception e)
        {
            // A surface that breaks must not hold the game for ever.
            Engine.Log.Exception(e, surface);
        }

        FrozenBy = null;
        Clock.ForgetLastFrame();
        Input.CancelAll();
        Audio.Resume();
    }

    private void RunPosted()
    {
        lock (postLock)
        {
            (posted, running) = (running, posted);
        }

        foreach (var action in running)
        {
            Guard.Call(action);
        }

        running.Clear();
    }

    private void RunPendingStarts()
    {
        while (pendingStarts.Count > 0)
        {
            var batch = ListPool<Component>.Take();
            batch.AddRange(pendingStarts);
            pendingStarts.Clear();
            Lifecycle.SortByOrder(batch);
            foreach (var component in batch)
            {
                component.IsStartPending = false;
                if (component.IsActiveAndEnabled && !component.IsStarted)
                {
                    component.IsStarted = true;
                    MarkHierarchyChanged();
                    if (component.TypeKind.HasStart)
                    {
                        Guard.Call(component, static c => c.Start());
                    }
                }
            }

            ListPool<Component>.Return(batch);
        }
    }

    private void RunFixedSteps()
    {
        for (int step = 0; step < MostFixedStepsPerFrame && Clock.TakeFixedStep(); step++)
        {
            Moment++;
            Call(fixedStepped, static c => c.FixedStep());
            Contacts.Run();
            Routines.RunAfterFixedStep();
        }
    }

    private void RunUpdates() => Call(updated, static c => c.Update());

    private void RunLateUpdates() => Call(lateUpdated, static c => c.LateUpdate());

    private void Call(List<Component> components, Action<Component> callback)
    {
        SortIfChanged();
        foreach (var component in components)
        {
            if (component.IsActiveAndEnabled)
            {
                Guard.Call(component, callback);
            }
        }
    }

    // The lists of those who are called change only between two calls of all, the list of all active ones at any time.
    private void SortIfChanged()
    {
        if (sorted == changes)
        {
            return;
        }

        sorted = changes;
        updated.Clear();
        lateUpdated.Clear();
        fixedStepped.Clear();
        foreach (var component in ActiveComponents)
        {
            if (component.IsStarted)
            {
                AddIf(component.TypeKind.HasUpdate, component, updated);
                AddIf(component.TypeKind.HasLateUpdate, component, lateUpdated);
                AddIf(component.TypeKind.HasFixedStep, component, fixedStepped);
            }
        }

        Lifecycle.SortByOrder(updated);
        Lifecycle.SortByOrder(lateUpdated);
        Lifecycle.SortByOrder(fixedStepped);
    }

    private static void AddIf(bool isCalled, Component component, List<Component> called)
    {
        if (isCalled)
        {
            called.Add(component);
        }
    }

    private void Collect(IReadOnlyList<SceneObject> objects)
    {
        for (int i = 0; i < objects.Count; i++)
        {
            var o = objects[i];
            if (!o.IsActive)
            {
                continue;
            }

            for (int c = 0; c < o.Components.Count; c++)
            {
                if (o.Components[c].IsActiveAndEnabled)
                {
                    active.Add(o.Components[c]);
                }
            }

            Collect(o.Children);
        }
    }

    private void DestroyMarked()
    {
        for (int i = 0; i < doomedLater.Count; i++)
        {
            if (doomedLater[i].At <= Clock.Now + FrameClock.Rounding)
            {
                doomedLater[i].Object.Destroy();
            }
        }

        doomedLater.RemoveAll(static later => later.Object.IsMarkedForDestroy || later.Object.IsDestroyed);
        for (int i = 0; i < doomed.Count; i++)
        {
            switch (doomed[i])
            {
                case SceneObject { IsDestroyed: false } o:
                    Lifecycle.Destroy(o);
                    break;
                case Component { IsDestroyed: false } component:
                    Lifecycle.Remove(component);
                    break;
            }
        }

        doomed.Clear();
    }

    private void LayOut()
    {
        foreach (var canvas in Canvases)
        {
            canvas.Follow();
        }

        Layout.Run();
    }
}
