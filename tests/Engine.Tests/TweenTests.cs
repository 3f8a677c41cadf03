using System.Collections;
using System.Numerics;

namespace Engine.Tests;

[Collection("game")]
public sealed class TweenTests
{
    [Fact]
    public void AZeroLengthZoomShowsInTheFrameThatFollows()
    {
        using TestWorld test = new();
        var camera = test.Scene.Add("camera").Add<Camera>();
        camera.Size = 5;
        var host = test.Scene.Add("host").Add<Host>();
        float between = 0;
        IEnumerator Zoom()
        {
            yield return Wait.EndOfFrame;
            Tween.To(() => camera.Size, v => camera.Size = v, 5 / 1.4f, 0);
            yield return Wait.EndOfFrame;
            between = camera.Size;
            Tween.To(() => camera.Size, v => camera.Size = v, 5, 0.5f);
        }

        host.StartRoutine(Zoom());
        test.Frames(2);
        Assert.Equal(5 / 1.4f, between, 5);
        test.Seconds(0.25);
        Assert.InRange(camera.Size, 4, 4.99f);
        test.Seconds(0.3);
        Assert.Equal(5, camera.Size);
    }

    [Fact]
    public void APanelThatSlidesInIsNeverSeenAtItsGoalBefore()
    {
        using TestWorld test = new();
        var panel = new SceneObject("panel");
        panel.SetActive(false);
        panel.Transform.LocalY = 3;
        test.Scene.Add(panel);
        Tween.Sequence().Do(() => { }).Repeat();
        panel.Transform.MoveLocalYTo(-10, 0).Then(() =>
        {
            panel.SetActive(true);
            panel.Transform.MoveLocalYTo(3, 0.5f);
        });
        List<float> seen = [];
        for (int i = 0; i < 40; i++)
        {
            test.Frames();
            if (panel.IsActive)
            {
                seen.Add(panel.Transform.LocalY);
            }
        }

        Assert.Equal(-10, seen[0]);
        Assert.Equal(3, seen[^1]);
        Assert.Equal(seen.Order(), seen);
        Assert.Empty(test.Errors);
    }

    [Fact]
    public void SequencesRepeatAsAWhole()
    {
        using TestWorld test = new();
        var o = test.Scene.Add("o");
        List<string> steps = [];
        Tween.Sequence()
            .Append(o.Transform.MoveLocalXTo(10, 0.1f).With(Ease.Linear))
            .Join(o.Transform.MoveLocalYTo(5, 0.05f))
            .Do(() => steps.Add($"x {o.Transform.LocalX:0}"))
            .Wait(0.1f)
            .Append(o.Transform.MoveLocalXTo(0, 0.1f))
            .Repeat(2)
            .Then(() => steps.Add("done"));
        test.Seconds(0.15);
        Assert.Equal(10, o.Transform.LocalX);
        Assert.Equal(5, o.Transform.LocalY);
        test.Seconds(0.6);
        Assert.Equal(["x 10", "x 10", "done"], steps);
        Assert.Equal(0, o.Transform.LocalX);
    }

    [Fact]
    public void StoppingCompletingAndLosingTheTarget()
    {
        using TestWorld test = new();
        var o = test.Scene.Add("o");
        int completed = 0;
        o.Transform.MoveLocalXTo(10, 1).Named("a").Then(() => completed++);
        o.Transform.MoveLocalYTo(10, 1).Then(() => completed++);
        o.Transform.TurnBy(360, 1).Repeat();
        test.Frames(3);
        Assert.Equal(1, Tween.Stop("a"));
        Assert.InRange(o.Transform.LocalX, 0.01f, 9);
        Tween.CompleteAll();
        Assert.Equal(10, o.Transform.LocalY);
        Assert.Equal(1, completed);
        Assert.True(Tween.IsAnyRunning(o));
        o.Transform.ScaleTo(2, 1).Then(() => completed++);
        o.Destroy();
        test.Seconds(2);
        Assert.Equal(1, completed);
        Assert.False(Tween.IsAnyRunning(o));
    }

    [Fact]
    public void CompletionActionsMayStartStopAndCompleteOthers()
    {
        using TestWorld test = new();
        var o = test.Scene.Add("o");
        List<string> steps = [];

        // Two that start each other: completing all comes to an end.
        void There() => o.Transform.MoveLocalXTo(1, 1).Then(Back);
        void Back() => o.Transform.MoveLocalXTo(0, 1).Then(There);
        There();
        Tween.CompleteAll();
        Assert.Equal(1, o.Transform.LocalX);
        Tween.Stop(o);

        Tween stopped = Tween.Call(0.1f, () => steps.Add("never"));
        Tween.Call(0.1f, () => steps.Add("first")).Then(Tween.CompleteAll);
        Sequence sequence = Tween.Sequence();
        sequence.Do(() => steps.Add("step")).Do(sequence.Stop).Do(() => steps.Add("after the stop")).Then(() => steps.Add("never"));
        Tween.Call(5, () => steps.Add("hurried"));
        stopped.Stop();
        test.Frames(10);
        Assert.Equal(["step", "first", "hurried"], steps);
        Assert.Empty(test.Errors);
    }

    [Fact]
    public void ALongFrameLeavesOutNoRound()
    {
        using TestWorld test = new();
        int rounds = 0;
        int ends = 0;
        Tween.Sequence().Wait(0.05f).Do(() => rounds++).Repeat(3).Then(() => ends++);
        test.Clock.Seconds += 0.3;
        test.Frames(2);
        Assert.Equal((3, 1), (rounds, ends));
    }

    [Fact]
    public void ASequenceWithoutEndGoesWithWhatItMoves()
    {
        using TestWorld test = new();
        var o = test.Scene.Add("o");
        var breath = Tween.Sequence().Append(o.Transform.ScaleTo(2, 0.1f)).Append(o.Transform.ScaleTo(1, 0.1f)).Repeat();
        test.Seconds(1);
        Assert.True(breath.IsRunning);
        o.Destroy();
        test.Frames(2);
        Assert.False(breath.IsRunning);
    }

    [Fact]
    public void AShakeEndsExactlyWhereItBegan()
    {
        using TestWorld test = new();
        var o = test.Scene.Add("o");
        o.Transform.LocalPosition = new(1, 2, 3);
        o.Transform.ShakePosition(0.4f, new Vector3(1, 1, 0));
        test.Seconds(0.1);
        Assert.NotEqual(new Vector3(1, 2, 3), o.Transform.LocalPosition);
        test.Seconds(0.4);
        Assert.Equal(new Vector3(1, 2, 3), o.Transform.LocalPosition);
    }

    private sealed class Host : Component;
}
