namespace Bopster;

/// <content>
/// From the sight to the notes. A finger that is down shoots where the sight is, and so does the lane key that was pressed last. Long
/// notes are held as long as a finger or a key stays on them. A sight that is there before its note shoots it early.
/// </content>
public sealed partial class ShottingGameController
{
    private const float SightReach = BoxBase.SIZE_X;

    /// <summary>Who has shot by pressing is not at rest for so long: what comes next in the lane is for the next press.</summary>
    private const float TapSeconds = 0.15f;

    public float sightMarginFactor = 0.3f;

    /// <summary>When a press last met a note as it came down.</summary>
    private double shotByPress = double.NegativeInfinity;

    /// <summary>Notes that were met in this frame.</summary>
    private readonly List<BoxBase> met = [];

    private Transform? Sight => GunController.ins?.gunSightTrans;

    /// <summary>How far around a note the second, more generous test reaches.</summary>
    private float Margin => Math.Clamp(sightMarginFactor * boxSpeed / GameSettings.NOTE_SPEED, 0, 1);

    public override void HandleTouch()
    {
        met.Clear();
        if (GunController.ins is { } gun)
        {
            gun.PutSight(ShootWithAll(gun, gun.gunSightTrans.LocalX));
        }

        touchAge = 0;
        ReleaseHeldNotes();
    }

    /// <summary>The note lies under the sight.</summary>
    public bool IsNoteUnderSight(BoxBase box) => IsMet(box, SightReach, GameSettings.NOTE_SIZE / 2);

    /// <summary>The same with more room at the sides, and less before the note.</summary>
    public bool IsNoteNearSight(BoxBase box) => IsMet(box, SightReach + Margin, Margin);

    /// <summary>Shoots what lies under the sight, and then what lies near it.</summary>
    public void ShootNotes()
    {
        ShootNotes(isNear: false);
        ShootNotes(isNear: true);
    }

    /// <summary>Lets the long notes go on which nobody is any more.</summary>
    public void ReleaseHeldNotes()
    {
        for (int i = touchedBoxes.Count - 1; i >= 0; i--)
        {
            var used = touchedBoxes[i];
            var held = used.Get<BoxBase>()!;
            if (!held.canTouchLong || !met.Contains(held))
            {
                // The last stretch since the frame before counts as well.
                OnBoxTouchHeld(held, 0, Vector3.Zero);
                OnBoxTouchEnded(held, 0);
                touchedBoxes.Remove(used);
            }
        }
    }

    protected override void Update()
    {
        base.Update();
        if (GunController.ins is { } gun)
        {
            bool isHolding = isPlaying() && touchedBoxes.Count > 0;
            if (isHolding && !gun.IsLooping)
            {
                gun.PlayShotEffLoop();
            }
            else if (!isHolding && gun.IsLooping)
            {
                gun.StopShotEffLoop();
            }
        }
    }

    // Of several fingers only the first one counts. Keys that are pressed together shoot in turn; one that stays down behind another
    // only goes on with its long note, or who holds all of them would hit everything. Answers where the sight goes.
    private float ShootWithAll(GunController gun, float aim)
    {
        float next = aim;
        var touches = InputState.Shared.Touches;
        bool isFingerSeen = false;
        for (int i = 0; i < touches.Count; i++)
        {
            var touch = touches[i];
            if (!IsHeard(touch) || (isFingerSeen && !touch.IsKey))
            {
                continue;
            }

            isFingerSeen = true;
            if (touch.Phase is TouchPhase.Ended or TouchPhase.Cancelled)
            {
                continue;
            }

            gun.PutSight(touch.IsKey ? mainCamera.ToWorld(touch.Position).X : aim);
            touchAge = AgeOf(touch);
            bool isPress = touch.Phase == TouchPhase.Began, isTap = touch.Phase == TouchPhase.Stationary && Time.SceneNow - shotByPress < TapSeconds;
            if (!isTap && (!touch.IsKey || isPress || touch.Finger == gun.LeadingKey))
            {
                int before = met.Count;
                ShootNotes();
                shotByPress = isPress && met.Count > before ? Time.SceneNow : shotByPress;
            }
            else if (HoldOn() && gun.LeadingKey < 0)
            {
                next = gun.gunSightTrans.LocalX;
            }
        }

        return next;
    }

    private bool HoldOn()
    {
        int before = met.Count;
        foreach (var used in touchedBoxes)
        {
            if (used.Get<BoxBase>() is { isTouchEnded: false } box && !met.Contains(box) && (IsNoteUnderSight(box) || IsNoteNearSight(box)))
            {
                met.Add(box);
                OnBoxTouchHeld(box, 0, Vector3.Zero);
            }
        }

        return met.Count > before;
    }

    private void ShootNotes(bool isNear)
    {
        ShootIn(boxSquarePool, isNear);
        foreach (var pool in specialBoxPoolHash.Values)
        {
            ShootIn(pool, isNear);
        }

        ShootIn(boxSquareLongPool, isNear);
    }

    private void ShootIn(SpawnPool pool, bool isNear)
    {
        foreach (var used in pool.usedObjects)
        {
            if (used.Get<BoxBase>() is { isShowNote: true, isTouchEnded: false } box && IsForTouch(box) && !met.Contains(box)
                && (isNear ? IsNoteNearSight(box) : IsNoteUnderSight(box)))
            {
                met.Add(box);
                Meet(box);
            }
        }
    }

    private void Meet(BoxBase box)
    {
        if (box.isTouched)
        {
            OnBoxTouchHeld(box, 0, Vector3.Zero);
        }
        else
        {
            Shoot(box);
        }
    }

    private void Shoot(BoxBase box)
    {
        OnBoxTouchBegan(box, 0, Vector3.Zero, Vector2.Zero);
        GunController.ins?.PlayShotEff();
        if (box.canTouchLong)
        {
            touchedBoxes.Add(box.Object);
        }
    }

    private bool IsMet(BoxBase box, float reach, float ahead) =>
        Sight is { } sight && MathF.Abs(sight.Position.X - box.Transform.Position.X) <= reach
        && PassedLine(box) is var passed && passed >= -ahead && passed <= Math.Max(ahead, box.sizeY);
}
