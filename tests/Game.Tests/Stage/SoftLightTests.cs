namespace Bopster.Game.Tests.Stage;

public sealed class SoftLightTests
{
    /// <summary>Thunder that stays, lightning that flickers, and a part that is nothing but a flash, all within half a second.</summary>
    [Theory]
    [InlineData(true, 1, 1, 1)]
    [InlineData(false, 0.3f, 0.2f, 0)]
    public void WithoutFlashesNothingGetsBrightSuddenly(bool hasFlashes, float thunder, float lightning, float flash)
    {
        using GameRun run = new();
        SettingController.isFlashLightEnable = hasFlashes;
        var stage = run.World.Scenes.Active.Add("stage");
        Clip storm = new()
        {
            Name = "storm",
            Seconds = 0.5f,
            Tracks =
            [
                new("thunder", Animated.Alpha, [new(0, 0), new(0.1f, 1)]),
                new("lightning", Animated.Alpha, [new(0, 0), new(0.1f, 1), new(0.2f, 0), new(0.3f, 1), new(0.4f, 0)]),
                new("flash-white", Animated.Alpha, [new(0, 0), new(0.1f, 1), new(0.5f, 0)]),
            ],
        };
        SpriteRenderer[] parts = [.. storm.Tracks.Select(track => stage.AddChild(track.Path).Add<SpriteRenderer>(part => part.Color = Color.Clear))];
        stage.Add<SoftLight>().Watch(storm);
        stage.Add<ClipPlayer>(player => player.Clip = storm);
        float[] brightest = new float[parts.Length];
        for (int frame = 0; frame < 31; frame++)
        {
            run.Frame();
            brightest = [.. parts.Select((part, i) => Math.Max(brightest[i], part.Color.A))];
        }

        Assert.Equal([thunder, lightning, flash], brightest, (wanted, was) => Math.Abs(wanted - was) < 0.07f);
        run.Seconds(2);
        Assert.Equal(1, parts[0].Color.A, 0.001f);
    }
}
