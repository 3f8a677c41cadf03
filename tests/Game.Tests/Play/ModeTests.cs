namespace Bopster.Game.Tests.Play;

/// <summary>What other ways to play may leave out or turn around.</summary>
public class ModeTests
{
    [Fact]
    public void ASongWithoutLanesIsHeardToItsEndAndCanBeResized()
    {
        using PlayRun run = new("2:0 4:1", musicSeconds: 6);
        run.World.Scenes.Register(
            SceneController.SCENE_GAME, static scene => GameScene.Build<Stroll, MusicController, HealthBar, GameUI>(scene, hasLanes: false));
        run.World.Scenes.Load(SceneController.SCENE_GAME);
        run.Frames(2);
        run.Until(() => run.SongTime > 1);
        (run.Window.Width, run.Window.Height) = (1600, 900);
        run.Input.KeyDown(Key.D);
        run.Until(() => DataTransaction.Instance.matchRecorder is not null);
        Assert.Equal((GameResultType.WIN, 0), (DataTransaction.Instance.gameResult, DataTransaction.Instance.missCount));
        Assert.Empty(run.World.Log.Errors);
    }

    /// <summary>The same presses on the same notes, once falling and once rising: taps, a chord, a held note and one that nobody presses.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(1.6f)]
    public void RisingNotesAreJudgedLikeFallingOnes(float speed)
    {
        Assert.Equal(Play(GameMode.FreePlay), Play(GameMode.FreePlayNoteUp));

        string Play(GameMode mode)
        {
            using PlayRun run = new("2:0 3:1 4:0,1 5:2+1.5 8:3 9:3", musicSeconds: 14, song: s => s.speedMultiple = speed, mode: mode);
            List<string> told = [];
            foreach (var (time, lane, seconds) in ((float, int, float)[])[(2.225f, 0, 0), (3.33f, 1, 0), (4.2f, 0, 0), (5.3f, 2, 1), (7, 1, 0), (9.14f, 3, 0)])
            {
                run.Until(() => run.SongTime >= time);
                run.Press(1, lane, y: -2);
                run.Until(() => run.SongTime >= time + seconds);
                run.Release(1, lane, y: -2);
                told.Add($"{run.Game.perfectCount} {run.Game.goodCount} {run.Game.coolCount} {run.Game.badCount} {run.Game.missCount} {run.Game.score}");
            }

            run.Until(() => run.SongTime > 13);
            return string.Join(", ", told) + $", {run.Game.missCount}";
        }
    }

    /// <summary>Behind the note, but not yet out of reach: a falling note forgives that.</summary>
    [Theory]
    [InlineData(GameMode.FreePlay, 1)]
    [InlineData(GameMode.FreePlayNoteUp, 0)]
    public void ALatePressMeetsNoRisingNote(GameMode mode, int hits)
    {
        using PlayRun run = new("2:0", mode: mode);
        run.Until(() => run.SongTime >= 2 + GameRun.HitDelay + 0.2f);
        run.Press(1, 0, y: -2);
        Assert.Equal(hits, run.Game.badCount);
    }

    /// <summary>At least twice as much as usual where one learns in the middle of a song.</summary>
    [Theory]
    [InlineData(GameMode.FreePlay, 0, 40)]
    [InlineData(GameMode.FreePlayNoteUp, 0, 80)]
    [InlineData(GameMode.FreePlayNoteUp, 50, 80)]
    [InlineData(GameMode.FreePlayNoteUp, 90, 90)]
    public void TheStageOrTheSettingsFromOutsideGiveTheHealth(GameMode mode, int ofStage, float health)
    {
        RemoteTable remote = new(new Dictionary<string, string> { ["MAXHEL"] = "40" });
        using PlayRun run = new("2:0", mode: mode, remote: remote, stage: stage => stage.maxHealth = ofStage);
        run.Until(() => run.Game.isPlaying());
        Assert.Equal(health, run.Game.healthBar.MAX_HEALTH);
    }

    private sealed class Stroll : GameController
    {
        protected override void PlayNotes()
        {
        }
    }
}
