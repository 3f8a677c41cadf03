namespace Bopster.Game.Tests.Hud;

public class JudgementTests
{
    /// <summary>A song has more than a thousand hits; the pop-ups come back, and the combo is read to its last digit.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ADozenPopupsServeAWholeSong(bool isFullLayout)
    {
        using GameRun run = new();
        SpawnPool pool = new();
        TextScoreBonusEffect? last = null;
        for (int hit = 1; hit <= 1300; hit++)
        {
            last = (pool.Get() ?? Make(run, pool, isFullLayout)).Get<TextScoreBonusEffect>()!;
            last.PlayEffectByState((BoxState)(hit % 4), hit.ToString(), "1ms", 120 + hit);
            run.Seconds(0.1);
        }

        Assert.InRange(pool.usedObjects.Count + pool.freeObjects.Count, 1, 12);
        if (isFullLayout)
        {
            Assert.Equal("1300", string.Concat(last!.numSprites.Where(n => n.Object.IsActive).Select(n => last.numSpritesSource.IndexOf(n.Sprite!))));
        }
        else
        {
            Assert.Equal("x1300", last!.mainText!.Content);
        }
    }

    private static SceneObject Make(GameRun run, SpawnPool pool, bool isFullLayout)
    {
        var made = PlayDisplay.JudgementText.Build();
        var effect = made.Get<TextScoreBonusEffect>()!;
        effect.container = isFullLayout ? effect.container : null;
        run.World.Scenes.Active.Add(made);
        effect.SetPool(pool);
        pool.AddUsed(made);
        return made;
    }
}
