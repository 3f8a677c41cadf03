using Bopster.Game.Tests.Play;

namespace Bopster.Game.Tests.Stage;

public class StageEffectTests
{
    /// <summary>The puzzle hides a letter in the middle of its press; the notes must answer again.</summary>
    [Fact]
    public void LettersAmongTheLanesKeepTheNotesQuietOnlyWhileOneIsHeld()
    {
        using PlayRun run = new("9:0");
        var (low, other, high) = (Letter(run, -1), Letter(run, -2), Letter(run, 0.5f));
        high.OnPress(default);
        Assert.True(run.Game.canTouchedNote);
        low.OnPress(default);
        other.OnPress(default);
        low.OnRelease(default);
        Assert.False(run.Game.canTouchedNote);
        other.Object.SetActive(false);
        Assert.True(run.Game.canTouchedNote);
    }

    [Fact]
    public void AnAtlasTextGivesOneSpriteForEachPlace()
    {
        using GameRun run = new();
        const string Text = """
            <Atlas><SubTexture name="a" x="10.7" y="5" width="100" height="50"/><SubTexture name="b" x="10.2" y="5" width="9" height="9"/>
            <Group><SubTexture name="c" width="20" height="30"/></Group></Atlas>
            """;
        var sprites = new ZorvSpriteConverter().Convert(new Texture("atlas", 512, 512, []), Text);
        Assert.Equal(["a", "c"], sprites.Select(s => s.Name));
        Assert.Equal(new Vector4(-0.5f, 0, 0.5f, 0.5f), sprites[0].Box);
    }

    private static OnTapSprite Letter(PlayRun run, float y)
    {
        var letter = run.World.Scenes.Active.Add("letter");
        letter.Transform.Position = new(0, y, 0);
        return letter.Add<OnTapSprite>();
    }
}
