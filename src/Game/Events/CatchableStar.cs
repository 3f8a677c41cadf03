namespace Bopster;

/// <summary>A star that is caught. As long as it helps, it shines on the shelf beside the pause button, and a ring tells its time.</summary>
public abstract class CatchableStar : LuckyItem
{
    /// <summary>On the shelf.</summary>
    protected const float RestScale = 0.5f;

    private const float PulseScale = 0.7f;
    private const float PulseSeconds = 0.2f;

    public StarShelf shelf = null!;

    /// <summary>Keeps it on the shelf; switched off while the star is on its way.</summary>
    public FollowsControl stand = null!;

    /// <summary>The star alone, without what stands around it.</summary>
    public Transform star = null!;

    /// <summary>Shown while it helps.</summary>
    public SceneObject clock = null!;
    public Image timeLeft = null!;

    /// <summary>The name of what is heard when it is caught.</summary>
    public string activateSoundEff = "";

    /// <summary>Nobody else may stand there.</summary>
    public bool IsAt(Transform place) => Object.ActiveSelf && stand.Enabled && stand.place == place;

    public override void Init(LuckyItemInfo info)
    {
        base.Init(info);
        Tween.Stop(this);
        clock.SetActive(false);
    }

    public override void End()
    {
        base.End();
        Tween.Stop(this);
    }

    public override void OnActivate()
    {
        if (IsStarted)
        {
            clock.SetActive(true);
            AudioManager2.Instance.PlaySFX(activateSoundEff);
        }

        base.OnActivate();
    }

    protected override void OnFinishActivating() => End();

    protected override void Update()
    {
        base.Update();
        timeLeft.FillAmount = TimeLeft;
    }

    protected void StandOnShelf()
    {
        stand.place = shelf.PlaceFor(this);
        stand.Enabled = true;
        stand.Follow();
    }

    protected void StartPulse()
    {
        star.LocalScale = new(RestScale);
        Tween.Sequence().Append(star.ScaleTo(PulseScale, PulseSeconds)).Append(star.ScaleTo(RestScale, PulseSeconds)).Repeat().On(this);
    }
}
