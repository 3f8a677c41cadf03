namespace Bopster;

/// <summary>The settings of one kind of lucky item; all items of a controller share them.</summary>
public sealed record LuckyItemInfo
{
    /// <summary>As <see cref="numberItemMax"/>: there may come as many as chance will have it.</summary>
    public const int NoLimit = -1;

    public required LuckyItemType type { get; init; }

    /// <summary>How many may come in one play.</summary>
    public int numberItemMax { get; init; } = NoLimit;

    /// <summary>In percent.</summary>
    public int probabilityActive { get; init; } = 100;

    /// <summary>Seconds for which a caught item helps.</summary>
    public required float timeActivating { get; init; }

    public required Template itemPrefab { get; init; }

    /// <summary>Added to the factor of all points while the item helps.</summary>
    public float scoreBoostRate { get; init; } = 1;

    public bool isNotLoseHpWhenTouchWrong { get; init; } = true;

    public bool isNotLoseHPWhenMissNote { get; init; } = true;
}

/// <summary>
/// Something that appears in a play and, once caught, helps the player for some seconds of real time, whether the song goes on or
/// not. It is used again when it is over.
/// </summary>
public abstract class LuckyItem : Component
{
    /// <summary>Half the size of the box in which a touch catches it, in world units.</summary>
    public float offsetTouchX = 2;
    public float offsetTouchY = 2;

    protected LuckyItemInfo info = null!;
    private bool isActivated;
    private double activationStartTime;

    /// <summary>It can be caught.</summary>
    public bool IsStarted { get; protected set; }

    /// <summary>It was caught, and helps.</summary>
    public bool IsActivating => isActivated && Time.RealNow < activationStartTime + info.timeActivating;

    public float ScoreBoostRate => info.scoreBoostRate;

    public bool IsNotLoseHpWhenTouchWrong => info.isNotLoseHpWhenTouchWrong;

    public bool IsNoteLoseHpWhenMissNote => info.isNotLoseHPWhenMissNote;

    /// <summary>The share of its time that is left.</summary>
    protected float TimeLeft => Math.Clamp(1 - ((float)(Time.RealNow - activationStartTime) / info.timeActivating), 0, 1);

    /// <summary>Comes into play, for the first time or anew.</summary>
    public virtual void Init(LuckyItemInfo info)
    {
        this.info = info;
        IsStarted = true;
        isActivated = false;
    }

    /// <summary>Leaves the play.</summary>
    public virtual void End()
    {
        IsStarted = isActivated = false;
        Object.SetActive(false);
    }

    /// <summary>It was caught. Once it helps, another touch changes nothing.</summary>
    public virtual void OnActivate()
    {
        if (!isActivated)
        {
            IsStarted = false;
            isActivated = true;
            activationStartTime = Time.RealNow;
        }
    }

    /// <summary>Whether a point of the world lies in the box around it; what is farther away or nearer counts too.</summary>
    public bool IsTouched(Vector3 point)
    {
        var place = Transform.Position;
        return MathF.Abs(point.X - place.X) <= offsetTouchX && MathF.Abs(point.Y - place.Y) <= offsetTouchY;
    }

    /// <summary>Its time is over.</summary>
    protected virtual void OnFinishActivating()
    {
    }

    protected override void Update()
    {
        if (isActivated && !IsActivating)
        {
            isActivated = false;
            OnFinishActivating();
        }
    }
}
