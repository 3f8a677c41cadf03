/*
 * Plays short charts through a PlayRun and checks what presses, slides and releases do to the
 * notes, the counters, the health bar and the voice. A chart lists time:lane, with commas between
 * the lanes of a chord and +seconds for a note that is held. A test runs the song to a chosen
 * moment with Until, acts with a numbered pointer and then reads the game's state. Until has to
 * come before the action, because a press is judged at the song time reached by then. Touch is a
 * whole tap, while Press leaves the pointer down until Release.
 */
namespace Bopster.Game.Tests.Play;

/// <summary>What fingers can do on the lanes.</summary>
public class TouchTests
{
    [Fact]
    public void OnlyAPressOnAnEmptyLaneBelowTheMiddleIsWrong()
    {
        using PlayRun run = new("3:0 3.2:0 6:1 9:2+2", musicSeconds: 20);
        run.Until(() => run.SongTime > 2);
        // Lane 3 has no note in this chart, so height alone decides: y 1 costs nothing and y -2
        // costs a miss.
        run.Touch(1, lane: 3, y: 1);
        Assert.Equal(0, run.Game.missCount);
        run.Touch(1, lane: 3, y: -2);
        Assert.Equal(1, run.Game.missCount);

        // Two notes of one lane on the line: a press takes the lower one only.
        run.Until(() => run.SongTime > 3.3f);
        run.Touch(1, lane: 0, y: -2);
        Assert.Equal([3f], run.Notes.Where(n => n.isTouched).Select(n => n.noteStartTime));
        run.Touch(1, lane: 0, y: -2);
        Assert.Equal(2, run.Notes.Count(n => n.isTouched));

        // The note of lane 1 is missed; while it is still in sight, late presses cost nothing more.
        run.Until(() => run.Game.missCount == 2);
        run.Touch(1, lane: 1, y: -2);
        Assert.Equal(2, run.Game.missCount);

        // A finger that slides off a held note lets it go.
        run.Until(() => run.SongTime > 9.3f);
        run.Press(1, lane: 2, y: -2);
        run.Until(() => run.SongTime > 10);
        // Single also proves that exactly one note is being held at this moment.
        var held = run.Notes.Single(n => n.canTouchLong);
        run.Move(1, lane: 3, y: -2);
        Assert.True(held.isTouchEnded);
        // The length is measured along the lane, not in seconds. Three seconds come to 18.75 in
        // the pause test below, which is 6.25 a second, so the 0.7 seconds from the press at 9.3
        // to the slide at 10 give about 4.4, well short of the 12.5 of the whole note.
        Assert.InRange(held.heldLength, 3, 6);
    }

    [Fact]
    public void WhatIsPressedTogetherWithThePressThatLosesTheSongComesTooLate()
    {
        using PlayRun run = new("3:1", musicSeconds: 20);
        run.Until(() => run.SongTime > 3.2f);
        // With so little health left, one wrong press is enough to end the song.
        run.Game.healthBar.SetPlayerHealth(0.5f);
        run.Input.KeyDown(Key.D);
        // Both keys go down before the one frame, so the game meets them together. The note of
        // lane 1 is due at this time, and it would count as perfect if keys were still judged
        // after the loss.
        run.Input.KeyDown(Key.F);
        run.Frame();
        Assert.Equal((GameState.GAME_OVER, 0, 0), (run.Game.gameState, run.Game.perfectCount, run.Game.score));
    }

    [Theory]
    [InlineData(1600, 900)]
    [InlineData(1000, 1000)]
    public void APressBesideTheLanesIsNoWrongOne(int width, int height)
    {
        using PlayRun run = new("3:0", musicSeconds: 20);
        (run.Window.Width, run.Window.Height) = (width, height);
        run.Until(() => run.SongTime > 1);
        // The left edge of the lanes has to lie between -5 and -3.5 in the wide window and in the
        // square one. The call goes straight to the handler with a place in the world and no notes
        // under it, so the result does not depend on how pixels are converted.
        run.Game.HandleEmptyTouch(new(-5, -2), []);
        Assert.Equal(0, run.Game.missCount);
        run.Game.HandleEmptyTouch(new(-3.5f, -2), []);
        Assert.Equal(1, run.Game.missCount);
    }

