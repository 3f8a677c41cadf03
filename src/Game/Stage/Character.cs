namespace Bopster;

/// <summary>
/// A singer on a stage or in a menu. It turns notes and beats into triggers of its animator, tints itself on a miss,
/// and tells the camera where it stands.
/// </summary>
public sealed partial class Character : Component, ISinger, ITickReceiver
{
    private const int Directions = 8;

    private static readonly string[] SingTriggers = Names("Sing");
    private static readonly string[] LongStartTriggers = Names("SingLongStart");
    private static readonly string[] LongEndTriggers = Names("SingLongEnd");
    private static readonly string[] MissTriggers = Names("MissNote");
    private static readonly string[] LongSpeeds = Names("SingLongSpeed");

    private AnimatorController? knownController;
    private HashSet<string> parameters = [];

    public Animator? animator;

    /// <summary>Played once a beat; its length sets the speed.</summary>
    public Clip? idleClip;

    /// <summary>The clips of held notes by direction; may be fewer than eight.</summary>
    public Clip[] singLongClip = [];

    public float idleSpeedScale = 1;
    public Sprite? icon;

    /// <summary>Shown while this side is losing.</summary>
    public Sprite? iconDie;

    /// <summary>From the middle of the singer to the points that the camera looks at, in world units for a singer of natural size.</summary>
    public float offsetShowCam = 1;

    public Transform? footTranform;

    /// <summary>Replaces the computed point that the camera looks at.</summary>
    public Transform? focusCameraTranform;

    /// <summary>Drawn to stand on the player's side.</summary>
    public bool isBoyfriendPrefab;

    public float characterSelectionScale = 1;
    public ZorvColor? color;
    public Color colorChangeWhenMiss = new(85 / 255f, 40 / 255f, 193 / 255f);

    /// <summary>Shown mirrored, because the player sings the other side.</summary>
    public bool isSwapCharacter;

    public string tag = "";
    public string[] tags = [];

    /// <summary>The stage's own singer, whose place this one was given: the song's events call it by that name.</summary>
    public string? standsInFor;
    public bool isCustomHealthBarColor;
    public Color healthBarColor;
    public float idleSpeed = 1;
    public float speedBpm;
    public SpriteRenderer? spriteRenderer;

    /// <summary>While a one-off clip plays, notes and beats are ignored.</summary>
    public bool isPlayingAnimation;

    // A stage that is shown larger moves its singers apart.
    private Vector3 Aside => new(offsetShowCam * MathF.Abs(Transform.Scale.X), 0, 0);

    private Color BaseColor => color?.ToColor() ?? Color.White;

    public void Sing(int direction)
    {
        if (!isPlayingAnimation)
        {
            Pose(SingTriggers, direction);
            Paint(BaseColor);
        }
    }

    public void SingLongStart(int direction)
    {
        if (!isPlayingAnimation)
        {
            ResetLongTriggers();
            Pose(LongStartTriggers, direction);
            Paint(BaseColor);
        }
    }

    public void SingLongEnd(int direction)
    {
        if (!isPlayingAnimation)
        {
            ResetLongTriggers();
            Pose(LongEndTriggers, direction);
        }
    }

    /// <summary>Stumbles and turns violet until the next note or beat.</summary>
    public void MissNote(int direction)
    {
        if (!isPlayingAnimation)
        {
            SetIfPresent(MissTriggers[Mirror(direction)]);
            Paint(colorChangeWhenMiss with { A = BaseColor.A });
        }
    }

    /// <summary>One beat: back to the idle pose, in the tempo of the song.</summary>
    public void Idle(int bpm)
    {
        if (isPlayingAnimation || !spriteRenderer.IsAlive())
        {
            return;
        }

        SetIfPresent("Idle");
        UpdateSpeeds(bpm);
        Paint(BaseColor);
    }

    public void Tick(int bpm) => Idle(bpm);

    /// <summary>Plays the state that is named like the clip; the singer hears no notes until the clip's length has passed.</summary>
    public void PlayAnimation(Clip clip)
    {
        isPlayingAnimation = true;
        animator.Live()?.Play(clip.Name);
        if (Object.IsActive)
        {
            StartRoutine(DelayedCall.WaitAndRun(clip.Seconds, EndPlayAnimation));
        }
    }

    /// <summary>Plays the clip of this name; when there is none, every clip whose name contains it.</summary>
    public void PlayAnimationByName(string name)
    {
        if (animator.Live()?.Controller is { } controller && !PlayAll(controller.States, name, static (called, wanted) => called == wanted))
        {
            PlayAll(controller.States, name, static (called, wanted) => called.Contains(wanted, StringComparison.Ordinal));
        }
    }

    public void ChangeAnimator(AnimatorController controller)
    {
        if (animator.IsAlive())
        {
            animator.Controller = controller;
        }
    }

