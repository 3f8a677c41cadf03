namespace Bopster;

/// <content>
/// From fingers to notes: whichever lane is touched, the next note is sung; another lane than its own bends it up or down. Who touches
/// ahead of the song takes the song along.
/// </content>
public sealed partial class CharacterTestSimulatorGameController
{
    /// <summary>The index of a note that no finger has taken.</summary>
    private const int Untaken = -1;

    private readonly List<BoxBase> found = [];

    /// <summary>The note for which the song waits now.</summary>
    public BoxBase? WaitsFor { get; private set; }

    public override void HandleTouch()
    {
        LetGoOfLostNotes();
        var touches = InputState.Shared.Touches;
        for (int i = 0; i < touches.Count; i++)
        {
            var touch = touches[i];
            if (touch.IsTaken)
            {
                continue;
            }

            var point = mainCamera.ToWorld(touch.Position);
            if (touch.Phase == TouchPhase.Began)
            {
                SingNext(touch.Finger, new(point.X, point.Y, 0));
                continue;
            }

            bool isHeld = touch.Phase is TouchPhase.Moved or TouchPhase.Stationary;
            foreach (var box in getBoxTouched(new(point.X, point.Y, 0), isHeld, !isHeld, touch.Finger))
            {
                if (isHeld)
                {
                    OnBoxTouchHeld(box, touch.Finger, new(point.X, point.Y, 0));
                }
                else
                {
                    OnBoxTouchEnded(box, touch.Finger);
                }
            }
        }

        PauseAtUntouchedNote();
    }

    public override void OnBoxTouchBegan(BoxBase box, int index, Vector3 point, Vector2 worldPoint)
    {
        base.OnBoxTouchBegan(box, index, point, worldPoint);
        ResumeTutorial();
    }

    /// <summary>
    /// The notes that a finger may take, holds or lets go, the lowest first. They may lie anywhere, so the point has no effect. The list is
    /// used again by the next call.
    /// </summary>
    public List<BoxBase> getBoxTouched(Vector3 point, bool isHold, bool touched, int touchIndex)
    {
        found.Clear();
        foreach (var box in Notes)
        {
            if (!box.isOpponent && (box.touchIndex == Untaken || box.touchIndex == touchIndex)
                && (isHold ? box.canTouchLong : box.isTouched == touched && !box.IsTouchEnd()))
            {
                found.Add(box);
            }
        }

        found.Sort(static (a, b) => a.Transform.LocalY.CompareTo(b.Transform.LocalY));
        return found;
    }

    /// <summary>The height at which a lane sings a note; every lane further to the right bends it up.</summary>
    public static int GetMidiForLane(int lane, BoxBase box) => box.midi + ((lane - box.lane) * GameSettings.CHARACTER_TEST_PITCH_STEP);

    private void SingNext(int finger, Vector3 point)
    {
        bool isOnLanes = IsPressLine(point.Y) && MathF.Abs(point.X) <= PlayLayout.HalfLanesWidth + BesideLanes;
        if ((!isOnLanes && !IsWaiting) || getBoxTouched(point, false, false, finger) is not [var next, ..])
        {
            return;
        }

        // Beside the lanes stands the singer, who sings the note as it is.
        if (!isOnLanes)
        {
            point = new(NoteSkin.LaneX(next.lane), LineY, 0);
        }

        next.midi = GetMidiForLane(GetLanePress(point.X), next);
        next.touchIndex = finger;
        touchedBoxes.Add(next.Object);
        OnBoxTouchBegan(next, finger, point, new(point.X, point.Y));
        TakeSongAlong(next.noteStartTime);
    }

    // The notes go with the clock at once: in the next frame the way would look like a picture that stood still.
    private void TakeSongAlong(float time)
    {
        if (lookAheadTime - timeMoving < time)
        {
            StartMusic();
            musicController.SetTimePlayMusic(time);
            FollowSong();
            MoveBoxsContainer();
        }
    }

    private void PauseAtUntouchedNote()
    {
        if (isPlaying())
        {
            WaitsFor = FindOnLine(boxSquarePool) ?? FindOnLine(boxSquareLongPool);
            if (WaitsFor is not null)
            {
                PauseTutorial();
            }
        }
    }

    private BoxBase? FindOnLine(SpawnPool pool)
    {
        foreach (var used in pool.usedObjects)
        {
            if (used.Get<BoxBase>() is { isTouched: false, isOpponent: false } box && IsBoxOverLine(box, pauseLineOffset))
            {
                return box;
            }
        }

        return null;
    }

    // A finger may have been lifted while the song was paused.
    private void LetGoOfLostNotes() => touchedBoxes.RemoveAll(static held =>
    {
        var box = held.Live()?.Get<BoxBase>();
        bool isLost = box is null || !IsDown(box.touchIndex);
        if (isLost)
        {
            box?.touchEnd();
        }

        return isLost;
    });

    private static bool IsDown(int finger)
    {
        var touches = InputState.Shared.Touches;
        for (int i = 0; i < touches.Count; i++)
        {
            if (touches[i].Finger == finger)
            {
                return true;
            }
        }

        return false;
    }
}
