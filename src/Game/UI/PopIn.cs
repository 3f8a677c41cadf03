namespace Bopster;

/// <summary>Lets its object land a little too large whenever it is shown, or some seconds later.</summary>
public sealed class PopIn : Component
{
    /// <summary>How large it begins.</summary>
    public float from = 1.5f;

    /// <summary>How long it takes to land.</summary>
    public float seconds = 0.18f;

    /// <summary>Seconds in which it can't be seen yet.</summary>
    public float after;

    /// <summary>Heard when it lands.</summary>
    public string sound = "";

    private Vector3 rest = Vector3.One;

    protected override void OnWake() => rest = Transform.LocalScale;

    protected override void OnEnable()
    {
        if (after <= 0)
        {
            Land();
            return;
        }

        Transform.LocalScale = Vector3.Zero;
        Tween.Call(after, Land).On(Object);
    }

    protected override void OnDisable()
    {
        Tween.Stop(Object);
        Transform.LocalScale = rest;
    }

    private void Land()
    {
        Transform.LocalScale = rest * from;
        Transform.ScaleTo(rest, seconds).With(Ease.OutBack);
        if (sound.Length > 0)
        {
            AudioManager2.Instance.PlaySFX(sound);
        }
    }
}