    [Fact]
    public void AChordCanBePlayedWithTwoFingersThatNeverComeDownTogether()
    {
        using PlayRun run = new("3:0,1,2o 3.4:1 5:2+1,3+1,0o", musicSeconds: 20);
        run.Until(() => run.SongTime > 3.2f);
        run.Press(1, lane: 0, y: -2);
        run.Press(2, lane: 1, y: -2);
        run.Release(1, lane: 0, y: -2);
        run.Release(2, lane: 1, y: -2);
        // Two presses make two perfect notes and no miss. The third note of the chord, marked with
        // an o, is never pressed and counts neither way.
        Assert.Equal((2, 0), (run.Game.perfectCount, run.Game.missCount));

        // The next note in the second finger's lane is still there for it, and a third press is one too many.
        run.Until(() => run.SongTime > 3.6f);
        run.Touch(2, lane: 1, y: -2);
        Assert.Equal((3, 0), (run.Game.perfectCount, run.Game.missCount));
        // The note of 3.4 has just been taken by the same finger, so this press finds nothing and
        // is the first miss.
        run.Touch(2, lane: 1, y: -2);
        Assert.Equal(1, run.Game.missCount);

        // Each finger holds both notes, so one of them may leave.
        run.Until(() => run.SongTime > 5.2f);
        run.Press(1, lane: 2, y: -2);
        run.Press(2, lane: 3, y: -2);
        run.Release(1, lane: 2, y: -2);
        Assert.Equal(2, run.Notes.Count(n => n.canTouchLong));
        // The last finger to leave ends both notes. Letting go early adds no miss: the two held
        // notes bring the perfect ones from 3 to 5, and the one miss is the press too many from
        // before.
        run.Release(2, lane: 3, y: -2);
        Assert.DoesNotContain(run.Notes, n => n.canTouchLong);
        Assert.Equal((5, 1), (run.Game.perfectCount, run.Game.missCount));
    }

    [Fact]
    public void AMouseIsInTwoLanesAtOnceWhereAFingerIsNot()
    {
        // Pointer 0 is the mouse, and higher numbers are fingers. The number passed to Touch
        // therefore changes how a press on a chord is judged.
        const int Mouse = 0, Finger = 1;
        using PlayRun run = new("3:0,3 5:0+1,2+1 7:1,2", musicSeconds: 20);
        run.Until(() => run.SongTime > 3.2f);
        // The mouse is pressed in lane 3 only, yet the note of lane 0 in the same chord is taken
        // as well.
        run.Touch(Mouse, lane: 3, y: -2);
        Assert.Equal((2, 0), (run.Game.perfectCount, run.Game.missCount));

        run.Until(() => run.SongTime > 5.2f);
        run.Press(Mouse, lane: 0, y: -2);
        run.Until(() => run.SongTime > 5.6f);
        Assert.Equal(2, run.Notes.Count(n => n.canTouchLong));
        run.Release(Mouse, lane: 0, y: -2);
        Assert.DoesNotContain(run.Notes, n => n.canTouchLong);

        run.Until(() => run.SongTime > 7.2f);
        run.Touch(Finger, lane: 1, y: -2);
        // The mouse took 2 + 2 notes and the finger adds only the one of its own lane, which makes
        // 5. The other note of the last chord is not late enough at 7.2 to be a miss yet.
        Assert.Equal((5, 0), (run.Game.perfectCount, run.Game.missCount));
    }

    [Fact]
    public void ARisingNoteIsPressedAtEitherEndOfItsLane()
    {
        using PlayRun run = new("3:0 4:1 9:2", musicSeconds: 20, mode: GameMode.FreePlayNoteUp);
        run.Until(() => run.SongTime > 3.2f);
        // The two heights are read from the game instead of being written as numbers, since the
        // test is about both ends of the lane: LineY for the first note and ButtonsY for the
        // second.
        run.Touch(0, lane: 0, run.Game.LineY);
        run.Until(() => run.SongTime > 4.2f);
        run.Touch(0, lane: 1, run.Game.ButtonsY);
        Assert.Equal((2, 0), (run.Game.perfectCount, run.Game.missCount));

        // Between them stand the singers.
        run.Touch(0, lane: 3, y: 1);
        Assert.Equal(0, run.Game.missCount);
        // No note ever comes to lane 3 here, so a press at an end of the lane is a wrong one,
        // unlike the press between the ends just before.
        run.Touch(0, lane: 3, run.Game.LineY);
        Assert.Equal(1, run.Game.missCount);
    }

    [Fact]
    public void FingersMayTakeTurnsInALaneAndPlayBesideAHeldNote()
    {
        using PlayRun run = new("3:0 3.1:0+2 3.5:1 4:3 4.5:2", musicSeconds: 20);
        run.Until(() => run.SongTime > 3.2f);
        run.Press(1, lane: 0, y: -2);
        run.Until(() => run.SongTime > 3.3f);
        // The second finger takes the held note of 3.1 while the first is still down from the note
        // of 3. The first one leaving afterwards must not end it.
        run.Press(2, lane: 0, y: -2);
        run.Release(1, lane: 0, y: -2);
        var held = run.Notes.Single(n => n.canTouchLong);
        // Lane 0 has no further note, but it is being held by the other finger, so this extra tap
        // must not count as wrong. The miss count of 0 at the end checks that.
        run.Touch(1, lane: 0, y: -2);
        foreach (var (time, lane) in ((float, int)[])[(3.7f, 1), (4.2f, 3), (4.7f, 2)])
        {
            run.Until(() => run.SongTime > time);
            run.Touch(1, lane, y: -2);
        }

        // Finger 2 is never released, so the note has to end by itself. Its charted end is 3.1 + 2
        // = 5.1, and the range begins 0.2 seconds later, the same delay at which the first press
        // in this test counts as perfect.
        run.Until(() => held.isTouchEnded);
        Assert.InRange(run.SongTime, 5.3f, 5.35f);
        Assert.Equal(held.sizeY, held.heldLength);
        Assert.Equal((5, 0), (run.Game.perfectCount, run.Game.missCount));
    }

