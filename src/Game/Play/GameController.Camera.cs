using System.Collections;
using System.Globalization;

namespace Bopster;

/// <content>
/// Whom the camera looks at. It stands still: the stage is moved, so that the lanes keep their place in the picture. Zooms
/// change the stage's scale and the camera's size; shakes move, turn or scale both for a moment.
/// </content>
public partial class GameController
{
    private const float FocusSeconds = 0.5f;
    private const float Endless = -1;

    /// <summary>How close the camera is when the first countdown starts, and in how many beats it draws back.</summary>
    private const float IntroZoom = 0.4f;
    private const float IntroBeats = 2.5f;

    public Camera mainCamera = null!;

    /// <summary>Parent of the stage; moving it is how the camera looks at somebody.</summary>
    public SceneObject background = null!;

    /// <summary>Seconds since the camera last changed its singer or a note was hit.</summary>
    public float focusTimer;
    public float focusPeriod;

    /// <summary>The camera's size and the stage's scale without zoom.</summary>
    public float baseCameraSize;
    public float baseMapScale;
    public float currentMapZoom;

    /// <summary>The singer that the camera looks at.</summary>
    public Character? focusedCharacter;

    /// <summary>While set, every wish to look at somebody centres the stage.</summary>
    public bool isFocusLocked;
    public float lastFocusChangeTime;
    public bool isFocusOpponent = true;

    /// <summary>The camera looks at an object, and at no singer until that is over.</summary>
    public bool isFocusingObject;
    public bool isBackgroundFollowing;
    public SceneObject? focusObject;

    /// <summary>Seconds; -1 for as long as the scene lasts.</summary>
    public float focusObjectDuration = Endless;
    public float focusObjectTimer;
    public Vector3 backgroundFollowOffset;
    public bool isIntroZoomDone;

    private float cameraZoom;
    private float zoomX;

    /// <summary>The camera turns to another singer at most once in so many seconds, and ahead of a note only when that is so far away.</summary>
    protected virtual float FocusInterval => GameSettings.FOCUS_MIN_INTERVAL;

    protected virtual float FocusDistance => GameSettings.FOCUS_MIN_DISTANCE;

    /// <summary>How high the middle of the stage stands in the picture.</summary>
    protected virtual float StageY => 0;

    /// <summary>How far the stage has moved so that the camera looks at somebody.</summary>
    public Vector3 StageTurn => (Stage.Position - StagePlace) with { Z = 0 };

    private Transform Stage => background.Transform;

    private Vector3 StagePlace => new(PlayLayout.StageX, StageY, 0);

    /// <summary>Looks at a singer, or at the middle of the stage.</summary>
    public virtual void FocusCharacter(Character? character)
    {
        if (isFocusingObject)
        {
            return;
        }

        focusTimer = 0;
        Tween.Stop(background);
        if (!character.IsAlive() || isFocusLocked)
        {
            Stage.MoveTo(StagePlace, FocusSeconds);
            return;
        }

        focusedCharacter = character;
        var focus = character.focusCameraTranform is { } point
            ? point.Position
            : new Vector3((StandsRight(character) ? character.GetLeftPosition() : character.GetRightPosition()).X, 0, 0);
        Stage.MoveTo(new(Stage.Position.X - focus.X + PlayLayout.StageX, focus.Y == 0 ? StageY : Stage.Position.Y - focus.Y + StageY, 0), FocusSeconds);
    }

    /// <summary>A note has reached the line: the camera turns to the side that sings now, a little ahead at the end of a section.</summary>
    public virtual void CheckFocusCharacterChange(BoxBase box)
    {
        isFocusOpponent = focusedCharacter.IsAlive() && (focusedCharacter == mapData.opPlayer || mapData.opPlayers.Contains(focusedCharacter));
        float now = (float)Time.SceneNow;
        bool mayTurn = now - lastFocusChangeTime > FocusInterval;
        if (box.previousBox is null || (mayTurn && IsSectionEnd(box)))
        {
            TurnTo(box.nextBox ?? box, now);
        }
        else if (mayTurn && !IsInFocus(box))
        {
            TurnTo(box, now);
        }
    }

