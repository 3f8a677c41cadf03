namespace Bopster;

/// <summary>
/// One note. It stands still in a container that moves; each frame it finds out where it is against the play's lines, and
/// tells the play when it was missed, lets the opponent sing, ends its hold or goes back to its pool. Lengths and heights are
/// in world units.
/// </summary>
public sealed partial class BoxBase : Component
{
    /// <summary>Half the width in which a press meets the note.</summary>
    public const float SIZE_X = 0.79f;

    /// <summary>How much wider the second, more generous test is.</summary>
    public const float EXTRA_X = 0.3f;
    public const float OFFSET_Y_END_LONG_NOTE = 0;

    /// <summary>A held note splashes again after so much of its length.</summary>
    public const float SIZE_Y_SHOW_EFFECT = 3;

    public int boxID;
    public int num;
    public bool isTouched;
    public float speed;

    /// <summary>The note is being held.</summary>
    public bool canTouchLong;
    public float sizeY;

    /// <summary>For a template whose notes only stand there; the game has none.</summary>
    public bool isBoxTouchFail;
    public float startTouchPositionY;
    public string noteTag = "";

    /// <summary>Seconds of song time, as in the chart.</summary>
    public float noteStartTime;
    public int noteId = -1;
    public int midi;
    public float midiLengthNote;

    /// <summary>The other note of a chord in the neighbouring lane; one finger holds both.</summary>
    public BoxBase? relationshipBox;

    /// <summary>The finger on the other note of the chord has pressed this one too; its own finger may still come.</summary>
    public bool isTakenByPartner;
    public bool isLastBox;
    public GameController? controller;
    public SpawnPool? pool;

    /// <summary>The longest hold so far.</summary>
    public float heldLength;
    public bool isTouchEnded;
    public bool isExitedBottom;
    public bool isTriggerPerfect;
    public bool isTriggerMissed;
    public bool isJudged;
    public BoxState boxState = BoxState.BAD;
    public int lane;
    public bool isOpponent;
    public BoxBase? nextBox;
    public BoxBase? previousBox;
    public bool isShowNote = true;

    /// <summary>Which pose the singer takes.</summary>
    public int animIndex;
    public bool isMustTouch = true;
    public float lastHoldEffectLength;
    public bool isMustTouchExactly;
    public Template? touchEffTemplate;

    /// <summary>Of several notes under a finger the lowest value comes first.</summary>
    public int priorityCheckTouch = 10;

    /// <summary>The lanes to which it belongs.</summary>
    public LaneSide side = null!;
    public bool ignoreTouch;
    public int touchIndex = -1;

    // It was pressed only after its end had passed, so nothing of it was held.
    private bool isPressedTooLate;

    public bool isNoteDownToUp => side.isUpward;

    /// <summary>Where the note is going: 1 upwards, -1 downwards. Its length hangs behind it.</summary>
    public float Heading => side.Heading;

    private float Height => controller!.HeightOf(this);

    public static bool IsLongNote(int num, float length) => length >= GameController.DEFAULT_BOX_SIZE_OF_NOTE_SINGLE;

    /// <summary>What a note counts when it is hit in full: one for a tap, one for each note length of a hold.</summary>
    /// <param name="seconds">How long it is held.</param>
    public static int CountUnits(float seconds, float speed)
    {
        float length = Math.Max(seconds * speed, GameSettings.NOTE_SIZE);
        return IsLongNote(0, length) ? (int)MathF.Ceiling(length / GameSettings.NOTE_SIZE) : 1;
    }

    public bool IsLongNote() => IsLongNote(num, sizeY);

    public bool IsMustTouch() => isMustTouch && !ignoreTouch;

    public bool IsTouchEnd() => isTouched && isTouchEnded;

    /// <summary>Health units of a length.</summary>
    public int calculateLength(float length) =>
        Math.Clamp((int)MathF.Ceiling(length / GameSettings.NOTE_SIZE * 0.5f), 1, GameSettings.HOLD_LENGTH_MAX);

    public int calculateScore()
    {
        int bonus = controller!.GetScoreTouchedBonus(boxState) + (int)(LevelController.ins?.gameDifficultMode ?? DifficultyMode.normal);
        return IsLongNote()
            ? (int)MathF.Ceiling(heldLength / GameSettings.NOTE_SIZE) + bonus
            : (int)(ActiveBoostFlags.GetSpeedFactor() * (bonus + 1));
    }

