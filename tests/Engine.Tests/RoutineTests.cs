using System.Collections;

namespace Engine.Tests;

[Collection("game")]
public sealed class RoutineTests
{
    private readonly List<string> notes = [];

    public static TheoryData<string> Waits => ["frame", "seconds", "fixed", "end", "condition", "routine"];

    [Theory]
    [MemberData(nameof(Waits))]
    public void HoweverARoutineEndsItsCleanUpRunsOnce(string wait)
    {
        Action<TestWorld, Host, Routine>[] endings =
        [
            (_, host, _) => host.Object.SetActive(false),
            (_, host, _) => host.Object.Destroy(),
            (_, _, routine) => routine.Stop(),
            (test, _, _) => test.World.Scenes.Load("empty"),
        ];
        foreach (var end in endings)
        {
            using TestWorld test = new();
            test.World.Scenes.Register("empty", _ => { });
            notes.Clear();
            var host = test.Scene.Add("host").Add<Host>();
            var inner = host.StartRoutine(Waiting("inner", wait, host));
            var outer = host.StartRoutine(WaitingFor(inner));
            test.Frames(3);
            Assert.False(inner.IsDone);
            end(test, host, inner);
            test.Frames(3);
            Assert.Equal(1, notes.Count(n => n == "inner cleaned"));
            Assert.True(inner.IsDone && outer.IsDone);
            Assert.DoesNotContain("outer went on", notes);
            Assert.Empty(test.Errors);
        }
    }

    [Fact]
    public void AfterAnErrorOnlyTheWaiterGoesOn()
    {
        using TestWorld test = new();
        var host = test.Scene.Add("host").Add<Host>();
        host.StartRoutine(WaitingFor(host.StartRoutine(Failing())));
        host.StartRoutine(Nesting(Failing()));
        test.Frames(5);
        Assert.Equal(2, test.Errors.Count);
        Assert.Contains("outer went on", notes);
        Assert.Contains("nesting went on", notes);
    }

    [Fact]
    public void WaitsEndInTheRightFrame()
    {
        using TestWorld test = new();
        var host = test.Scene.Add("host").Add<Host>();
        long start = Time.FrameCount;
        host.StartRoutine(Many(() => Wait.Seconds(1 / 60f), 100_000));
        while (notes.Count == 0)
        {
            test.Frames();
        }

        Assert.Equal(100_000, Time.FrameCount - start);

        notes.Clear();
        start = Time.FrameCount;
        host.StartRoutine(Many(() => Wait.Seconds(0), 3));
        host.StartRoutine(Many(() => Wait.EndOfFrame, 3));
        test.Frames(3);
        Assert.Equal(2, notes.Count);

        Time.Scale = 0;
        notes.Clear();
        host.StartRoutine(Many(() => Wait.Seconds(0.01f), 1));
        host.StartRoutine(Many(() => Wait.RealSeconds(0.01f), 1));
        test.Frames(5);
        Assert.Single(notes);
    }

    /// <summary>Waiting for a routine takes no longer than the routine does, and no wait ends in the phase that began it.</summary>
    [Fact]
    public void WhoWaitsForARoutineGoesOnInTheSameFrame()
    {
        using TestWorld test = new();
        var host = test.Scene.Add("host").Add<Host>();
        host.StartRoutine(Chain(() => host.StartRoutine(Many(() => Wait.EndOfFrame, 1))));
        test.Frames();
        Assert.Equal(["done", "outer went on"], notes);
        test.Frames();
        Assert.Equal("end of the next frame", notes[^1]);
    }

    [Fact]
    public void AnInactiveObjectRefusesRoutines()
    {
        using TestWorld test = new();
        var host = test.Scene.Add("host").Add<Host>();
        host.Object.SetActive(false);
        Assert.True(host.StartRoutine(Many(() => null, 1)).IsDone);
        Assert.Empty(notes);
    }

    private static IEnumerator Failing()
    {
        yield return null;
        throw new InvalidOperationException("broken on purpose");
    }

    private IEnumerator Many(Func<object?> wait, int times)
    {
        for (int i = 0; i < times; i++)
        {
            yield return wait();
        }

        notes.Add("done");
    }

    private IEnumerator Chain(Func<Routine> start)
    {
        yield return start();
        notes.Add("outer went on");
        yield return Wait.EndOfFrame;
        notes.Add("end of the next frame");
    }

    private IEnumerator Nesting(IEnumerator inner)
    {
        yield return inner;
        notes.Add("nesting went on");
    }

    private IEnumerator WaitingFor(Routine routine)
    {
        yield return routine;
        notes.Add("outer went on");
    }

    private IEnumerator Waiting(string name, string wait, Host host)
    {
        try
        {
            while (true)
            {
                yield return wait switch
                {
                    "seconds" => Wait.Seconds(100),
                    "fixed" => Wait.FixedStep,
                    "end" => Wait.EndOfFrame,
                    "condition" => Wait.Until(() => false),
                    "routine" => host.StartRoutine(Waiting("deep", "seconds", host)),
                    _ => null,
                };
            }
        }
        finally
        {
            notes.Add($"{name} cleaned");
        }
    }

    private sealed class Host : Component;
}
