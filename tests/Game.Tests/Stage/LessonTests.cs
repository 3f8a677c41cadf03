using Bopster.Game.Tests.Play;

namespace Bopster.Game.Tests.Stage;

public sealed class LessonTests : IDisposable
{
    private PlayRun run = null!;

    private TutorialController Lesson => run.Game.Get<TutorialController>()!;

    private List<Dialog> Open => run.World.Scenes.FindAll<Dialog>().FindAll(d => d.Object.IsActive);

    [Fact]
    public void TheSongWaitsForThePlayerAndGoesOnAfterEachLesson()
    {
        run = new("2:0 4.5:1o 5.2:1 12:0", isLesson: true);
        Until(GameState.PAUSE_TUTORIAL);
        float stoppedAt = run.SongTime;
        run.Frames(60);
        Assert.Equal(stoppedAt, run.SongTime);
        Assert.Equal(0, Vector3.Distance(run.Notes.Single(n => n.lane == 0).icon!.Transform.Position, Lesson.pointer!.Transform.Position), 0.001f);

        // A pause in the middle of the lesson: what is pressed there is no note.
        run.Game.PauseGame();
        run.Touch(1, lane: 0, y: -2);
        Assert.Equal(GameState.PAUSE_TUTORIAL, run.Game.gameState);
        run.Game.ResumeGame();
        Tap(Key.D);
        Assert.Equal(GameState.PLAYING, run.Game.gameState);
        Assert.Null(Lesson.pointer);

        // A lesson waits for the end of a pause, and one that is read to its end over the pause panel doesn't end it.
        Until(GameState.PAUSE_TUTORIAL);
        Assert.True(Lesson.opponentNoteShown);
        run.Game.PauseGame();
        run.Seconds(20);
        Assert.Single(Open);
        Tap(Key.Enter);
        Assert.Equal(GameState.PAUSE, run.Game.gameState);
        run.Game.ResumeGame();
        Until(GameState.PLAYING);
    }

    [Fact]
    public void WhoIsAlwaysALittleLateIsNeverStopped()
    {
        run = new("2:0 2.3:1 2.6:2 3:3 3.3:0", isLesson: true);
        run.Player = new Robot(run) { Late = 0.06f }.Play;
        run.Looks = () => Assert.NotEqual(GameState.PAUSE_TUTORIAL, run.Game.gameState);
        run.Until(() => run.SongTime > 4);
        Assert.Equal(5, run.Game.perfectCount);
    }

    [Fact]
    public void TheSongNeverWaitsForANoteThatALongFrameHasTakenOutOfReach()
    {
        run = new("2:0 6:1", isLesson: true);
        run.Until(() => run.SongTime > 2.2f);
        run.Frame(0.7f);
        run.Until(() => run.Game.missCount == 1, within: 1);
    }

    [Fact]
    public void ALessonStaysAsLongAsReadingItTakesWhateverIsSungMeanwhile()
    {
        run = new("3:2 20:0", isLesson: true);
        run.Until(() => run.SongTime > 3.1f);
        Tap(Key.D);
        Assert.True(Lesson.wrongTapShown);
        Tap(Key.J);
        run.Seconds(2.5);
        Assert.Equal((1, GameState.PAUSE_TUTORIAL), (run.Game.perfectCount, run.Game.gameState));
        Assert.Single(Open);
        run.Until(() => run.Game.isPlaying(), within: 10);
        Assert.Empty(Open);
    }

