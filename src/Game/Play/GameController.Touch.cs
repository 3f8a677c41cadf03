namespace Bopster;

/// <content>
/// From fingers to notes. Keys, mouse and fingers come the same way. A press tells how long ago it was, and everything is
/// measured as it stood then.
/// </content>
public partial class GameController
{
    /// <summary>A press this far beside the lanes still belongs to the outer one; what is farther away is no lane.</summary>
    protected const float BesideLanes = 0.5f;

    public bool canTouchedNote = true;

    /// <summary>Notes that touches held at the end of the last frame.</summary>
    public List<SceneObject> touchedBoxes = [];
    public SceneObject? touchedBoxObject;

    private readonly List<BoxBase> found = [];
    private readonly List<SceneObject> met = [];
    private List<SceneObject> currentTouched = [];

    /// <summary>Seconds of song time between the touch in hand and this frame.</summary>
    protected float touchAge;

    /// <summary>Factor of everything that grows with the notes' speed in hit tests and judgements.</summary>
    public float GetJudgeWindow() => Math.Min(GameSettings.TOUCH_AREA_FACTOR_MAX, boxSpeed / baseBoxSpeed);

    /// <summary>Where a note stands in the world; while a touch is handled, where it stood when that happened.</summary>
    public float HeightOf(BoxBase box)
    {
        float y = box.Transform.Position.Y;
        return touchAge == 0 ? y : y - (box.Heading * boxSpeed * touchAge);
    }

    public virtual void HandleTouch()
    {
        var touches = InputState.Shared.Touches;
        currentTouched.Clear();
        for (int i = 0; i < touches.Count; i++)
        {
            var touch = touches[i];
            if (!IsHeard(touch))
            {
                continue;
            }

            var world = mainCamera.ToWorld(touch.Position);
            Vector3 point = new(world.X, world.Y, 0);
            touchAge = AgeOf(touch);
            switch (touch.Phase)
            {
                case TouchPhase.Began:
                    BeginTouch(point, new(world.X, world.Y), touch.IsMouse);
                    break;
                case TouchPhase.Moved or TouchPhase.Stationary:
                    HoldTouch(touch.Finger, point);
                    break;
                default:
                    EndTouch(touch.Finger, point);
                    break;
            }

            if (gameState == GameState.GAME_OVER)
            {
                // The press just handled has lost the song, so the other touches of this frame are dropped.
                touchAge = 0;
                return;
            }
        }

        touchAge = 0;
        ReleaseLostBoxes();
        (touchedBoxes, currentTouched) = (currentTouched, touchedBoxes);
    }

    /// <summary>
    /// The notes on the perfect line for which a touch at a point is meant, the one to press first in front. The point's height
    /// only tells which line that is. The list is used again by the next call.
    /// </summary>
    public virtual List<BoxBase> getBoxTouched(Vector3 point, bool isHold, bool includeTouched)
    {
        var side = SideAt(point.Y);
        point.Y = side.line.Position.Y;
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
                if (used.Get<BoxBase>() is not { } box || box.side != side || (isHold && !box.IsLongNote()))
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
        float ahead = GameSettings.NOTE_SIZE / 2;
        float behind = ReachBehind(box);
        if (box.canTouchLong)
        {
            // Once held, it is held to its very end.
            (ahead, behind) = (float.MaxValue, box.sizeY);
        }

        return IsFreeFor(box, isLong, includeTouched)
            && IsInLaneOf(box, point.X)
            && IsWithin(point.Y, box, ahead, behind);
    }

    /// <summary>The same with more room around the note, for when nothing else was found.</summary>
    public virtual bool IsTouchNearBox(Vector3 point, BoxBase box, bool isLong, bool includeTouched)
    {
        float extra = GameSettings.HIT_LINE_TOLERANCE * GetJudgeWindow();
        return IsFreeFor(box, isLong, includeTouched)
            && MathF.Abs(point.X - box.Transform.LocalX) <= BoxBase.SIZE_X + BoxBase.EXTRA_X
            && IsWithin(point.Y, box, extra, ReachBehind(box) + (box.IsLongNote() ? 0 : extra));
    }

    public virtual void OnBoxTouchBegan(BoxBase box, int index, Vector3 point, Vector2 worldPoint)
    {
        if (!IsPressLine(worldPoint.Y))
        {
            return;
        }

        if (IsForTouch(box))
        {
            box.touchedBox(box.side.line.Position.Y - HeightOf(box), boxsContainer.Transform.LocalY);
        }

        touchedBoxObject = box.Object;
    }

