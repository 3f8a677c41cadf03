namespace Engine.Tests;

[Collection("game")]
public sealed class LifecycleTests
{
    private static readonly PerRun<Recorder?> Last = new(static () => null);

    [Fact]
    public void CallbacksComeInOneFixedOrder()
    {
        using TestWorld test = new();
        List<string> calls = [];
        SceneObject root = new("root");
        root.Add<Recorder>(r => r.Calls = calls);
        var hidden = root.AddChild("hidden");
        hidden.SetActive(false);
        hidden.Add<Recorder>(r => r.Calls = calls);
        var shy = root.AddChild("shy");
        shy.Add<Recorder>(r => (r.Calls, r.HidesWhenEnabled) = (calls, true));
        var first = root.AddChild("first");
        first.Add<EarlyRecorder>(r => r.Calls = calls);
        Assert.Empty(calls);

        test.Scene.Add(root);
        Assert.Equal(
            ["first wake", "first enable", "root wake", "root enable", "shy wake", "shy enable", "shy disable"], calls);

        calls.Clear();
        test.Frames();
        Assert.Equal(["first start", "root start", "first update", "root update", "first late", "root late"], calls);

        calls.Clear();
        hidden.Add<Acting>(a => a.InWake = () => a.Object.Add<Recorder>(r => (r.Calls, r.Label) = (calls, "added in wake")));
        hidden.SetActive(true);
        root.Add<Recorder>(r => (r.Calls, r.Label) = (calls, "added"));
        Assert.Equal(["hidden wake", "hidden enable", "added in wake wake", "added in wake enable", "added wake", "added enable"], calls);

        calls.Clear();
        root.Destroy();
        Assert.True(root.IsAlive());
        test.Frames();
        Assert.False(root.IsAlive());
        Assert.Contains("shy destroy", calls);
        Assert.DoesNotContain("shy disable", calls);
        Assert.Equal("root disable", calls.First(c => c.EndsWith("disable", StringComparison.Ordinal)));
        Assert.Empty(test.Errors);
    }

    [Fact]
    public void WhatNeverWokeHearsNothingOfTheEnd()
    {
        using TestWorld test = new();
        List<string> calls = [];
        var hidden = new SceneObject("hidden");
        hidden.SetActive(false);
        hidden.Add<Recorder>(r => r.Calls = calls);
        test.Scene.Add(hidden);
        test.Frames(2);
        hidden.Destroy();
        test.Frames(2);
        Assert.Empty(calls);
    }

    [Fact]
    public void CopiesMadeInAnUpdateStartInTheNextFrame()
    {
        using TestWorld test = new();
        List<string> calls = [];
        Template template = new("copy", () =>
        {
            SceneObject made = new("?");
            made.Add<Recorder>(r => r.Calls = calls);
            return made;
        });
        var maker = test.Scene.Add("maker");
        maker.Add<Acting>(a => a.InUpdate = () =>
        {
            a.InUpdate = null;
            template.Create(maker);
        });
        test.Frames();
        Assert.Equal(["copy wake", "copy enable"], calls);
        calls.Clear();
        test.Frames();
        Assert.Equal(["copy start", "copy update", "copy late"], calls);
    }

    [Fact]
    public void AnErrorInOneCallbackEndsOnlyThatCall()
    {
        using TestWorld test = new();
        int updates = 0;
        test.Scene.Add("bad").Add<Acting>(a => a.InUpdate = () =>
        {
            a.InUpdate = null;
            throw new InvalidOperationException("broken on purpose");
        });
        test.Scene.Add("good").Add<Acting>(a => a.InUpdate = () => updates++);
        test.Frames(3);
        Assert.Equal(3, updates);
        Assert.Contains("broken on purpose", Assert.Single(test.Errors).Text);
    }

