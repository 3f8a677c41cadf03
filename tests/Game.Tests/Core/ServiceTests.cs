using System.Collections;

namespace Bopster.Game.Tests.Core;

public sealed class ServiceTests
{
    [Fact]
    public void AServiceIsMadeOnceAndOutlivesTheScenes()
    {
        using var run = TwoScenes();
        var made = Guarded.Instance;
        Assert.Equal((1, true), (made.Created, made.FoundItself));
        Assert.Equal("(singleton) Guarded", made.Object.Name);
        var found = run.Add<Light>();
        var second = run.Add<Light>();
        run.Frames();
        Assert.True(second.IsDestroyed && !second.Object.IsDestroyed);

        run.World.Scenes.Load("B");
        run.Frames(2);
        Assert.Same(made, Guarded.Instance);
        Assert.Same(found, Light.Instance);
        Assert.Single(run.World.Scenes.FindAll<Light>());

        // A light service can be made anew, a guarded one is gone for good.
        found.Object.DestroyNow();
        made.Object.DestroyNow();
        Assert.NotSame(found, Light.Instance);
        Assert.Null(Guarded.Instance);
    }

    [Fact]
    public void ADelayedCallStopsWithTheClockAndEndsWithItsHost()
    {
        using GameRun run = new();
        List<string> heard = [];
        var host = run.Add<Probe>();
        var doomed = run.Add<Probe>();
        host.StartRoutine(DelayedCall.WaitAndRun(0.5f, () => heard.Add("called")));
        doomed.StartRoutine(DelayedCall.WaitAndRun(0.5f, () => heard.Add("too late")));
        doomed.Object.Destroy();
        Time.Scale = 0;
        run.Seconds(2);
        Assert.Empty(heard);
        Time.Scale = 1;
        run.Seconds(0.6);
        Assert.Equal(["called"], heard);
    }

    [Fact]
    public void ARoutineWithoutAHostGoesOnThroughAChangeOfSceneAndLeavesNothing()
    {
        using var run = TwoScenes();
        List<string> heard = [];
        RoutineRunner.Run(Work(breaks: false));
        RoutineRunner.Run(Work(breaks: true));
        run.World.Scenes.Load("B");
        run.Frames(2);
        Assert.Equal(2, run.World.Scenes.FindAll<CoroutinerInstance>().Count);
        run.Seconds(0.6);
        Assert.Equal(["done"], heard);
        Assert.Empty(run.World.Scenes.FindAll<CoroutinerInstance>());

        IEnumerator Work(bool breaks)
        {
            yield return Wait.Seconds(0.5f);
            heard.Add(breaks ? throw new InvalidOperationException("on purpose") : "done");
        }
    }

    [Fact]
    public void APoolHandsOutWhatCameBackFirst()
    {
        using GameRun run = new();
        var pool = run.Add<Pool>(p =>
        {
            p.startAmount = 2;
            p.itemPrefab = new Template("plank", () => new SceneObject("x"));
        });
        var (a, b) = (pool.GetItem, pool.GetItem);
        b.Name = "used";
        pool.ReturnItem(b, false);
        pool.ReturnItem(a);
        Assert.Equal((false, true, "plank"), (b.IsActive, a.IsActive, b.Name));
        Assert.Equal([b, a], [pool.GetItem, pool.GetItem]);
        Assert.DoesNotContain(pool.GetItem, (SceneObject[])[a, b]);
    }

    private static GameRun TwoScenes()
    {
        GameRun run = new();
        run.World.Scenes.Register("A", static _ => { });
        run.World.Scenes.Register("B", static scene => scene.Add("late").Add<Light>());
        run.World.Scenes.Load("A");
        run.Frames(2);
        return run;
    }

    private sealed class Guarded : Singleton<Guarded>
    {
        public int Created { get; private set; }

        public bool FoundItself { get; private set; }

        protected override void OnWake() => FoundItself = Instance == this;

        protected override void OnCreated() => Created++;
    }

    private sealed class Light : SingletonComponent<Light>;

    private sealed class Probe : Component;
}
