using Engine.Motion;

namespace Engine.Tests;

[Collection("game")]
public sealed class AnimationTests
{
    private static readonly Clip Bounce = new()
    {
        Name = "bounce",
        Seconds = 0.5f,
        Loop = true,
        Tracks = [new("", Animated.Y, [new(0, 0), new(0.25f, 1), new(0.5f, 0)])],
        Events = [new(0, "step", 1), new(0.25f, "top"), new(0.4f, "nobody knows this")],
    };

    private static readonly AnimatorController Singer = new()
    {
        Name = "singer",
        Parameters = [new("Idle", ParameterKind.Trigger), new("Sing0", ParameterKind.Trigger), new("Sing1", ParameterKind.Trigger), new("Speed", ParameterKind.Float)],
        States = [new("Idle", Bounce, 1, "Speed"), new("Sing0", Pose("left", -1)), new("Sing1", Pose("right", 1))],
        Transitions = [new("Idle", "Idle", "Idle"), new(null, "Sing0", "Sing0"), new(null, "Sing1", "Sing1"), new("Sing0", "Idle", null), new("Sing1", "Idle", null)],
    };

    [Fact]
    public void ATriggerStaysSetUntilATransitionUsesIt()
    {
        using TestWorld test = new();
        var animator = test.Scene.Add("singer").Add<Animator>(a => a.Controller = Singer);
        Assert.Equal("Idle", animator.State!.Name);
        animator.SetTrigger("Sing0");
        test.Frames();
        Assert.Equal("Sing0", animator.State.Name);
        Assert.Equal(-1, animator.Transform.LocalX);

        // Not from this state: it waits until the pose is over, and then begins the idling anew.
        animator.SetTrigger("Idle");
        test.Seconds(0.1);
        Assert.Equal("Sing0", animator.State.Name);
        test.Seconds(0.15);
        Assert.Equal("Idle", animator.State.Name);

        animator.SetTrigger("Sing0");
        animator.SetTrigger("Sing1");
        animator.SetTrigger("Dance");
        test.Frames();
        Assert.Equal("Sing1", animator.State.Name);
        animator.SetTrigger("Sing0");
        animator.ResetTrigger("Sing0");
        test.Frames();
        Assert.Equal("Sing1", animator.State.Name);
        Assert.False(animator.Has("Dance"));
    }

    [Fact]
    public void WhatIsAskedWhileHiddenHappensAfterTheDefaultState()
    {
        using TestWorld test = new();
        SceneObject singer = new("singer");
        singer.SetActive(false);
        var animator = singer.Add<Animator>(a => a.Controller = Singer);
        singer.Add<Hooks>();
        test.Scene.Add(singer);
        animator.Play("Sing1");
        test.Frames(2);
        singer.SetActive(true);
        Assert.Equal("Sing1", animator.State!.Name);
        singer.SetActive(false);
        singer.SetActive(true);
        Assert.Equal("Idle", animator.State!.Name);

        // Played at a share of its length, it can stand still there.
        animator.Play("Idle", 0.25f);
        animator.Speed = 0;
        test.Frames(5);
        Assert.Equal(0.5f, singer.Transform.LocalY, 0.001f);
    }

    [Fact]
    public void AFloatScalesTheSpeedAndEventsComeOnceARound()
    {
        using TestWorld test = new();
        var singer = test.Scene.Add("singer");
        var hooks = singer.Add<Hooks>();
        var animator = singer.Add<Animator>(a => a.Controller = Singer);
        animator.SetFloat("Speed", 2);
        test.Frames();
        test.Seconds(0.5);
        Assert.Equal(["step 1", "top ", "step 1", "top ", "step 1"], hooks.Calls);
        Assert.Contains(test.World.Log.Recent, l => l.Text.Contains("nobody knows this", StringComparison.Ordinal));
        Assert.Empty(test.Errors);

        // Late updates have the last word.
        singer.Add<Late>();
        test.Frames();
        Assert.Equal(7, singer.Transform.LocalY);
    }

    [Fact]
    public void ParticlesLiveAsLongAsTheySay()
    {
        using TestWorld test = new();
        var sparks = test.Scene.Add("sparks").Add<ParticleSystem>(p => (p.Burst, p.Life, p.Speed, p.PlaysOnEnable) = (20, (0.3f, 0.5f), 2, false));
        test.Frames();
        Assert.Equal(0, sparks.Count);
        sparks.Play();
        test.Frames();
        Assert.Equal(20, sparks.Count);
        CanvasTests.Recorder recorder = new();
        sparks.Draw(recorder);
        Assert.Equal(20, recorder.Quads);
        test.Seconds(0.5);
        Assert.Equal(0, sparks.Count);

        sparks.Rate = 100;
        sparks.Burst = 0;
        sparks.Restart();
        test.Seconds(1);
        Assert.InRange(sparks.Count, 30, 50);
        Assert.InRange(TestWorld.LeastBytes(() => test.Seconds(1)), 0, 1000);
        sparks.Stop();
        test.Seconds(0.5);
        Assert.Equal(0, sparks.Count);
    }

    private static Clip Pose(string name, float x) => new()
    {
        Name = name,
        Seconds = 0.2f,
        Tracks = [new("", Animated.X, [new(0, x)])],
    };

    private sealed class Hooks : Component, IClipHooks
    {
        public List<string> Calls { get; } = [];

        public bool Call(string hook, object? argument)
        {
            if (hook is "step" or "top")
            {
                Calls.Add($"{hook} {argument}");
                return true;
            }

            return false;
        }
    }

    private sealed class Late : Component
    {
        protected internal override void LateUpdate() => Transform.LocalY = 7;
    }
}
