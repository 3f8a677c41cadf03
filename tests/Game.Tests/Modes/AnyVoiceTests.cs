using Bopster.Game.Tests.Menus;
using Bopster.Game.Tests.Play;

namespace Bopster.Game.Tests.Modes;

/// <summary>One singer, one tune, and a song that waits for the player.</summary>
public sealed class AnyVoiceTests
{
    private const string Tune = "hold-the-evening";

    [Fact]
    public void TheSongWaitsForThePlayerAndRunsWithHim()
    {
        using VoiceRun run = new("juno");
        run.Until(() => run.Game.IsWaiting);
        float time = run.SongTime;
        run.Seconds(60);
        Assert.Equal((true, time), (run.Game.IsWaiting, run.SongTime));

        // Another lane bends the note, two lanes by an octave; the voice stays that of the note's own lane.
        var first = run.Next;
        int lane = first.lane >= 2 ? first.lane - 2 : first.lane + 2, written = first.midi, sung = written + (lane > first.lane ? 12 : -12);
        run.Tap(lane);
        Assert.Equal((sung, BoxState.PERFECT), (first.midi, first.boxState));
        Assert.Equal($"voice-juno-{first.lane}", run.Voice.Clip!.Name);
        Assert.Equal(MathF.Pow(2, (sung - new[] { 69, 72, 74, 77 }[first.lane]) / 12f), run.Voice.Pitch, 4);

        // Who runs ahead takes the song along, far before the note's time.
        for (int touch = 0; touch < 4; touch++)
        {
            var next = run.Next;
            run.Tap(next.lane);
            Assert.True(next.isTouched && run.SongTime >= next.noteStartTime);
            Assert.Equal(BoxState.BAD, next.boxState);
            Assert.True(Robot.Gap(run) < 0.001, $"The notes are {Robot.Gap(run)} s away from the song.");
        }

        run.SingToEnd();
        Assert.Equal((GameResultType.WIN, 0), (DataTransaction.Instance.gameResult, DataTransaction.Instance.missCount));
        Assert.Equal(0, GameStatic.getHighScoreStar(Tune));

        // The way on leads back to the singers, where the score stands on the tune's row.
        run.Click("NEXT");
        run.Until(() => run.World.Scenes.FindAll<CharacterItemUI>().Count > 0);
        run.Click("Open", run.World.Scenes.FindAll<CharacterItemUI>().Find(static i => i.data.characterID == "juno")!.Object);
        run.Seconds(1);
        var row = run.World.Scenes.FindAll<CharacterTestSongUI>().Find(static r => r.songID == Tune)!;
        string score = StringUtils.getNumberDot(DataTransaction.Instance.matchRecorder!.Score);
        Assert.Equal("Highscore: " + score, row.Object.GetInChildren<HighScore>()!.Object.GetInChildren<Text>()!.Content);
        Assert.Empty(run.Errors);
    }

    [Fact]
    public void APressOnTheSingerSingsTheNoteAsItIsButOneOnAButtonDoesNot()
    {
        using VoiceRun run = new();
        run.Until(() => run.Game.IsWaiting);
        var note = run.Next;
        int written = note.midi;

        // The pause button, and then the one that goes on: the song waits again for the same note.
        Press("pause");
        Assert.Equal(GameState.PAUSE, run.Game.gameState);
        run.Seconds(1);
        Press("SING ON");
        run.Until(() => run.Game.IsWaiting);
        Assert.Equal((false, written, note), (note.isTouched, note.midi, run.Game.WaitsFor));

        // Sung once more from the start, nothing is left of what was sung before.
        float first = note.noteStartTime;
        run.Tap(3 - note.lane, y: 1);
        Assert.Equal((true, written), (note.isTouched, note.midi));
        run.Until(() => run.Game is { IsWaiting: true, WaitsFor: { } next } && next.noteStartTime > first);
        Press("pause");
        run.Seconds(1);
        Press("again");
        run.Until(() => run.Game.IsWaiting);
        Assert.Equal((first, 0, 0), (run.Game.WaitsFor!.noteStartTime, run.Game.score, run.Game.perfectCount));
        Assert.Empty(run.Errors);

        void Press(string name)
        {
            var button = run.World.Scenes.FindAll<Button>().Find(b => b.Object.Name == name && b.IsInReach)!;
            run.Input.Press(0, button.Middle);
            run.Frame();
            run.Input.Release(0, button.Middle);
            run.Frame();
        }
    }

    [Fact]
    public void AFinishedSongDoesNotGoOnAfterAPause()
    {
        using VoiceRun run = new(chart: "0.5:0");
        run.Until(() => run.Game.IsWaiting);
        run.Tap(0);
        run.Until(() => run.Game.gameState == GameState.PRE_GAME_OVER);
        run.Game.PauseGame();
        run.Game.ResumeGame();
        run.Until(() => DataTransaction.Instance.matchRecorder is not null);
        Assert.Equal(GameResultType.WIN, DataTransaction.Instance.gameResult);
    }

    /// <summary>A second after the first note of the last row that has one.</summary>
    [Theory]
    [InlineData("1:0 2:1+0.5,2+3", 3.5f)]
    [InlineData("1:0 2:1+0.5 8:-1", 3.5f)]
    [InlineData("1:-1", 0)]
    public void TheEndFollowsTheLastNote(string chart, float end)
    {
        using VoiceRun run = new(chart: chart);
        Assert.Equal(end, run.Game.musicController.GetTotalTimePlay());
        run.SingToEnd();
        Assert.Equal(GameResultType.WIN, DataTransaction.Instance.gameResult);
        Assert.Equal(end == 0, run.Errors.Any(e => e.Text.Contains("has no notes")));
    }

    /// <summary>On all levels: every note of the chart comes once, and the song ends.</summary>
    [Fact]
    public void EveryTuneCanBeSung()
    {
        List<(string Singer, string Tune)> songs;
        using (GameRun run = new())
        {
            songs = [.. Resources.Load<CharacterConfig>("CharacterConfig")!.characterData.SelectMany(s => s.songIds.Select(tune => (s.characterID, tune)))];
            Assert.Equal(LevelController.ins!.songDataCharacterTest!.listSong.Select(static s => s.id).Order(), songs.Select(static s => s.Tune).Distinct().Order());
        }

        foreach (var (singer, tune) in songs.DistinctBy(static s => s.Tune))
        {
            foreach (var level in Enum.GetValues<DifficultyMode>())
            {
                using VoiceRun run = new(singer, tune, level: level);
                int notes = run.Game.musicController.levelData.numNote;
                run.SingToEnd(frameSeconds: 0.05);
                Assert.Equal((tune, notes), (tune, DataTransaction.Instance.perfectCount));
                Assert.Empty(run.Errors);
            }
        }
    }
}
