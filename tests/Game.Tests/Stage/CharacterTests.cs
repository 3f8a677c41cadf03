namespace Bopster.Game.Tests.Stage;

public class CharacterTests
{
    private static readonly Clip Wave = new() { Name = "wave", Seconds = 1 };

    // A controller that has poses for the first four directions only, as most have.
    [Theory]
    [InlineData(0, false, "Sing0", "SingLongStart0", "MissNote0")]
    [InlineData(3, false, "Sing3", "SingLongStart3", "MissNote3")]
    [InlineData(4, false, "Sing0", "SingLongStart0", null)]
    [InlineData(6, false, "Sing2", "SingLongStart2", null)]
    [InlineData(300, false, "Sing0", "SingLongStart0", null)]
    [InlineData(0, true, "Sing3", "SingLongStart3", "MissNote3")]
    [InlineData(1, true, "Sing1", "SingLongStart1", "MissNote1")]
    [InlineData(3, true, "Sing0", "SingLongStart0", "MissNote0")]
    [InlineData(4, true, "Sing3", "SingLongStart3", null)]
    [InlineData(7, true, "Sing0", "SingLongStart0", null)]
    public void EachDirectionFindsItsPose(int direction, bool isMirrored, string sing, string hold, string? miss)
    {
        using GameRun run = new();
        var singer = AddSinger(run);
        singer.isSwapCharacter = isMirrored;
        run.Frames();
        Assert.Equal(sing, StateAfter(run, singer, s => s.Sing(direction)));
        Assert.Equal(hold, StateAfter(run, singer, s => s.SingLongStart(direction)));
        Assert.Equal(miss ?? "Idle", StateAfter(run, singer, s => s.MissNote(direction)));
        Assert.Equal(singer.colorChangeWhenMiss.R, singer.spriteRenderer!.Color.R);
        singer.Idle(120);
        Assert.Equal(Color.White, singer.spriteRenderer.Color);
    }

    [Fact]
    public void ASingerWhoIsSwitchedOffDuringAClipSingsAgainWhenItIsBack()
    {
        using GameRun run = new();
        var singer = AddSinger(run);
        run.Frames();
        singer.PlayAnimationByName("wave");
        Assert.Equal("wave", StateAfter(run, singer, s => s.Sing(1)));
        singer.Object.SetActive(false);
        singer.Object.SetActive(true);
        Assert.Equal("Sing1", StateAfter(run, singer, s => s.Sing(1)));
    }

    private static Character AddSinger(GameRun run)
    {
        Clip still = new() { Name = "still", Seconds = 0.5f };
        string[] names = [.. new[] { "Sing", "SingLongStart", "SingLongEnd", "MissNote" }.SelectMany(n => Enumerable.Range(0, 4).Select(d => n + d))];
        var host = run.World.Scenes.Active.Add("singer");
        host.Add<SpriteRenderer>();
        var animator = host.Add<Animator>(a => a.Controller = new()
        {
            Name = "test",
            Parameters = [new("Idle", ParameterKind.Trigger), .. names.Select(n => new AnimatorParameter(n, ParameterKind.Trigger))],
            States = [new("Idle", still), new("wave", Wave), .. names.Select(n => new AnimatorState(n, still))],
            Transitions = [.. names.Select(n => new AnimatorTransition(null, n, n))],
        });
        return host.Add<Character>(c => (c.animator, c.idleClip) = (animator, still));
    }

    private static string? StateAfter(GameRun run, Character singer, Action<Character> act)
    {
        if (!singer.isPlayingAnimation)
        {
            singer.animator!.Play("Idle");
        }

        act(singer);
        run.Frames();
        return singer.animator!.State?.Name;
    }
}