    /// <summary>Once for each note object: who plays it and where it goes back to.</summary>
    public void setInfo(GameController controller, SpawnPool pool)
    {
        this.controller = controller;
        this.pool = pool;
    }

    /// <summary>Makes the object another note of the chart.</summary>
    public void initBox(
        int boxID, int num, float speed, float midiLengthNote, Vector3 localPosition, int lane, int animIndex,
        bool isOpponent, bool isShowNote, string noteTag, float noteStartTime, int noteId, int midi)
    {
        isTouched = isTouchEnded = canTouchLong = isJudged = isLastBox = ignoreTouch = false;
        isTriggerMissed = isExitedBottom = isTriggerPerfect = isPressedTooLate = isTakenByPartner = false;
        heldLength = lastHoldEffectLength = 0;
        LeaveChord();
        touchIndex = -1;
        this.boxID = boxID;
        this.num = num;
        this.speed = speed;
        this.midiLengthNote = midiLengthNote;
        this.lane = lane;
        this.animIndex = animIndex;
        this.isOpponent = isOpponent;
        this.isShowNote = isShowNote;
        this.noteTag = noteTag;
        this.noteStartTime = noteStartTime;
        this.noteId = noteId;
        this.midi = midi;
        Transform.LocalPosition = localPosition;
        ShowLaneSprites();
    }

    /// <summary>A press, by a finger or by the game for the opponent. False when the note was pressed before.</summary>
    /// <remarks>The note knows itself where it stands; both numbers have no effect.</remarks>
    public bool touchedBox(float distanceToLine, float containerY)
    {
        if (isTouched)
        {
            return false;
        }

        controller!.TruePressButton(isOpponent);
        if (!IsTakenOverBy(Zorv.ChartEventType.TOUCHED_NOTE))
        {
            controller.HandleTouchSuccessNote(this);
        }

        isTouched = true;
        startTouchPositionY = Height;
        HideHead();
        if (!isOpponent && !controller.isTwoBopsterMode && !isJudged)
        {
            isJudged = true;
            ShowJudgement();
        }

        bool showsLane = !isOpponent || controller.isTwoBopsterMode;
        if (IsLongNote())
        {
            canTouchLong = true;
            ShowHeldLine();
            ForEachSinger(static (singer, pose) => singer.SingLongStart(pose));
            if (showsLane)
            {
                controller.StartLoopTouchAnim(lane, isNoteDownToUp);
            }

            if (IsHoldEndReached())
            {
                isPressedTooLate = true;
                touchEnd();
            }
        }
        else
        {
            ForEachSinger(static (singer, pose) => singer.Sing(pose));
            if (showsLane)
            {
                controller.PlayTouchAnim(lane, isNoteDownToUp);
            }

            touchEnd();
        }

        controller.OnTouchedBox(this);
        return true;
    }

    /// <summary>The note is held; the distance is how much of it has passed the line.</summary>
    public void longTouchedBox(float holdDistance)
    {
        if (!IsLongNote() || isTouchEnded)
        {
            return;
        }

        heldLength = Math.Max(heldLength, Math.Min(holdDistance, sizeY));
        if ((!isOpponent || controller!.isTwoBopsterMode)
            && boxState == BoxState.PERFECT && holdDistance > lastHoldEffectLength + SIZE_Y_SHOW_EFFECT)
        {
            lastHoldEffectLength = holdDistance;
            controller!.addTouchEffect(this, OnLine(), animIndex, touchEffTemplate);
            Haptics.Tap();
        }

        ShowHeldLength(holdDistance);
        if (IsHoldEndReached())
        {
            touchEnd();
        }
    }

    /// <summary>The finger has left, or the note is over.</summary>
    public void touchEnd()
    {
        if (!isTouched || isTouchEnded)
        {
            return;
        }

        isTouchEnded = true;
        canTouchLong = false;
        bool isLong = IsLongNote();
        if (isLong && !isPressedTooLate && IsHoldEndReached())
        {
            // However long the last frame was, a note that was held to its end was held in full.
            heldLength = sizeY;
        }

        if (!isOpponent)
        {
            controller!.AddScore(calculateScore());
        }

        if (isLong)
        {
            controller!.StopLoopTouchAnime(lane, isNoteDownToUp);
            ForEachSinger(static (singer, pose) => singer.SingLongEnd(pose));
            if (!isOpponent && calculateLength(heldLength) - 1 is > 0 and var units)
            {
                controller.healthBar.Increase(units);
            }
        }

        HideHeldLine();
    }

