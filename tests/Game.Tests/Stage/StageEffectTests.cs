using Bopster.Game.Tests.Play;

namespace Bopster.Game.Tests.Stage;

public class StageEffectTests
{
    /// <summary>A puzzle hides a letter in the middle of its press: that finger still isn't for the lane behind it.</summary>
    [Fact]
    public void APressOnALetterNeverReachesTheLanes()
    {
        using PlayRun run = new("9:0");
        run.Until(() => run.SongTime > 1);
        var letter = run.World.Scenes.Active.Add("letter");
        letter.Transform.Position = new(run.Game.defaulBoxPos[2].Position.X, -2, 0);
        letter.Add<OnTapSprite>().onTap = () => letter.SetActive(false);
        run.Frame();
        run.Touch(1, lane: 2, y: -2);
        Assert.False(letter.ActiveSelf);
        Assert.Equal(0, run.Game.missCount);
        run.Touch(1, lane: 2, y: -2);
        Assert.Equal(1, run.Game.missCount);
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
}