    public void LockFocusCharacter()
    {
        isFocusLocked = true;
        FocusCharacter(null);
    }

    public void UnlockFocusCharacter() => isFocusLocked = false;

    /// <summary>Looks at an object of the stage, then follows the focused singer's steps until the time is over.</summary>
    public void FocusObject(SceneObject sceneObject)
    {
        focusObject = sceneObject;
        isFocusingObject = true;
        focusObjectTimer = 0;
        Tween.Stop(background);
        var at = sceneObject.Transform.Position;
        Stage.MoveTo((Stage.Position - at + StagePlace) with { Z = 0 }, FocusSeconds).Then(OnFocusObjectReached);
    }

    public void SetTimeCameraFocusObject(float seconds) => focusObjectDuration = seconds;

    /// <summary>Keeps the stage moving with the focused singer's steps on it.</summary>
    public void UpdateBackgroundFollow()
    {
        if (!isFocusingObject || !isBackgroundFollowing)
        {
            return;
        }

        if (focusObjectDuration == Endless || focusObjectTimer < focusObjectDuration)
        {
            focusObjectTimer += Time.FrameSeconds;
            if (focusedCharacter.IsAlive())
            {
                Stage.Position = backgroundFollowOffset + StepOnStage(focusedCharacter);
            }

            return;
        }

        isFocusingObject = isBackgroundFollowing = false;
        backgroundFollowOffset = Vector3.Zero;
        focusObjectDuration = Endless;
        focusObject = null;
        Stage.MoveTo(StagePlace, FocusSeconds);
    }

    /// <summary>Scales the stage; 0 is its own size, a positive zoom shows it larger.</summary>
    public void SetMapZoom(float zoom, float duration)
    {
        var root = mapData.Transform;
        float factor = zoom + 1;
        currentMapZoom = factor >= 0 ? factor * baseMapScale : -baseMapScale / factor;
        Tween.Stop(root);
        root.ScaleTo(currentMapZoom, duration).Named(root);
    }

    /// <summary>Brings the camera closer; 0 is the common distance.</summary>
    public void SetCameraZoom(float zoom, float duration)
    {
        cameraZoom = zoom;
        Zoom(zoom, duration, PlayLayout.ZoomX);
    }

    /// <summary>Draws back from the stage at the very first countdown.</summary>
    public IEnumerator IntroCameraZoom()
    {
        if (isIntroZoomDone)
        {
            yield break;
        }

        isIntroZoomDone = isFocusLocked = true;
        Zoom(IntroZoom, 0, PlayLayout.StageX);
        yield return Wait.EndOfFrame;
        float seconds = IntroBeats * 60 / Math.Max(1, musicController.bpm);
        Zoom(0, seconds, PlayLayout.StageX);
        yield return Wait.Seconds(seconds);
        isFocusLocked = false;
    }

    /// <summary>Shakes stage and camera. Each text holds seconds and strength with a comma between them.</summary>
    public void ScreenShake(string? stageText, string? cameraText, bool position, bool rotation, bool scale)
    {
        Shake(mapData.Transform, stageText, "ScreenShake0", position, rotation, scale);
        Shake(mainCamera.Transform, cameraText, "ScreenShake1", position, rotation, scale);
    }

    public void ScreenShakePosition(string? stageText, string? cameraText) => ScreenShake(stageText, cameraText, true, false, false);

    public void ScreenShakeRotation(string? stageText, string? cameraText) => ScreenShake(stageText, cameraText, false, true, false);

    public void ScreenShakeScale(string? stageText, string? cameraText) => ScreenShake(stageText, cameraText, false, false, true);

    /// <summary>A number in any common form; the given value when there is none.</summary>
    private static float ReadNumber(ReadOnlySpan<char> text, float otherwise) =>
        float.TryParse(text.Trim(), NumberStyles.Any, CultureInfo.InvariantCulture, out float number) ? number : otherwise;

