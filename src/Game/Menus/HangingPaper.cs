namespace Bopster;

/// <summary>Paper on a line: it swings when it comes into sight, and the breeze never lets it hang quite still.</summary>
internal sealed class HangingPaper : Component
{
    /// <summary>In degrees.</summary>
    private const float FirstSwing = 2.5f;
    private const float Breeze = 0.25f;

    /// <summary>How fast the first swing dies away, and how fast both go, all a second.</summary>
    private const float Calming = 2.2f;
    private const float SwingSpeed = 6.5f;
    private const float BreezeSpeed = 1.3f;

    private double shownAt;

    /// <summary>A holder that fills its parent and swings, with what is put on it, from the middle of its upper edge.</summary>
    public static SceneObject Hang(SceneObject parent)
    {
        var paper = Ui.Holder(parent, "Hung");
        var rect = paper.Rect();
        (rect.Pivot, rect.Offsets) = (Anchor.Top, Vector4.Zero);
        paper.Add<HangingPaper>();
        return paper;
    }

    /// <summary>Swings as if somebody had touched it.</summary>
    public void Swing() => shownAt = Time.RealNow;

    protected override void OnEnable() => Swing();

    protected override void Update()
    {
        float since = (float)(Time.RealNow - shownAt);
        Transform.Angle = (FirstSwing * MathF.Exp(-Calming * since) * MathF.Cos(SwingSpeed * since)) + (Breeze * MathF.Sin(BreezeSpeed * since));
    }
}
