namespace Bopster;

/// <content>
/// From fingers to notes. Keys, mouse and fingers come the same way. A press tells how long ago it was, and everything is
/// measured as it stood then.
/// </content>
public partial class GameController
{
    /// <summary>A press this far beside the lanes still belongs to the outer one; what is farther away is no lane.</summary>
    private const float BesideLanes = 0.5f;

    public bool canTouchedNote = true;

    /// <summary>Notes that touches held at the end of the last frame.</summary>
    public List<SceneObject> touchedBoxes = [];
    public SceneObject? touchedBoxObject;

    private readonly List<BoxBase> found = [];
    private List<SceneObject> currentTouched = [];

    /// <summary>Seconds of song time between the touch in hand and this frame.</summary>
    private float touchAge;

    /// <summary>Factor of everything that grows with the notes' speed in hit tests and judgements.</summary>
    public float GetJudgeWindow() => Math.Min(GameSettings.TOUCH_AREA_FACTOR_MAX, boxSpeed / baseBoxSpeed);

    /// <summary>Where a note stands in the world; while a touch is handled, where it stood when that happened.</summary>
    public float HeightOf(BoxBase box)
    {
        float y = box.Transform.Position.Y;
        return touchAge == 0 ? y : y + (box.isNoteDownToUp ? -boxSpeed : boxSpeed) * touchAge;
    }

    public virtual void HandleTouch()
    {
        var touches = InputState.Shared.Touches;
        currentTouched.Clear();
        for (int i = 0; i < touches.Count; i++)
        {
            var touch = touches[i];
            if (touch.Phase == TouchPhase.Began && (isLessonCovered || Time.RealNow - touch.SecondsAgo <= thawedAt))
            {
                // It was for the pause panel over a lesson, or went into a picture that stood still.
                continue;
            }

            var world = mainCamera.ToWorld(touch.Position);
            Vector3 point = new(world.X, MathF.Abs(boxsContainer.Transform.LocalY - world.Y), 0);
            touchAge = isPlaying() && leadInLeft <= 0 ? touch.SecondsAgo * gameSpeed : 0;
            switch (touch.Phase)
            {
                case TouchPhase.Began:
                    BeginTouch(point, new(world.X, world.Y));
                    break;
                case TouchPhase.Moved or TouchPhase.Stationary:
                    HoldTouch(touch.Finger, point);
                    break;
                default:
                    EndTouch(touch.Finger, point);
                    break;
            }
        }

        touchAge = 0;
        ReleaseLostBoxes();
        (touchedBoxes, currentTouched) = (currentTouched, touchedBoxes);
    }

    /// <summary>
    /// The notes on the perfect line under a point, the one to press first in front. Only the point's x counts. The list is
    /// used again by the next call.
    /// </summary>
    public virtual List<BoxBase> getBoxTouched(Vector3 point, bool isHold, bool includeTouched)
    {
        point.Y = GetPerfectArea(isNoteDownToUp).Position.Y;
        found.Clear();
        Collect(isNear: false);
        if (found.Count == 0 && !includeTouched)
        {
            Collect(isNear: true);
        }

        SortByTurn();
        return found;

        void Collect(bool isNear)
        {
            if (!isHold)
            {
                CollectFrom(boxSquarePool, isNear);
            }

            foreach (var pool in specialBoxPoolHash.Values)
            {
                CollectFrom(pool, isNear);
            }

            CollectFrom(boxSquareLongPool, isNear);
        }

        void CollectFrom(SpawnPool pool, bool isNear)
        {
            foreach (var used in pool.usedObjects)
            {
                if (used.Get<BoxBase>() is not { } box || (isHold && !box.IsLongNote()))
                {
                    continue;
                }

                if (isNear
                    ? !box.isMustTouchExactly && IsTouchNearBox(point, box, box.IsLongNote(), false)
                    : IsTouchOnBox(point, box, box.IsLongNote(), includeTouched))
                {
                    found.Add(box);
                }
            }
        }
    }

    public virtual bool IsTouchOnBox(Vector3 point, BoxBase box, bool isLong, bool includeTouched)
    {
        float below = GameSettings.NOTE_SIZE / 2;
        float above = ReachAbove(box);
        if (box.canTouchLong)
        {
            // Once held, it is held to its very end.
            (below, above) = (float.MaxValue, box.sizeY);
        }

        return IsFreeFor(box, isLong, includeTouched)
            && IsInLaneOf(box, point.X)
            && IsWithin(point.Y, box, below, above);
    }