    /// <summary>The battle of two: a note that nobody pressed.</summary>
    public void HandleMissNote()
    {
        if (!isTouched && controller!.isPlaying() && isMustTouch)
        {
            controller.HandleMissNote(this);
        }
    }

    protected override void Update()
    {
        if (!controller.IsAlive() || !controller.isPlaying() || isBoxTouchFail)
        {
            return;
        }

        if (controller.isTwoBopsterMode)
        {
            HandleUpdateForTwoBopsterMode();
            return;
        }

        if (!isTriggerMissed && controller.IsBoxPassTouchArea(this))
        {
            isTriggerMissed = true;
            missedBox();
        }

        if (LeaveWhenBelow())
        {
            return;
        }

        ShowLight();
        if (isMustTouch && controller.isTriggerPerfect(this) && isOpponent && !isTouched)
        {
            touchedBox(0, side.container.Transform.Position.Y);
        }

        if (!isTouched || !IsLongNote())
        {
            return;
        }

        if (isOpponent)
        {
            if (isMustTouch)
            {
                longTouchedBox(MathF.Abs(startTouchPositionY - Height));
            }
        }
        else if (IsHoldEndReached())
        {
            touchEnd();
        }
    }

    private void HandleUpdateForTwoBopsterMode()
    {
        if (!isTriggerMissed && controller!.IsBoxPassTouchArea(this))
        {
            isTriggerMissed = true;
            HandleMissNote();
        }

        if (LeaveWhenBelow())
        {
            return;
        }

        ShowLight();
        if (isMustTouch)
        {
            controller!.isTriggerPerfect(this);
        }

        if (isTouched && IsLongNote() && IsHoldEndReached())
        {
            touchEnd();
        }
    }

    private bool LeaveWhenBelow()
    {
        if (!isExitedBottom && controller!.isTriggerExitBottom1(this))
        {
            isExitedBottom = true;
            endMoving();
        }

        return isExitedBottom;
    }

    // The object will soon be another note, in any lane.
    private void LeaveChord()
    {
        relationshipBox?.relationshipBox = null;
        relationshipBox = null;
    }

    private void endMoving()
    {
        HideHeldLine();
        LeaveChord();
        pool!.Release(Object, active: false);
        controller!.countBoxPass(!isOpponent);
    }

    private void missedBox()
    {
        if (isTouched || isOpponent || !IsMustTouch() || IsTakenOverBy(Zorv.ChartEventType.MISS_NOTE))
        {
            return;
        }

        int damage = controller!.damageReceivedWhenMissNote > 0 ? (int)controller.damageReceivedWhenMissNote
            : IsLongNote() ? calculateLength(sizeY)
            : 1;
        controller.MissNote(lane, damage);
    }

    // A reaction of the stage may take the place of what a hit or a miss usually does.
    private bool IsTakenOverBy(Zorv.ChartEventType happening) =>
        Zorv.EventHandler.ins?.HandleEvent(happening, new(animIndex, noteTag, !isOpponent)) ?? false;

    private void ShowJudgement()
    {
        boxState = controller!.PlayBoxTouchedEffectText(this);
        if (boxState == BoxState.PERFECT)
        {
            controller.addTouchEffect(this, OnLine(), animIndex, touchEffTemplate);
        }
    }

    private Vector3 OnLine() => new(Transform.Position.X, side.line.Position.Y, 0);

    private bool IsHoldEndReached() => controller!.PassedLine(this) >= sizeY + OFFSET_Y_END_LONG_NOTE;

    private void ForEachSinger(Action<Character, int> action)
    {
        if (controller!.mapData is not { } stage)
        {
            return;
        }

        if (noteTag.Length == 0)
        {
            Tell(isOpponent ? stage.opPlayer : stage.myPlayer);
            return;
        }

        foreach (var singer in isOpponent ? stage.GetOpPlayer(noteTag) : stage.GetMyPlayer(noteTag))
        {
            Tell(singer);
        }

        void Tell(Character? singer)
        {
            if (singer.IsAlive())
            {
                action(singer, animIndex);
            }
        }
    }
}
