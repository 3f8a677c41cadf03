using System.Reflection;

namespace Bopster.Game.Tests.Stage;

public class StageHookTests
{
    /// <summary>What the content build lets through must be what a stage answers.</summary>
    [Fact]
    public void AStageAnswersExactlyTheHooksThatTheBuildAllows()
    {
        using GameRun run = new();
        var stage = run.World.Scenes.Active.Add("stage").Add<AnimationTool>();
        string[] hooks = [.. typeof(AnimationTool).GetMethods(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly).Select(m => m.Name).Distinct(), "Dance"];
        var calls = from hook in hooks from value in (object?[])[null, 1, 0.5f, "1:1"] select (hook, value);
        Assert.DoesNotContain(calls, c => stage.Call(c.hook, c.value) != StageHooks.Answer(c.hook, c.value));
    }
}