    /// <summary>The same with more room around the note, for when nothing else was found.</summary>
    public virtual bool IsTouchNearBox(Vector3 point, BoxBase box, bool isLong, bool includeTouched)
    {
        float extra = GameSettings.HIT_LINE_TOLERANCE * GetJudgeWindow();
        return IsFreeFor(box, isLong, includeTouched)
            && MathF.Abs(point.X - box.Transform.LocalX) <= BoxBase.SIZE_X + BoxBase.EXTRA_X
            && IsWithin(point.Y, box, extra, ReachAbove(box) + (box.IsLongNote() ? 0 : extra));
    }

    public virtual void OnBoxTouchBegan(BoxBase box, int index, Vector3 point, Vector2 worldPoint)
    {
        if (!IsPressLine(worldPoint.Y))
        {
            return;
        }

        if (!box.isOpponent)
        {
            box.touchedBox(GetPerfectArea(box.isNoteDownToUp).Position.Y - HeightOf(box), boxsContainer.Transform.LocalY);
        }

        touchedBoxObject = box.Object;
    }

    public virtual void OnBoxTouchHeld(BoxBase box, int index, Vector3 point)
    {
        if (box.canTouchLong)
        {
            float passed = GetPerfectArea(box.isNoteDownToUp).Position.Y - HeightOf(box);
            box.longTouchedBox(box.isNoteDownToUp ? -passed : passed);
        }
    }

    public virtual void OnBoxTouchEnded(BoxBase? box, int index)
    {
        if (!box.IsAlive())
        {
            return;
        }

        box.touchEnd();
        touchedBoxObject = null;
        touchedBoxes.Remove(box.Object);
    }

    /// <summary>Presses count in the lower half of the stage only.</summary>
    public virtual bool IsPressLine(float y) => y <= 0;

    /// <summary>A press that met no note takes a lucky item, or is a wrong one.</summary>
    public virtual void HandleEmptyTouch(Vector2 worldPoint, List<SceneObject> notes)
    {
        if (!IsPressLine(worldPoint.Y))
        {
            return;
        }

        int lane = GetLanePress(worldPoint.X);
        if (luckyItems?.HandleTouch(new(worldPoint.X, GetPerfectArea(isNoteDownToUp).Position.Y, 0), isNoteDownToUp) ?? false)
        {
            PlayTouchAnim(lane, isNoteDownToUp);
            return;
        }

        if (notes.Count > 0 || MathF.Abs(worldPoint.X) > PlayLayout.HalfLanesWidth + BesideLanes)
        {
            return;
        }

        MatchRecorder.OnPressedLane(lane);
        if (leadInLeft > 0 || gameState == GameState.PAUSE_TUTORIAL)
        {
            // Before the music, and while a lesson holds it, there is nothing to sing wrong.
            PlayTouchAnim(lane, isNoteDownToUp);
        }
        else if (lane >= 0 && lane < defaulBoxPos.Length && !HasPassedUntouchedBox())
        {
            MissPressButton(lane, isNoteDownToUp);
        }
    }

    public virtual void MissPressButton(int lane, bool isUpward)
    {
        PlayTouchAnim(lane, isUpward);
        if (ActiveBoostFlags.ghostTapActive || (luckyItems?.IsNotLoseHpWhenTouchWrong() ?? false))
        {
            return;
        }

        MissNote(lane, damageReceivedWhenMissNote > 0 ? (int)damageReceivedWhenMissNote : mapData.hpReduceWhenPressWrong);
    }

    /// <summary>A note was hit: the voice is back, and the camera may stay where it is.</summary>
    public virtual void TruePressButton(bool isOpponentNote)
    {
        musicController.musicPlayer.SetVolume(isVoice: true, 1);
        if (!isOpponentNote)
        {
            Haptics.Tap();
        }

        focusTimer = 0;
    }

    private static float ReachAbove(BoxBase box) => Math.Max(GameSettings.NOTE_SIZE / 2, box.sizeY - (GameSettings.NOTE_SIZE / 2));

    private static bool IsFreeFor(BoxBase box, bool isLong, bool includeTouched) =>
        !box.isOpponent && (!box.isTouched || (isLong && includeTouched));

    private bool IsWithin(float y, BoxBase box, float below, float above)
    {
        float height = HeightOf(box);
        return y >= height - below && y <= height + above;
    }

