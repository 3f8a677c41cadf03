namespace Bopster.Game.Tests.Play;

public class LostSoundTests
{
    [Fact]
    public void ASongThatFallsSilentWaitsOnceAndSaysWhy()
    {
        using Headphones headphones = new();
        using PlayRun run = new("3:0 5:1 9:2", sound: headphones);
        Robot robot = new(run);
        run.Player = robot.Play;
        run.Until(() => run.SongTime > 4);
        headphones.IsLost = true;
        run.Frames(2);
        var panel = run.World.Scenes.Find<PanelDimmer>()!.pausePanel!;
        Assert.Equal((GameState.PAUSE, true), (run.Game.gameState, panel.IsActive));
        Assert.Equal("The sound device is gone.", run.World.Scenes.Find<Toast>()?.infoText);

        run.Game.gameUI.OnPauseScreenPlayButtonClick(panel);
        run.Until(() => run.Game.perfectCount == 3);
        Assert.Null(run.World.Scenes.Find<Toast>());
    }

    private sealed class Headphones : IAudioOutput
    {
        private readonly SilentOutput ear = new();

        public bool IsLost { get; set; }

        public bool IsHeard => false;

        public int SampleRate => ear.SampleRate;

        public double Seconds => ear.Seconds;

        public void Start(AudioPull pull) => ear.Start(pull);

        public void Advance(double seconds) => ear.Advance(seconds);

        public void Dispose() => ear.Dispose();
    }
}
