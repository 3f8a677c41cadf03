namespace Bopster;

/// <summary>
/// Gives a group of controls one place in an upright window and another in a wide one, where the lanes stand at the right. It is
/// as large as the room beside them allows.
/// </summary>
public sealed class WindowRect : Component
{
    public Place Upright { get; set; }

    public Place Wide { get; set; }

    public void Move(Place upright, Place wide)
    {
        (Upright, Wide) = (upright, wide);
        Apply();
    }

    protected override void OnEnable()
    {
        Screen.Shared.Resized += Apply;
        Apply();
    }

    protected override void OnDisable() => Screen.Shared.Resized -= Apply;

    private void Apply()
    {
        var place = PlayLayout.IsWide ? Wide : Upright;
        var rect = this.Rect();
        rect.AnchorMin = rect.AnchorMax = place.Anchor;
        rect.AnchoredPosition = place.Position;
        float scale = float.Lerp(Upright.Scale, Wide.Scale, PlayLayout.Nearness);
        rect.LocalScale = new(scale, scale, 1);
    }

    /// <summary>A point of the picture as a share of its size, and the distance from there in canvas units.</summary>
    public readonly record struct Place(Vector2 Anchor, Vector2 Position, float Scale = 1);
}