    private void BeginTouch(Vector3 point, Vector2 world)
    {
        var first = getBoxTouched(point, false, false).FirstOrDefault();
        if (IsPressLine(world.Y) && FindTakenByPartner(point) is { } taken && (first is null || DistanceToLine(taken) < DistanceToLine(first)))
        {
            taken.isTakenByPartner = false;
            currentTouched.Add(taken.Object);
        }
        else if (first is not null)
        {
            MatchRecorder.OnPressedLane(first.lane);
            OnBoxTouchBegan(first, 0, point, world);
            currentTouched.Add(first.Object);
            if (first.relationshipBox is { isTouched: false } partner && partner.IsMustTouch())
            {
                OnBoxTouchBegan(partner, 0, point, world);
                currentTouched.Add(partner.Object);
                partner.isTakenByPartner = partner.isTouched;
            }
        }
        else if (getBoxTouched(point, true, true).FirstOrDefault() is { } held)
        {
            // Another finger holds a note here, so the lane is not empty.
            currentTouched.Add(held.Object);
        }

        HandleEmptyTouch(world, currentTouched);
    }

    // Two fingers never come down on a chord in the same frame: the first one takes both notes, and the second is right as well.
    private BoxBase? FindTakenByPartner(Vector3 point)
    {
        foreach (var pool in notePools)
        {
            foreach (var used in pool.usedObjects)
            {
                if (used.Get<BoxBase>() is { isTakenByPartner: true } box && IsInLaneOf(box, point.X) && !IsBoxPassTouchArea(box))
                {
                    return box;
                }
            }
        }

        return null;
    }

    private void HoldTouch(int finger, Vector3 point)
    {
        foreach (var box in getBoxTouched(point, true, true))
        {
            OnBoxTouchHeld(box, finger, point);
            currentTouched.Add(box.Object);
            if (box.relationshipBox.IsAlive())
            {
                OnBoxTouchHeld(box.relationshipBox, finger, point);
                currentTouched.Add(box.relationshipBox.Object);
            }
        }
    }

    private void EndTouch(int finger, Vector3 point)
    {
        foreach (var box in getBoxTouched(point, false, true))
        {
            if (IsHeldByAnother(finger, box))
            {
                continue;
            }

            EndHold(box);
            if (box.relationshipBox.IsAlive())
            {
                EndHold(box.relationshipBox);
            }
        }

        void EndHold(BoxBase box)
        {
            // The last stretch since the frame before counts as well.
            OnBoxTouchHeld(box, finger, point);
            OnBoxTouchEnded(box, finger);
        }
    }

    // Fingers may take turns on a lane, and each of a chord's fingers holds both of its notes.
    private bool IsHeldByAnother(int finger, BoxBase box)
    {
        foreach (var touch in InputState.Shared.Touches)
        {
            if (touch.Finger != finger && touch.Phase is TouchPhase.Moved or TouchPhase.Stationary)
            {
                float x = mainCamera.ToWorld(touch.Position).X;
                if (IsInLaneOf(box, x) || (box.relationshipBox.IsAlive() && IsInLaneOf(box.relationshipBox, x)))
                {
                    return true;
                }
            }
        }

        return false;
    }

    private static bool IsInLaneOf(BoxBase box, float x) => MathF.Abs(x - box.Transform.LocalX) <= BoxBase.SIZE_X;

    // A finger that slid off its note lets it go, and one that was lifted while the song paused.
    private void ReleaseLostBoxes()
    {
        foreach (var before in touchedBoxes)
        {
            if (before.IsAlive() && before.Get<BoxBase>() is { } box && !IsStillTouched(box.boxID))
            {
                box.touchEnd();
            }
        }
    }

    private bool IsStillTouched(int boxID)
    {
        foreach (var now in currentTouched)
        {
            if (now.Get<BoxBase>()?.boxID == boxID)
            {
                return true;
            }
        }

        return false;
    }

    // A handful of notes at most, so sorting them where they are costs nothing.
    private void SortByTurn()
    {
        for (int i = 1; i < found.Count; i++)
        {
            var box = found[i];
            int at = i;
            for (; at > 0 && ComesBefore(box, found[at - 1]); at--)
            {
                found[at] = found[at - 1];
            }

            found[at] = box;
        }

        static bool ComesBefore(BoxBase a, BoxBase b) => a.priorityCheckTouch != b.priorityCheckTouch
            ? a.priorityCheckTouch < b.priorityCheckTouch
            : a.Transform.LocalY < b.Transform.LocalY;
    }

    // The note is a miss already; the press that came too late for it costs nothing more.
    private bool HasPassedUntouchedBox() => notePools.Exists(HasPassedUntouchedBox);

    private bool HasPassedUntouchedBox(SpawnPool pool)
    {
        foreach (var used in pool.usedObjects)
        {
            if (used.Get<BoxBase>() is { isOpponent: false, isTouched: false } box && IsBoxPassTouchArea(box))
            {
                Log.Info("have box miss press " + used.Name);
                return true;
            }
        }

        return false;
    }
}