    public virtual void OnBoxTouchHeld(BoxBase box, int index, Vector3 point)
    {
        if (box.canTouchLong)
        {
            box.longTouchedBox(PassedLine(box));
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

    /// <summary>Presses count in the lower half of the picture, and in the upper one where that has lanes.</summary>
    public virtual bool IsPressLine(float y) => y <= 0 || upperLanes is not null;

    // A press may have been for a button, for the pause panel over a lesson, or gone into a picture that stood still.
    protected bool IsHeard(in Touch touch) =>
        !touch.IsTaken && (touch.Phase != TouchPhase.Began || (!isLessonCovered && Time.RealNow - touch.SecondsAgo > thawedAt));

    /// <summary>Seconds of song time since a touch.</summary>
    protected float AgeOf(in Touch touch) => isPlaying() && leadInLeft <= 0 ? touch.SecondsAgo * gameSpeed : 0;

    /// <summary>The note is there to be pressed; all others play themselves.</summary>
    public virtual bool IsForTouch(BoxBase box) => !box.isOpponent;

    /// <summary>Every press takes a lucky item that lies there; else one that met no note is a wrong one.</summary>
    public virtual void HandleEmptyTouch(Vector2 worldPoint, List<SceneObject> notes)
    {
        if (!IsPressLine(worldPoint.Y))
        {
            return;
        }

        int lane = GetLanePress(worldPoint.X);
        var side = SideAt(worldPoint.Y);
        if (luckyItems?.HandleTouch(new(worldPoint.X, side.line.Position.Y, 0), side.isUpward) ?? false)
        {
            PlayTouchAnim(lane, side.isUpward);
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
            PlayTouchAnim(lane, side.isUpward);
        }
        else if (lane >= 0 && lane < defaulBoxPos.Length && !HasPassedUntouchedBox(side))
        {
            MissPressButton(lane, side.isUpward);
        }
    }

    public virtual void MissPressButton(int lane, bool isUpward)
    {
        PlayTouchAnim(lane, isUpward);
        if (ActiveBoostFlags.IsHelping(BoostType.GhostTap) || (luckyItems?.IsNotLoseHpWhenTouchWrong() ?? false))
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

    /// <summary>How far behind its middle a press can still meet the note.</summary>
    protected static float ReachBehind(BoxBase box) => Math.Max(GameSettings.NOTE_SIZE / 2, box.sizeY - (GameSettings.NOTE_SIZE / 2));

    private bool IsFreeFor(BoxBase box, bool isLong, bool includeTouched) =>
        IsForTouch(box) && (box.isTouched ? isLong && includeTouched : !box.isTriggerMissed);

    private bool IsWithin(float y, BoxBase box, float ahead, float behind) => Passed(box, y) is var passed && passed >= -ahead && passed <= behind;

    // A press is judged by what it has met itself, whatever other fingers hold.
    private void BeginTouch(Vector3 point, Vector2 world, bool isMouse)
    {
        met.Clear();
        var first = getBoxTouched(point, false, false).FirstOrDefault();
        if (IsPressLine(world.Y) && FindTakenByPartner(point) is { } taken && (first is null || MathF.Abs(PassedLine(taken)) < MathF.Abs(PassedLine(first))))
        {
            taken.isTakenByPartner = false;
            met.Add(taken.Object);
        }
        else if (first is not null)
        {
            MatchRecorder.OnPressedLane(first.lane);
            OnBoxTouchBegan(first, 0, point, world);
            met.Add(first.Object);
            if (isMouse && IsPressLine(world.Y))
            {
                LinkToTwin(first);
            }

            if (first.relationshipBox is { isTouched: false, isTriggerMissed: false } partner && partner.IsMustTouch() && !IsBoxPassTouchArea(partner))
            {
                OnBoxTouchBegan(partner, 0, point, world);
                met.Add(partner.Object);
                partner.isTakenByPartner = partner.isTouched;
            }
        }
        else if (getBoxTouched(point, true, true).FirstOrDefault() is { } held)
        {
            // Another finger holds a note here, so the lane is not empty.
            met.Add(held.Object);
        }

        HandleEmptyTouch(world, met);
        currentTouched.AddRange(met);
    }

    // A mouse can't be in two lanes, so its click takes what comes there at the same moment as well.
    private void LinkToTwin(BoxBase note)
    {
        foreach (var twin in Notes)
        {
            if (note.relationshipBox is null && twin is { relationshipBox: null, isTouched: false } && twin != note
                && twin.side == note.side && twin.noteStartTime == note.noteStartTime && IsForTouch(twin) && twin.IsMustTouch())
            {
                (note.relationshipBox, twin.relationshipBox) = (twin, note);
            }
        }
    }

    // Two fingers never come down on a chord in the same frame: the first one takes both notes, and the second is right as well.
    private BoxBase? FindTakenByPartner(Vector3 point)
    {
        foreach (var box in Notes)
        {
            if (box.isTakenByPartner && IsUnder(box, point) && !IsBoxPassTouchArea(box))
            {
                return box;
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
            if (touch is { IsTaken: false } && touch.Finger != finger && touch.Phase is TouchPhase.Moved or TouchPhase.Stationary)
            {
                var point = mainCamera.ToWorld(touch.Position);
                if (IsUnder(box, point) || (box.relationshipBox.IsAlive() && IsUnder(box.relationshipBox, point)))
                {
                    return true;
                }
            }
        }

        return false;
    }

    private bool IsUnder(BoxBase box, Vector3 point) => IsInLaneOf(box, point.X) && SideAt(point.Y) == box.side;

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
            : a.Heading * a.Transform.LocalY > b.Heading * b.Transform.LocalY;
    }

    // The note is a miss already; the press that came too late for it costs nothing more.
    private bool HasPassedUntouchedBox(LaneSide side)
    {
        foreach (var box in Notes)
        {
            if (!box.isTouched && box.side == side && IsForTouch(box) && IsBoxPassTouchArea(box))
            {
                Log.Info("have box miss press " + box.Object.Name);
                return true;
            }
        }

        return false;
    }
}