    /// <summary>The song waits at each of them, and the hand stays down with the player's, until one was held.</summary>
    [Fact]
    public void ARibbonIsTaughtUntilOneWasHeld()
    {
        run = new("3:3+1 6:0+1 9:1+1 20:0", isLesson: true);
        Until(GameState.PAUSE_TUTORIAL);
        run.Seconds(10);
        Assert.Equal((GameState.PAUSE_TUTORIAL, HandMove.Hold), (run.Game.gameState, Lesson.pointer!.Get<HintHand>()!.Move));
        Tap(Key.K);
        Assert.True(run.Game.isPlaying());
        Assert.False(Lesson.longNoteShown);

        Until(GameState.PAUSE_TUTORIAL);
        run.Input.KeyDown(Key.D);
        run.Seconds(0.5);
        Assert.Equal((GameState.PLAYING, HandMove.Press), (run.Game.gameState, Lesson.pointer!.Get<HintHand>()!.Move));
        run.Seconds(0.7);
        Assert.True(Lesson is { longNoteShown: true, pointer: null });
        run.Input.KeyUp(Key.D);

        run.Until(() => run.SongTime > 8.95f + GameRun.HitDelay);
        Assert.True(run.Game.isPlaying());
    }

    [Fact]
    public void WhoBeginsAgainInALessonHearsItOnceMore()
    {
        run = new("12:0", isLesson: true);
        TapWrongly();
        run.Game.PauseGame();
        run.Game.SingAgain();
        Assert.Equal((0f, false, null), (run.SongTime, Lesson.wrongTapShown, Lesson.pointer));
        Assert.Empty(Open);
        TapWrongly();
        Assert.Single(Open);

        void TapWrongly()
        {
            run.Until(() => run.SongTime > 1);
            Tap(Key.F);
            Assert.Equal(GameState.PAUSE_TUTORIAL, run.Game.gameState);
        }
    }

    [Fact]
    public void ANewcomerWhoTriesTheKeysLosesNothingAndIsNotLeftWaiting()
    {
        run = new("12:0", isLesson: true);
        run.Until(() => run.Game.isPlaying());
        Assert.Equal(0, run.SongTime);
        Tap(Key.D);
        Assert.Equal(0, run.Game.missCount);

        run.Until(() => run.SongTime > 1);
        Tap(Key.F);
        Assert.Equal(GameState.PAUSE_TUTORIAL, run.Game.gameState);
        float health = run.Game.healthBar.currentHealth;
        Tap(Key.J);
        Tap(Key.K);
        Assert.Equal((1, health), (run.Game.missCount, run.Game.healthBar.currentHealth));

        // The lesson asks for no press, so it goes on when it has been read.
        run.Until(() => run.Game.isPlaying(), within: 10);
    }

    [Fact]
    public void TheSongReachesItsEndWhateverThePlayerAndTheTextsLack()
    {
        run = new("2:0 4:1o 4.6:1 6:2+1 8:3 9:1o 10:0", musicSeconds: 13, isLesson: true);
        run.World.Resources.Register("maps/tutorial-wrong-tap", new TextAsset("nothing to say", "\n"));
        run.Until(() => run.SongTime > 0.5f);
        Tap(Key.K);

        // A player who waits for every hand, only taps, and reads what is said.
        run.Player = input =>
        {
            var frozenBy = GameController.THIS is { gameState: GameState.PAUSE_TUTORIAL } && Open.Count == 0
                ? run.Notes.Where(n => !n.isOpponent && !n.isTouched).MinBy(n => n.noteStartTime)
                : null;
            foreach (var key in LaneKeys.Letters)
            {
                input.KeyUp(key);
            }

            input.KeyUp(Key.Enter);
            if (Open.Count > 0)
            {
                input.KeyDown(Key.Enter);
            }
            else if (frozenBy is not null)
            {
                input.KeyDown(LaneKeys.Letters[frozenBy.lane]);
            }
        };
        run.Until(() => DataTransaction.Instance.matchRecorder is not null);
        Assert.True(Lesson is { opponentNoteShown: true, wrongTapShown: true, pointer: null });
        Assert.Equal(GameResultType.WIN, DataTransaction.Instance.gameResult);
    }

    public void Dispose() => run.Dispose();

    private void Until(GameState state) => run.Until(() => run.Game.gameState == state);

    private void Tap(Key key)
    {
        run.Player = input => input.KeyDown(key);
        run.Frame();
        run.Player = input => input.KeyUp(key);
        run.Frame();
        run.Player = null;
    }
}
