namespace Bopster.Game.Tests.Play;

/// <summary>The sight moves along the line, and what passes under it is shot.</summary>
public class SlingshotTests
{
    /// <summary>A sweep on time, a sight at rest, a note that is held and let go, one of the opponent's, and one that nobody shoots.</summary>
    [Fact]
    public void ADraggedSightShootsWhatItArrivesAt()
    {
        using var run = Start("2:0 3:1 3.5:1 4:3+2 4.5:0o 7:2");
        var gun = GunController.ins!;
        DragFrom(lane: 2);
        At(2, () => DragTo(0));
        Assert.Equal("1 0 0 0 0", Judged());

        // Who is there before the notes shoots them as soon as they come near.
        DragTo(1);
        At(3.4f, () => Assert.Equal("1 0 2 0 0", Judged()));
        At(4, () => DragTo(3));
        var held = run.Notes.Single(static n => n.canTouchLong);
        At(5, () => Assert.True(gun.IsLooping));
        run.Input.Release(1, PlaceOf(3));
        run.Frames(2);
        Assert.Equal((true, false), (held.isTouchEnded, gun.IsLooping));
        Assert.InRange(held.heldLength / held.sizeY, 0.45f, 0.55f);
        At(9, static () => { });
        Assert.Equal("2 0 2 0 1", Judged());

        void At(float seconds, Action act)
        {
            run.Until(() => run.SongTime >= seconds + GameRun.HitDelay);
            act();
        }

        void DragFrom(int lane)
        {
            run.Input.Press(1, new(run.Window.Width / 2f, 100));
            run.Frame();
            DragTo(lane);
        }

        void DragTo(int lane)
        {
            run.Input.Move(1, PlaceOf(lane));
            run.Frame();
        }

        // Half of the window is the whole line.
        Vector2 PlaceOf(int lane) =>
            new((run.Window.Width / 2f) + (run.Game.defaulBoxPos[lane].Position.X * run.Window.Width / (2 * run.Game.baseCameraSize)), 100);

        string Judged() => $"{run.Game.perfectCount} {run.Game.goodCount} {run.Game.coolCount} {run.Game.badCount} {run.Game.missCount}";
    }

    [Fact]
    public void TheSightIsWhereTheMousePointsAndAClickShoots()
    {
        const int Mouse = 0;
        using var run = Start("2:3 3:0");
        var gun = GunController.ins!;
        Point(3);
        Assert.Equal((NoteSkin.LaneX(3), false), (gun.gunSightTrans.LocalX, gun.ShotAge < GunController.ShotSeconds));
        run.Until(() => run.SongTime >= 2 + GameRun.HitDelay);
        Click(3);
        Point(0);
        run.Until(() => run.SongTime >= 3 + GameRun.HitDelay);
        Assert.Equal(1, run.Game.perfectCount);
        Click(0);
        Assert.Equal(2, run.Game.perfectCount);

        Vector2 PlaceOf(int lane) => run.Game.mainCamera.ToScreen(run.Game.defaulBoxPos[lane].Position);

        void Point(int lane)
        {
            run.Input.MousePosition = PlaceOf(lane);
            run.Frame();
        }

        void Click(int lane)
        {
            run.Input.MousePosition = PlaceOf(lane);
            run.Input.Press(Mouse, PlaceOf(lane));
            run.Frame();
            run.Input.Release(Mouse, PlaceOf(lane));
            run.Frame();
        }
    }

    /// <summary>A key that holds its note goes on while others tap, and what is pressed in one frame is shot in turn.</summary>
    [Fact]
    public void KeysShootEachInItsLane()
    {
        using var run = Start("2:0+2 3:1 3:2 3:3");
        run.Until(() => run.SongTime >= 2 + GameRun.HitDelay);
        run.Input.KeyDown(Key.D);
        run.Until(() => run.SongTime >= 3 + GameRun.HitDelay);
        run.Input.KeyDown(Key.F);
        run.Input.KeyDown(Key.J);
        run.Input.KeyDown(Key.Right);
        run.Frame();
        Assert.Equal(4, run.Game.perfectCount);
        run.Until(() => run.SongTime >= 5);
        Assert.True(run.Notes.Find(static n => n.lane == 0) is { isTouchEnded: true } held && held.heldLength == held.sizeY);
    }

    /// <summary>A finger needs a tenth of a second to come up again, and is not early for that. One that stays down is.</summary>
    [Fact]
    public void AQuickTapLeavesTheNextNoteOfItsLaneToTheNextTap()
    {
        using var run = Start("2:0 2.2:0 2.6:0");
        run.Until(() => run.SongTime >= 2 + GameRun.HitDelay);
        run.Input.KeyDown(Key.D);
        run.Seconds(0.1);
        run.Input.KeyUp(Key.D);
        run.Until(() => run.SongTime >= 2.2f + GameRun.HitDelay);
        run.Input.KeyDown(Key.D);
        run.Until(() => run.SongTime > 3);
        Assert.Equal((2, 1), (run.Game.perfectCount, run.Game.coolCount));
    }

    /// <summary>Or who holds all of them down would win every song.</summary>
    [Fact]
    public void OfKeysThatStayDownOnlyTheLastOneShoots()
    {
        using var run = Start("2:0 2.5:1 3:2 3.5:3");
        foreach (var key in (Key[])[Key.D, Key.F, Key.K, Key.J])
        {
            run.Input.KeyDown(key);
            run.Frame();
        }

        List<int> hit = [];
        run.Game.onTouchBox += note => hit.Add(note!.lane);
        run.Until(() => run.SongTime > 5);
        Assert.Equal([2], hit);
        Assert.Equal((3, NoteSkin.LaneX(2)), (run.Game.missCount, GunController.ins!.gunSightTrans.LocalX));
    }

    /// <summary>What the stage does for a tagged note comes by itself; without a tag a hit is still needed.</summary>
    [Fact]
    public void ATaggedNoteWithAReactionIsNotThereToBeShot()
    {
        List<string> told = [];
        using var run = Start("2:0#spark 3:1", () => Zorv.EventHandler.ins!.noteEvents.AddRange(
        [
            new() { noteID = -2, noteTag = "spark", mustHitSection = true, eventType = Zorv.ChartEventType.TOUCHED_NOTE, onTrigger = () => told.Add("spark") },
            new() { noteID = -2, noteTag = "", mustHitSection = true, eventType = Zorv.ChartEventType.TOUCHED_NOTE, onTrigger = () => told.Add("hit") },
        ]));
        run.Until(() => run.SongTime >= 3 + GameRun.HitDelay);
        Assert.Equal(["spark"], told);
        Assert.Equal(1, Assert.Single(run.Notes).lane);
        run.Input.KeyDown(Key.F);
        run.Frame();
        Assert.Equal(["spark", "hit"], told);
    }

    private static PlayRun Start(string chart, Action? beforeSong = null)
    {
        PlayRun run = new(chart, mode: GameMode.FreePlayShottingGame, stage: _ =>
        {
            PlayerStats.currentGunId = "gun-of-another-version";
            beforeSong?.Invoke();
        });
        run.Until(() => run.Game.isPlaying());
        Assert.Equal("gun-1", GunController.ins!.gunID);
        return run;
    }
}
