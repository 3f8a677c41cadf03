using Bopster.Game.Tests.Play;

namespace Bopster.Game.Tests.Events;

/// <summary>The stars that fall between the notes.</summary>
public sealed class LuckyStarTests
{
    [Theory]
    [InlineData(GameMode.StoryMode)]
    [InlineData(GameMode.StoryModeNoteUp)]
    public void AStarComesAgainLikeANewOneAndHelpsForItsTime(GameMode mode)
    {
        using PlayRun run = new("50:0", musicSeconds: 55, mode: mode);
        run.Until(() => run.SongTime > 1);
        var chances = run.World.Scenes.Find<LuckyStarItemController>()!;
        chances.probability_hp1 = chances.probability_hp2 = chances.probability_hp3 = 100;
        var first = Fall(run);
        run.Until(() => !Star(run).IsStarted, within: 5);
        Assert.Equal(first, Fall(run));

        // A pause holds it where it is.
        run.Game.PauseGame();
        var held = Star(run).Transform.Position;
        run.Seconds(1);
        Assert.Equal(held, Star(run).Transform.Position);
        run.Game.ResumeGame();

        Catch(run);
        Assert.Equal((0, 14), Spend(run));
        run.Seconds(6.8);
        Assert.Equal((0, 14), Spend(run));
        run.Seconds(0.2);
        Assert.Equal((1, 7), Spend(run));

        // It has brought another one, which is the same again.
        run.Frames(2);
        Assert.False(Star(run).IsActivating);
        run.Until(() => !Star(run).IsStarted, within: 5);
        Assert.Equal(first, Fall(run));
        run.Game.EndSong();
        run.Frames(2);
        Assert.False(Star(run).Object.IsActive);
        Assert.Empty(run.Errors);
    }

    [Fact]
    public void AStarGoesWhenTheSongGoesBack()
    {
        using PlayRun run = new("50:0", musicSeconds: 55);
        run.Until(() => run.SongTime > 5);
        run.World.Scenes.Find<LuckyStarItemController>()!.probability_hp2 = 100;
        Fall(run);
        run.Game.musicController.SetTimePlayMusic(2);
        run.Frames(3);
        Assert.False(Star(run).IsStarted);
        Assert.Empty(run.Errors);
    }

    [Fact]
    public void OfSeveralStarsOnlyTheNextSaysWhatItBrings()
    {
        using PlayRun run = new("50:0", musicSeconds: 55);
        run.Until(() => run.SongTime > 1);
        run.World.Scenes.Find<LuckyStarItemController>()!.probability_hp2 = 100;
        for (int i = 0; i < 3; i++)
        {
            run.Game.DecreaseHP(1);
            run.Seconds(0.4);
        }

        List<LuckyStarItem> talking = [];
        run.Until(() =>
        {
            var stars = run.World.Scenes.FindAll<LuckyStarItem>();
            if (stars.SingleOrDefault(static star => star.Object.Find("promise")!.ActiveSelf) is { } talks && talking.LastOrDefault() != talks)
            {
                talking.Add(talks);
            }

            return stars.Count == 0;
        });
        Assert.Equal(3, talking.Count);
        Assert.Equal(3, talking.Distinct().Count());
    }

    [Fact]
    public void TheFirstSongOfTheStoryTeachesOneThingAtATime()
    {
        using PlayRun run = new("50:0", isLesson: true);
        run.Until(() => run.World.Scenes.Find<LuckyStarItemController>() is not null);
        Assert.Equal(0, run.World.Scenes.Find<LuckyStarItemController>()!.GetProbabilityActive());
    }

    private static LuckyStarItem Star(GameRun run) => run.World.Scenes.FindAll<LuckyStarItem>(hidden: true).Single();

    // Loses health, and tells the size of the star that comes, how far beside a lane, and by how much it is faster than the notes.
    private static (float Scale, float Beside, float Speed) Fall(GameRun run)
    {
        run.Game.DecreaseHP(1);
        var star = Star(run);
        Assert.True(star.IsStarted);
        run.Frame();
        float before = star.Transform.Position.Y, time = run.SongTime;
        run.Frames(5);
        float speed = MathF.Abs(star.Transform.Position.Y - before) / (run.SongTime - time) / run.Game.boxSpeed;
        return (star.star.Scale.X, run.Game.defaulBoxPos.Min(lane => MathF.Abs(lane.Position.X - star.Transform.Position.X)), MathF.Round(speed, 2));
    }

    private static void Catch(GameRun run)
    {
        float line = run.Game.perfectArea.Position.Y;
        run.Until(() => MathF.Abs(Star(run).Transform.Position.Y - line) < 1, within: 10);
        var key = LaneKeys.Letters[run.Game.GetLanePress(Star(run).Transform.Position.X)];
        run.Input.KeyDown(key);
        run.Frame();
        run.Input.KeyUp(key);
        Assert.True(Star(run).IsActivating);
    }

    // What a loss of one costs now, and what seven points bring.
    private static (float Health, int Points) Spend(GameRun run)
    {
        var (health, score) = (run.Game.healthBar.currentHealth, run.Game.score);
        run.Game.AddScore(7);
        run.Game.DecreaseHP(1);
        return (health - run.Game.healthBar.currentHealth, run.Game.score - score);
    }
}
