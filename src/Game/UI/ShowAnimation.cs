namespace Bopster;

/// <summary>The appearance of a control; without a control's rectangle it does nothing.</summary>
public sealed partial class ShowAnimation : ShowAnimationBase
{
    /// <summary>Seconds before the movement starts.</summary>
    public float delayTime;

    public RectTransform? rectTransform;

    private Image? image;

    protected override bool HasTarget => rectTransform is not null;

    protected override Vector2 Position
    {
        get => rectTransform!.AnchoredPosition;
        set => rectTransform!.AnchoredPosition = value;
    }

    protected override Image? FadedImage => image;

    protected override void OnWake()
    {
        rectTransform = Transform as RectTransform;
        image = Get<Image>();
        base.OnWake();
    }

    protected override Tween? Show() => base.Show()?.After(delayTime);
}