    private static void Shake(Transform target, string? text, string id, bool position, bool rotation, bool scale)
    {
        var rest = text.AsSpan();
        float seconds = ReadNumber(NextPart(ref rest), 0);
        float strength = ReadNumber(NextPart(ref rest), 0);
        if (!(seconds > 0) || strength == 0)
        {
            return;
        }

        // A shake under way ends first and puts its target back, or the next one would start from a crooked place.
        if (position)
        {
            string name = id + "position";
            Tween.Complete(name);
            target.ShakePosition(seconds, new(strength, strength, 0)).Named(name);
        }

        if (rotation)
        {
            string name = id + "rotation";
            Tween.Complete(name);
            target.ShakeAngles(seconds, new(0, 0, strength * 90)).Named(name);
        }

        if (scale)
        {
            string name = id + "scale";
            Tween.Complete(name);
            target.ShakeScale(seconds, strength).Named(name);
        }
    }

    // Up to the next comma, behind which the rest begins.
    private static ReadOnlySpan<char> NextPart(ref ReadOnlySpan<char> rest)
    {
        int comma = rest.IndexOf(',');
        var part = comma < 0 ? rest : rest[..comma];
        rest = comma < 0 ? [] : rest[(comma + 1)..];
        return part;
    }

    private static Vector3 CentreOf(Character? character) => character.IsAlive() ? character.GetCenterPosition() : Vector3.Zero;

    // What stands at the given x keeps its place in the picture.
    private void Zoom(float zoom, float duration, float x)
    {
        zoomX = x;
        Tween.Stop(mainCamera);
        Tween.To(this, static g => g.mainCamera.Size, static (g, v) => g.ShowZoom(v), baseCameraSize / (zoom + 1), duration).On(mainCamera);
    }

    private void ShowZoom(float size)
    {
        mainCamera.Size = size;
        PlaceCamera(zoomX + ((PlayLayout.CameraX - zoomX) * size / baseCameraSize));
    }

    // Shakes move the camera itself, so its place is that of its parent.
    private void PlaceCamera(float x) => mainCamera.Object.Parent!.Transform.LocalX = x;

    private bool StandsRight(Character character) =>
        (character == mapData.myPlayer && CentreOf(character).X > CentreOf(mapData.opPlayer).X)
        || (character == mapData.opPlayer && CentreOf(character).X > CentreOf(mapData.myPlayer).X);

    private bool IsSectionEnd(BoxBase box) =>
        box.nextBox is { } next && (next.isOpponent != box.isOpponent || next.noteTag != box.noteTag)
        && (next.noteStartTime - box.noteStartTime) * boxSpeed > FocusDistance;

    private bool IsInFocus(BoxBase box) =>
        isFocusOpponent == box.isOpponent
        && (!focusedCharacter.IsAlive() || focusedCharacter.tag == SingerOf(isOpponent: false, box.Object.Tag)?.tag);

    private void TurnTo(BoxBase box, float now)
    {
        isFocusOpponent = box.isOpponent;
        lastFocusChangeTime = now;
        FocusCharacter(SingerOf(box.isOpponent, box.noteTag));
    }

    // Without a tag it is always the side's main singer; no list has to be made for that.
    private Character? SingerOf(bool isOpponent, string tag) =>
        tag.Length == 0 ? (isOpponent ? mapData.opPlayer : mapData.myPlayer)
        : (isOpponent ? mapData.GetOpPlayer(tag) : mapData.GetMyPlayer(tag))[0];

    private void OnFocusObjectReached()
    {
        isBackgroundFollowing = true;
        backgroundFollowOffset = focusedCharacter.IsAlive() ? Stage.Position - StepOnStage(focusedCharacter) : Stage.Position;
    }

    // Where the singer stands on the stage: its place in the world moves with the stage, and would carry it away.
    private Vector3 StepOnStage(Character character) => character.Transform.Position - Stage.Position;

    private void CentreStage() => Stage.Position = StagePlace;
}
