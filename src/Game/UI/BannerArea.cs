namespace Bopster;

/// <summary>Keeps the place at the bottom of a screen free for the banner and lifts the listed panels above it.</summary>
public sealed partial class BannerArea : Component
{
    /// <summary>Air above the banner, in canvas units; it stays while the banner is hidden.</summary>
    private const float Air = 10;

    private static readonly PerRun<BannerArea?> Current = new(static () => null);
    private static readonly PerRun<float> Ratio = new(static () => 0);

    /// <summary>Panels whose bottom edge stays above the strip.</summary>
    public List<RectTransform> listReposition = [];

    private float lastRatio = -1;

    public static BannerArea? ins => Current.Value;

    /// <summary>Height of the banner through its width; 0 while it is hidden.</summary>
    public static float heightDevideWidth
    {
        get => Ratio.Value;
        set => Ratio.Value = value;
    }

    public void Hide() => Object.SetActive(false);

    protected override void OnWake()
    {
        Current.Value = this;
        Object.MoveToEnd();
    }

    // Whatever shows the screen or the banner in this frame has done so by now.
    protected override void LateUpdate()
    {
        if (lastRatio != heightDevideWidth)
        {
            lastRatio = heightDevideWidth;
            ApplyRatio(lastRatio);
        }
    }

    private void ApplyRatio(float ratio)
    {
        float height = (Object.GetInParent<Canvas>()!.Size.X * ratio) + Air;
        var strip = (RectTransform)Transform;
        strip.SizeDelta = strip.SizeDelta with { Y = height - strip.AnchoredPosition.Y };
        foreach (var panel in listReposition)
        {
            panel.Offsets = panel.Offsets with { Y = height };
        }
    }
}