    /// <summary>Fades to a new colour, which from then on is the singer's own.</summary>
    public void SetColor(ZorvColor zorvColor)
    {
        color = zorvColor;
        spriteRenderer.Live()?.ColorTo(zorvColor.ToColor(), zorvColor.time);
    }

    public float GetAlpha() => spriteRenderer.Live()?.Color.A ?? 1;

    /// <summary>Lasts until the next note or beat brings the singer's own colour back.</summary>
    public void SetAlpha(float alpha)
    {
        if (spriteRenderer.IsAlive())
        {
            Paint(spriteRenderer.Color with { A = alpha });
        }
    }

    public int GetSortingOrder() => spriteRenderer.Live()?.SortingOrder ?? 0;

    public void SetSortingOrder(int order)
    {
        if (spriteRenderer.IsAlive())
        {
            spriteRenderer.SortingOrder = order;
        }
    }

    public Vector3 GetCenterPosition()
    {
        if (!spriteRenderer.IsAlive())
        {
            return Transform.Position;
        }

        var box = spriteRenderer.WorldBox;
        return new((box.X + box.Z) / 2, (box.Y + box.W) / 2, Transform.Position.Z);
    }

    public Vector3 GetLeftPosition() => GetCenterPosition() - Aside;

    public Vector3 GetRightPosition() => GetCenterPosition() + Aside;

    public Vector3 GetFootPosition() => footTranform?.Position ?? Transform.Position;

    /// <summary>Moves the singer so that its foot stands there.</summary>
    public void SetPosition(Vector3 position) => Transform.Position = position - (GetFootPosition() - Transform.Position);

    protected override void Start()
    {
        spriteRenderer ??= Object.GetInChildren<SpriteRenderer>() ?? Object.Find("sprite")?.Get<SpriteRenderer>();
        if (!spriteRenderer.IsAlive())
        {
            return;
        }

        color ??= new ZorvColor();
        Paint(BaseColor);
        spriteRenderer.Enabled = GameSettings.SHOW_SINGER_SPRITES > 0;
    }

    // The release of a one-off clip ends with the object, so a singer that is switched off meanwhile would stay deaf.
    protected override void OnDisable() => isPlayingAnimation = false;

    private static string[] Names(string prefix) => [.. Enumerable.Range(0, Directions).Select(d => prefix + d)];

    // Left and right change places: 0 with 3, 4 with 7. A damaged chart may name a direction that there isn't.
    private int Mirror(int direction)
    {
        direction &= Directions - 1;
        return isSwapCharacter && (direction & 3) is 0 or 3 ? direction ^ 3 : direction;
    }

    // Without a pose of its own the second row of directions uses the first, mirrored anew.
    private void Pose(string[] triggers, int direction)
    {
        if (!SetIfPresent(triggers[Mirror(direction)]) && direction > 3)
        {
            SetIfPresent(triggers[Mirror(direction & 3)]);
        }
    }

    private void ResetLongTriggers()
    {
        for (int i = 0; i < Directions; i++)
        {
            animator.Live()?.ResetTrigger(LongStartTriggers[i]);
            animator.Live()?.ResetTrigger(LongEndTriggers[i]);
        }
    }

    private void UpdateSpeeds(float bpm)
    {
        if (bpm == speedBpm || bpm <= 0)
        {
            return;
        }

        speedBpm = bpm;
        float beat = 60 / bpm;
        idleSpeed = (idleClip?.Seconds ?? beat) * idleSpeedScale / beat;
        animator.Live()?.SetFloat("IdleSpeed", idleSpeed);
        for (int i = 0; i < Math.Min(Directions, singLongClip.Length); i++)
        {
            animator.Live()?.SetFloat(LongSpeeds[i], singLongClip[i].Seconds / beat);
        }
    }

    private bool SetIfPresent(string trigger)
    {
        if (!animator.IsAlive() || !HasParameter(trigger))
        {
            return false;
        }

        animator.SetTrigger(trigger);
        return true;
    }

    // Asked for every note and beat, so the names are looked up once for each controller.
    private bool HasParameter(string name)
    {
        if (knownController != animator?.Controller)
        {
            knownController = animator?.Controller;
            parameters = [.. knownController?.Parameters.Select(p => p.Name) ?? []];
        }

        return parameters.Contains(name);
    }

    private void Paint(Color value)
    {
        if (spriteRenderer.IsAlive())
        {
            spriteRenderer.Color = value;
        }
    }

    private bool PlayAll(IReadOnlyList<AnimatorState> states, string name, Func<string, string, bool> isWanted)
    {
        bool isFound = false;
        for (int i = 0; i < states.Count; i++)
        {
            if (isWanted(states[i].Clip.Name, name))
            {
                isFound = true;
                PlayAnimation(states[i].Clip);
            }
        }

        return isFound;
    }

    private void EndPlayAnimation() => isPlayingAnimation = false;
}
