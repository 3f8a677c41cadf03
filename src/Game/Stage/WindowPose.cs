namespace Bopster;

/// <summary>
/// Gives an object one place in an upright window and another in a wide one. An upright window shows a stage over its whole
/// height, and the notes fall over its floor; a wide one comes nearer to the singers, because the lanes stand beside them.
/// </summary>
public sealed class WindowPose : Component
{
    public Vector2 UprightPosition { get; set; }

    public float UprightScale { get; set; } = 1;

    public Vector2 WidePosition { get; set; }

    public float WideScale { get; set; } = 1;

    /// <summary>In a wide window that has little room beside the lanes, the pose lies between the two.</summary>
    public bool IsBesideLanes { get; set; }

    /// <summary>A scenery: in a very wide window it grows until it reaches from edge to edge.</summary>
    public bool IsScenery { get; set; }

    /// <summary>Keeps the upright pose in every window, for a stage that is shown as a picture.</summary>
    public void KeepUpright()
    {
        IsScenery = false;
        (WidePosition, WideScale) = (UprightPosition, UprightScale);
        Place();
    }

    protected override void OnEnable()
    {
        Screen.Shared.Resized += Place;
        Place();
    }

    protected override void OnDisable() => Screen.Shared.Resized -= Place;

    private void Place()
    {
        float wide = IsBesideLanes ? PlayLayout.Nearness : PlayLayout.IsWide ? 1 : 0;
        float scale = float.Lerp(UprightScale, WideScale, wide) * (IsScenery ? PlayLayout.SceneryScale : 1);
        Transform.LocalPosition = new(Vector2.Lerp(UprightPosition, WidePosition, wide), 0);
        Transform.LocalScale = new(scale, scale, 1);
    }
}
