namespace Bopster;

/// <summary>Swings a control about its anchor.</summary>
public sealed class MovingLopUI : MovingLoopBase
{
    protected override void MoveTo(float x)
    {
        var rect = (RectTransform)Transform;
        rect.AnchoredPosition = rect.AnchoredPosition with { X = x };
    }
}
