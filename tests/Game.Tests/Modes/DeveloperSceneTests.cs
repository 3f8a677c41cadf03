/*
 * Runs the scenes named in DeveloperScenes through GameRun, which steps the game frame by frame,
 * and checks what they leave behind. Input goes in as key events, and the outcome is read from the
 * live objects: the animator's state, the loaded stage, or the list that the beat recorder saved.
 */
namespace Bopster.Game.Tests.Modes;

/// <summary>The scenes that only developers open.</summary>
public sealed class DeveloperSceneTests
{
    /// <summary>Digits choose how a lane is played, arrows play it; of several digits in a frame the last one counts.</summary>
    [Theory]
    [InlineData("", "SingLongStart0", "SingLongEnd0")]
    [InlineData("1", "Sing0", "Sing0")]
    [InlineData("12", "MissNote0", "MissNote0")]
    [InlineData("120", "MissNote0", "MissNote0")]
    public void TheKeysPlayTheSinger(string digits, string pressed, string released)
    {
        using GameRun run = new(DeveloperScenes.SINGER);
        run.Frames(2);
        var animator = run.World.Scenes.Find<Character>()!.animator!;
        // All digits go down without a frame between them, so the scene meets them together. After
        // "12" a further 0 changes nothing: "120" ends in the same MissNote0.
        foreach (char digit in digits)
        {
            run.Input.KeyDown(Key.Digit0 + (digit - '0'));
        }

        run.Input.KeyDown(Key.Left);
        run.Frame();
        Assert.Equal(pressed, animator.State!.Name);
        run.Input.KeyUp(Key.Left);
        run.Frame();
        Assert.Equal(released, animator.State!.Name);
        Assert.Single(run.World.Scenes.FindAll<BPMTick>());
    }

    [Fact]
    public void TheStageIsPlayedWithItsSong()
    {
        using GameRun run = new(DeveloperScenes.STAGE);
        run.Until(() => GameController.THIS is { gameState: GameState.PLAYING });
        Assert.Equal(("rain-check", "rain-check"), (run.Game.songID, run.Game.mapData.Object.Name));
        Assert.Null(LevelController.ins!.customAudioClip);
        Assert.Empty(run.Errors);
    }

    [Fact]
    public async Task TheBeatsOfARecordingAreStored()
    {
        using GameRun run = new(DeveloperScenes.BEATS);
        run.Frames(2);
        var recorder = run.World.Scenes.Find<DNBGenerateDataController>()!;
        // The clip is loaded before the recording starts, so the ten seconds that follow are not
        // spent waiting for it; every stored time must then lie between 0 and 10.1.
        await recorder.audioSource.Clip!.Load();
        recorder.StartGenerateData();
        run.Seconds(10);
        recorder.FinishGenerateData();
        var stored = BinaryFileStore.Instance.Load<List<float>>("rain-check")!;
        Assert.Equal(recorder.listNotes, stored);
        Assert.True(stored.Count > 8 && stored.TrueForAll(static t => t is > 0 and < 10.1f), $"{stored.Count} beats");
    }
}