    [Fact]
    public void TheDeadOfASceneAreNoneForTheNext()
    {
        using TestWorld test = new();
        List<string> calls = [];
        test.World.Scenes.Register("next", scene => scene.Add("new"));
        var old = test.Scene.Add("old").Add<Recorder>(r => r.Calls = calls);
        Last.Value = old;
        List<IListener> listeners = [old];
        Queue<SceneObject> pool = new([old.Object]);
        Action? bound = old.Hear;
        bound.Raise();
        Assert.Equal("old hears", calls[^1]);
        calls.Clear();
        test.World.Scenes.Load("next");
        test.Frames();
        Assert.Equal("next", test.World.Scenes.Active.Name);
        Assert.Null(Last.Value);
        Assert.Equal(["old disable", "old destroy"], calls);
        bound.Raise();
        listeners.ForEach(l => l.Live()?.Hear());
        Assert.False(pool.Dequeue().IsAlive());
        Assert.Equal(2, calls.Count);
        Assert.Empty(test.Errors);
        Assert.Throws<DestroyedException>(() => old.Object.SetActive(false));
    }

    [Fact]
    public void AHeldSceneShowsNothingOfItself()
    {
        using TestWorld test = new();
        var scenes = test.World.Scenes;
        int built = 0;
        scenes.Register("B", _ => built++);
        scenes.Register("C", scene => scene.Add("c"));
        var kept = test.Scene.Add("service");
        int steps = 0;
        kept.Add<Acting>(a => a.InUpdate = () => steps++);
        kept.KeepAcrossScenes();
        int rounds = 0;
        kept.Get<Acting>()!.StartRoutine(Count());
        var held = scenes.Load("B", allowActivation: false);
        test.Frames(100);
        Assert.True(held.Progress >= 0.9f && !held.IsDone);
        scenes.Load("C");
        test.Frames();
        held.AllowActivation = true;
        test.Frames(5);
        Assert.Equal("C", scenes.Active.Name);
        Assert.Equal(0, built);
        Assert.Equal((106, 107), (steps, rounds));
        Assert.True(scenes.Load("nowhere").HasFailed);
        test.Frames();
        Assert.Equal("C", scenes.Active.Name);

        System.Collections.IEnumerator Count()
        {
            while (true)
            {
                rounds++;
                yield return null;
            }
        }
    }

    /// <summary>What callbacks do to the tree around them while it wakes, hides and goes.</summary>
    [Fact]
    public void CallbacksMayMoveAndDestroyWhatStandsAroundThem()
    {
        using TestWorld test = new();
        List<string> calls = [];
        var safe = test.Scene.Add("safe");
        var root = test.Scene.Add("root");
        SceneObject Child(string name, Action<Acting>? acts = null)
        {
            SceneObject child = new(name);
            child.Add<Acting>(acts ?? (static _ => { }));
            child.Add<Recorder>(r => r.Calls = calls);
            return root.AddChild(child);
        }

        // It finds another parent while it wakes, and is enabled once, after that.
        var climber = Child("climber", a => a.InWake = () => a.Object.SetParent(safe));
        Assert.Equal(["climber wake", "climber enable"], calls);
        Assert.Equal(safe, climber.Parent);

        calls.Clear();
        SceneObject saved = null!;
        Child("first", a =>
        {
            a.InDisable = () => saved.SetParent(safe);
            a.InDestroy = () => a.Object.DestroyNow();
        });
        saved = Child("saved");
        Child("last");
        calls.Clear();
        root.SetActive(false);
        Assert.Equal(["first disable", "last disable"], calls);
        Assert.True(saved.IsActive);

        root.Destroy();
        test.Frames();
        Assert.Equal(["first destroy", "last destroy"], calls.Where(c => c.EndsWith("destroy", StringComparison.Ordinal)));

        // Under a tree that sleeps it sleeps as well; its end still finds the world that it leaves.
        calls.Clear();
        saved.Add<ContactBox>();
        saved.SetParent(new SceneObject("asleep"));
        Assert.Equal(["saved disable"], calls);
        Assert.Empty(test.Errors);
    }

    [Fact]
    public void AServiceThatMakesItselfAnewDoesNotKeepItsSceneFromEnding()
    {
        using TestWorld test = new();
        int made = 0;
        void Make() => test.Scene.Add($"service {++made}").Add<Acting>(a => a.InDestroy = Make);
        Make();
        test.World.Scenes.Register("next", _ => { });
        test.World.Scenes.Load("next");
        test.Frames();
        Assert.Equal("next", test.Scene.Name);
        Assert.Equal(2, made);
    }

