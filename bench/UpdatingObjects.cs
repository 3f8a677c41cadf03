using System.Collections;
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine;

namespace Bopster.Bench;

/// <summary>One frame of 2,000 moving objects: each has an update, a tween and a routine that waits for the next frame.</summary>
[MemoryDiagnoser]
public class UpdatingObjects : IDisposable
{
    private const int Count = 2000;

    private readonly ScriptedClock clock = new();
    private World world = null!;

    [GlobalSetup]
    public void SetUp()
    {
        world = new World(HeadlessSources.Make(clock));
        for (int i = 0; i < Count; i++)
        {
            world.Scenes.Active.Add($"mover {i}").Add<Mover>();
        }

        Frame();
    }

    [GlobalCleanup]
    public void Dispose()
    {
        world.Dispose();
        GC.SuppressFinalize(this);
    }

    [Benchmark]
    public void Frame()
    {
        clock.Seconds += 1.0 / 60;
        world.Frame();
    }

    private sealed class Mover : Component
    {
        protected internal override void Start()
        {
            Transform.ScaleTo(2, 1).Repeat();
            StartRoutine(Turn());
        }

        protected internal override void Update() => Transform.LocalPosition += new Vector3(0.01f, 0, 0);

        private IEnumerator Turn()
        {
            while (true)
            {
                Transform.Angle += 1;
                yield return null;
            }
        }
    }
}