    [Fact]
    public void AWrongPressCostsTheSameOnEitherSideOfAHeldNote()
    {
        // The held note is once to the left of the wrong presses and once to the right. Misses,
        // score and health must all agree, so the order in which lanes are looked at may not
        // matter.
        Assert.Equal(Play(held: 0, wrong: 3), Play(held: 3, wrong: 0));

        static (int, int, float) Play(int held, int wrong)
        {
            using PlayRun run = new($"3:{held}+3 8:1", musicSeconds: 20);
            run.Until(() => run.SongTime > 3.2f);
            // Adding one to the lane gives the two fingers different numbers and keeps both away
            // from 0, which is the mouse and would reach into other lanes.
            run.Press(held + 1, held, y: -2);
            for (int i = 0; i < 3; i++)
            {
                run.Touch(wrong + 1, wrong, y: -2);
            }

            Assert.True(run.Notes[0].canTouchLong);
            Assert.Equal(3, run.Game.missCount);
            // The held note is over soon after 3 + 3 = 6 and the note of 8 is not due yet, so at 7
            // the result is settled and nothing else has been added to it.
            run.Until(() => run.SongTime > 7);
            return (run.Game.missCount, run.Game.score, run.Game.healthBar.currentHealth);
        }
    }

    [Fact]
    public void AChordOfUnequalLengthIsJudgedOnceForEachNote()
    {
        // The short note has gone by when the long one is pressed, and its object is the next note of lane 1 then.
        using PlayRun run = new("3:0+3,1,3o 5:1 9:2", musicSeconds: 20);
        run.Until(() => run.Game.missCount == 1);
        run.Press(1, lane: 0, y: -2);
        // The late press makes the long note a bad one. The short note of the chord was already
        // counted as a miss and must not be judged a second time.
        Assert.Equal((1, 1), (run.Game.badCount, run.Game.missCount));
        run.Until(() => run.SongTime > 5.1f);
        // The press in lane 0 must not have reached the note of 5 through the object it shares
        // with the missed one.
        Assert.DoesNotContain(run.Notes, n => n is { lane: 1, isTouched: true });
        run.Until(() => run.SongTime > 6.5f);
        Assert.All(run.Game.listTouchEffect, static lane => Assert.Equal(0, lane.Transform.LocalY, 0.001f));
        // The second miss is the note of 5, which nobody presses. The note of 9 is still to come.
        Assert.Equal(2, run.Game.missCount);
    }

    [Fact]
    public void TheVoiceStaysWhenAChordIsPressedALittleLateAndGoesWithARealMiss()
    {
        using PlayRun run = new("3:0,1 5:2 6:3", musicSeconds: 20);
        var voice = run.Game.musicController.musicPlayer.voiceSource;
        run.Until(() => run.SongTime > 3.3f);
        // Both notes are 0.3 seconds past their time and unpressed, but not missed yet, so the
        // voice must still be heard.
        Assert.Equal(1, voice.Volume);
        run.Touch(1, lane: 0, y: -2);
        run.Touch(2, lane: 1, y: -2);
        run.Until(() => run.SongTime > 5.3f);
        Assert.Equal(1, voice.Volume);
        run.Until(() => run.Game.missCount == 1);
        Assert.Equal(0, voice.Volume);
    }

    [Theory]
    [InlineData(true, 4, 6)]
    [InlineData(false, 18.75f, 18.75f)]
    public void ANoteIsHeldOverAPauseIfTheFingerStays(bool isLifted, float leastHeld, float mostHeld)
    {
        using PlayRun run = new("3:0+3", musicSeconds: 20);
        run.Until(() => run.SongTime > 3.2f);
        run.Press(1, lane: 0, y: -2);
        run.Until(() => run.SongTime > 4);
        run.Game.PauseGame();
        run.Frame();
        if (isLifted)
        {
            run.Release(1, lane: 0, y: -2);
        }

        run.Game.ResumeGame();
        run.Until(() => run.SongTime > 6.3f);
        var note = run.Notes.Single();
        // At 6.3 the note is over in both cases, so this alone does not tell them apart; the held
        // length does.
        Assert.True(note.isTouchEnded);
        Assert.InRange(note.heldLength, leastHeld, mostHeld);
    }
}