    [Fact]
    public void ObjectsGoAfterAWhileAndComponentsAlone()
    {
        using TestWorld test = new();
        var o = test.Scene.Add("o");
        SceneObject asleep = new("asleep");
        asleep.Add<Acting>().DestroyComponent();
        Assert.Null(asleep.Get<Acting>());
        o.Destroy(0.5f);
        asleep.Destroy(0.5f);
        test.Frames(29);
        Assert.True(o.IsAlive() && asleep.IsAlive());
        test.Frames();
        Assert.False(o.IsAlive() || asleep.IsAlive());
        o.Destroy();
        test.Frames();
        Assert.Empty(test.Errors);
    }

    [Fact]
    public void BoxesAreToldOnceWhenTheyMeet()
    {
        using TestWorld test = new();
        List<string> meetings = [];
        var boxes = Enumerable.Range(0, 3).Select(i =>
        {
            var box = test.Scene.Add($"{i}");
            box.Transform.LocalX = i * 3;
            box.Add<ContactBox>();
            box.Add<Meeting>(m => m.Meetings = meetings);
            return box;
        }).ToArray();
        test.Frames(5);
        Assert.Empty(meetings);
        boxes[0].Transform.LocalX = 2.5f;
        test.Frames(5);
        Assert.Equal(["0 meets 1", "1 meets 0"], meetings);
        boxes[0].Transform.LocalX = 0;
        test.Frames(5);
        boxes[0].Transform.LocalX = 2.5f;
        test.Frames(5);
        Assert.Equal(4, meetings.Count);

        // Every component of an object hears what it is told.
        boxes[1].Add<Meeting>(m => m.Meetings = meetings);
        Assert.True(boxes[1].Tell<IContactHandler>(h => h.OnEntered(boxes[2])));
        Assert.Equal(6, meetings.Count);
    }

    [Fact]
    public void ATransformKeepsItsPlaceUnderAnyParent()
    {
        using TestWorld test = new();
        var flat = test.Scene.Add("flat");
        flat.Transform.LocalScale = new(2, 0, 1);
        flat.Transform.LocalPosition = new(1, 1, 0);
        flat.Transform.Angle = 90;
        var child = test.Scene.Add("child");
        child.Transform.Position = new(3, 5, 0);
        child.SetParent(flat);
        Assert.False(float.IsNaN(child.Transform.Position.X + child.Transform.LocalPosition.Y + child.Transform.LocalScale.Y));
        flat.Transform.LocalScale = System.Numerics.Vector3.One;
        child.Transform.Position = new(3, 5, 0);
        flat.Transform.LocalPosition += new System.Numerics.Vector3(10, 0, 0);
        Assert.Equal(13, child.Transform.Position.X, 4);
        child.SetParent(null);
        Assert.Equal(13, child.Transform.Position.X, 4);
        Assert.Equal(5, child.Transform.Position.Y, 4);
    }

    private interface IListener
    {
        void Hear();
    }

    private class Recorder : Component, IListener
    {
        public List<string> Calls = [];
        public string? Label;
        public bool HidesWhenEnabled;

        public void Hear() => Note("hears");

        protected internal override void OnWake() => Note("wake");

        protected internal override void OnEnable()
        {
            Note("enable");
            if (HidesWhenEnabled)
            {
                Object.SetActive(false);
            }
        }

        protected internal override void Start() => Note("start");

        protected internal override void Update() => Note("update");

        protected internal override void LateUpdate() => Note("late");

        protected internal override void OnDisable() => Note("disable");

        protected internal override void OnDestroy() => Note("destroy");

        private void Note(string call) => Calls.Add($"{Label ?? Object.Name} {call}");
    }

    [RunOrder(-10)]
    private sealed class EarlyRecorder : Recorder;

    private sealed class Meeting : Component, IContactHandler
    {
        public List<string> Meetings { get; set; } = [];

        public void OnEntered(SceneObject other) => Meetings.Add($"{Object.Name} meets {other.Name}");
    }
}
