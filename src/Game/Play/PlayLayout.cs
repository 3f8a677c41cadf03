namespace Bopster;

/// <summary>
/// Where the lanes and the singers stand in the window. In a tall window the notes fall in front of the singers; in a wide one
/// the lanes have the right side for themselves. The lanes always keep their place in the world: the camera moves.
/// </summary>
public static class PlayLayout
{
    /// <summary>From the middle of the lanes to their outer edge, in world units.</summary>
    public const float HalfLanesWidth = 3.2f;

    /// <summary>In a wide window the lanes stand this far from its right edge.</summary>
    private const float Margin = 0.3f;

    /// <summary>Half the height that the stage and the lines were drawn for, in world units.</summary>
    public const float DesignCameraSize = 4.7f;

    /// <summary>From this share of width to height on both singers have room beside the lanes.</summary>
    private const float WideAspect = 1.45f;

    /// <summary>World units beside the lanes that the singers need at least, and that they can fill.</summary>
    private const float LeastRoom = 5.8f;
    private const float FullRoom = 12;

    /// <summary>So much of it a scenery fills in a wide window, wherever the camera looks.</summary>
    private const float SceneryRoom = 24.6f;

    public static bool IsWide => Screen.Shared.Aspect >= WideAspect;

    /// <summary>Half the height of what the camera sees.</summary>
    public static float CameraSize => (HalfLanesWidth + (Strip / 2)) / Math.Min(Screen.Shared.Aspect, GameSettings.CAMERA_ASPECT_CAP);

    public static float CameraX => IsWide ? LanesEnd - HalfWidth : -Strip / 2;

    /// <summary>The middle of the room that the singers have, where the camera's looks are centred.</summary>
    public static float StageX => IsWide ? ((Margin - Beside) / 2) - HalfWidth : 0;

    /// <summary>How near a wide window comes to the singers: 0 as near as an upright one, 1 as near as possible.</summary>
    public static float Nearness =>
        IsWide ? Math.Clamp((RoomAtLeft - Beside - LeastRoom) / (FullRoom - LeastRoom), 0, 1) : 0;

    /// <summary>World units between the left edge of the picture and the lanes.</summary>
    public static float RoomAtLeft => HalfWidth - CameraX - HalfLanesWidth;

    /// <summary>So much larger than it was drawn a scenery has to be in a very wide window.</summary>
    public static float SceneryScale => IsWide ? Math.Max(1, RoomAtLeft / SceneryRoom) : 1;

    /// <summary>What keeps its place in the picture when the camera comes nearer: the lanes, or their left side where a mode shows something beside them.</summary>
    public static float ZoomX => GameController.THIS is { StripBesideLanes: > 0 } ? -HalfLanesWidth : IsWide ? LanesEnd : 0;

    /// <summary>The middle of the ground of the lanes, and half the width that it covers.</summary>
    public static float FloorX => IsWide ? 0 : CameraX;

    public static float HalfFloorWidth => IsWide ? LanesEnd : HalfWidth;

    // What a mode shows beside the lanes. An upright window makes room for it; in a wide one the singers do.
    private static float Beside => GameController.THIS?.StripBesideLanes ?? 0;

    private static float Strip => IsWide ? 0 : Beside;

    private static float LanesEnd => HalfLanesWidth + Margin;

    private static float HalfWidth => CameraSize * Screen.Shared.Aspect;
}
