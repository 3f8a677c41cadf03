using System.Collections;

namespace Bopster;

/// <content>The lines and lanes: tap areas, their fit to the window, and which lane a press is for.</content>
public partial class GameController
{
    /// <summary>So far before its line and behind it a chord is about to be pressed, in the picture that the lines were drawn for.</summary>
    private const float ChordAhead = 3.9f;
    private const float ChordBehind = 0.1f;

    /// <summary>Where the stage floor begins and notes light up, as a share of half the picture's height; and how soon they are bright.</summary>
    public const float FloorHeight = 0.07f;
    private const float LightUpHeight = 0.1f;

    /// <summary>As high what covers the lanes of a wide window stands.</summary>
    private const float WideCoverHeight = 0.45f;
    private const float DimLight = 0.3f;

    /// <summary>All lanes, or of two sets the one whose notes fall.</summary>
    public readonly LaneSide lanes = new();

    /// <summary>A second set, whose notes rise in the upper half of the picture. A press means the one in whose half it is.</summary>
    public LaneSide? upperLanes;
    public Transform topTransform = null!;
    public Template? gDefaultTapArea;

    /// <summary>The upper line of a mode that doesn't take the lanes' buttons for it.</summary>
    public Template? gDefaultPerfectArea;
    public Transform? tTapArea;
    public Transform? tTapArea2;
    public float tapLineY;
    public float tapLine2Y;

    /// <summary>The lanes' pictures in the tap area, and in the second one.</summary>
    public ImageAnimate[] listTouchEffect = [];
    public ImageAnimate[] listNoteTargetEffect = [];

    // What belongs to the lanes, under the names that everybody asks the play for.
    public bool isNoteDownToUp { get => lanes.isUpward; set => lanes.isUpward = value; }

    public SceneObject boxsContainer { get => lanes.container; set => lanes.container = value; }

    public Transform[] defaulBoxPos { get => lanes.spawns; set => lanes.spawns = value; }

    public Transform bottom1Transform { get => lanes.exit; set => lanes.exit = value; }

    public Transform perfectArea { get => lanes.line; set => lanes.line = value; }

    /// <summary>Where the stage floor begins in a tall window.</summary>
    public float FloorY => (FloorHeight * baseCameraSize) + StageY;

    /// <summary>Where notes have the singers behind them and light up, in a tall window.</summary>
    public virtual float LightY => FloorY;

    /// <summary>The heights of the lanes' buttons and of the line that counts; the tap areas may still be on their way there.</summary>
    public float ButtonsY => tapLineY * baseCameraSize / DesignCameraSize;
    public float LineY => isNoteDownToUp ? UpperLineY : ButtonsY;

    /// <summary>The same for the line of the notes that rise, where there is one.</summary>
    public float UpperLineY => tapLine2Y * baseCameraSize / DesignCameraSize;

    /// <summary>Half the height of the picture that the lines were drawn for.</summary>
    protected virtual float DesignCameraSize => PlayLayout.DesignCameraSize;

    /// <summary>World units left of the lanes for what a mode shows there.</summary>
    public virtual float StripBesideLanes => 0;

    /// <summary>Something else stands where the lanes are, and what is pressed there is not for them.</summary>
    public bool AreLanesCovered { get; private set; }

    /// <summary>The line that counts lies below that as well.</summary>
    public virtual bool IsLineCovered => AreLanesCovered;

    /// <summary>Notes rise to a line of their own.</summary>
    private bool HasUpperLine => isNoteDownToUp || upperLanes is not null;

    public virtual void InitLayoutConstants()
    {
        tapLineY = GameSettings.TAP_LINE_Y;
        tapLine2Y = GameSettings.SECOND_TAP_LINE_Y;
        baseBoxSpeed = GameSettings.NOTE_SPEED;
    }

    /// <summary>Makes the tap area, from the player's note skin if one was chosen, else from the stage. Without lanes there is none.</summary>
    public virtual IEnumerator LoadTapArea()
    {
        if (defaulBoxPos.Length == 0)
        {
            yield break;
        }

        string skinId = StorageRegistry.Instance.GetLoadoutStore().GetInUseNote();
        if (IsChoice(skinId, LoadoutStore.DEFAULT_NOTE))
        {
            var load = Resources.LoadAside<Template>("notes/" + skinId);
            yield return load;
            if (load.Result is not null)
            {
                UseSkin(load.Result);
            }
            else
            {
                Log.Error("Character selection khong ton tai trong Resources/notes. Kiem tra lai id cua nhan vat trong CharacterSelectCell->characterModel: " + skinId);
            }
        }

        mapData.tapArea ??= gDefaultTapArea;
        mapData.perfectArea ??= mapData.tapArea;
        boxSquareTemplate = mapData.shortNote ?? boxSquareTemplate;
        boxSquareLongTemplate = mapData.longNote ?? boxSquareLongTemplate;
        tTapArea = MakeTapArea(mapData.tapArea!, new(0, tapLineY, 0));
        if (HasUpperLine)
        {
            tTapArea2 = MakeTapArea(gDefaultPerfectArea ?? mapData.perfectArea!, new(0, tapLine2Y, 0));
        }

        OnTapAreaChanged();
    }

    public virtual void CoverLanes(bool isCovered)
    {
        AreLanesCovered = isCovered;
        gameUI.ClearBottom(isCovered && !PlayLayout.IsWide);
        canTouchedNote = !isCovered;
        tTapArea?.Object.SetActive(!isCovered);
    }

    /// <summary>Fits lines and stage to a camera of another size.</summary>
    public virtual void ScaleLayout(float oldSize, float newSize)
    {
        float ratio = newSize / oldSize;
        lanes.exit.LocalPosition *= ratio;
        upperLanes?.exit.LocalPosition *= ratio;
        topTransform.LocalPosition *= ratio;
        tTapArea?.LocalPosition = new Vector3(0, tapLineY, 0) * ratio;
        tTapArea2?.LocalPosition = new Vector3(0, tapLine2Y, 0) * ratio;

        if (background.IsAlive())
        {
            background.Transform.LocalScale *= ratio;
        }
    }

    /// <summary>How far the notes travel to their line; without lanes they don't.</summary>
    public void CalculateDistanceMoving()
    {
        distanceMoving = lanes.spawns is [var lane, ..] ? MathF.Abs(lane.Position.Y - lanes.line.Position.Y) : 0;
        Log.Info("distanceMoving :: " + distanceMoving);
    }

    /// <summary>Gives the lanes their line and their buttons. Where all notes rise, those at the bottom are pressed as well.</summary>
    public virtual void InitPerfectArea()
    {
        listTouchEffect = ButtonsOf(tTapArea);
        listNoteTargetEffect = ButtonsOf(tTapArea2);
        lanes.line = (isNoteDownToUp ? tTapArea2 : tTapArea)!;
        lanes.buttons = isNoteDownToUp ? [listTouchEffect, listNoteTargetEffect] : [listTouchEffect];
        upperLanes?.line = tTapArea2!;
        upperLanes?.buttons = [listNoteTargetEffect];
    }

    public virtual void OnTapAreaChanged()
    {
    }

    /// <summary>The lane nearest to a place; the lower one when two are as near, -1 without lanes.</summary>
    public int GetLanePress(float x)
    {
        int nearest = -1;
        float least = float.MaxValue;
        for (int lane = 0; lane < defaulBoxPos.Length; lane++)
        {
            float distance = MathF.Abs(defaulBoxPos[lane].Position.X - x);
            if (distance < least)
            {
                (nearest, least) = (lane, distance);
            }
        }

        return nearest;
    }

    /// <summary>How bright a note is at a height, from 0 to 1: dim in front of the singers, bright below them.</summary>
    public virtual float LightAt(float y) => IsCoveredAt(y) ? 0 : PlayLayout.IsWide || upperLanes is not null ? 1 : LightBefore(y - LightY);

    /// <summary>Shows the marks of the lane pairs in which a chord is about to arrive.</summary>
    public void CheckAndUpdateTapAreaButtonGroup()
    {
        ShowChords(TapAreaGroupButton.ins);
        ShowChords(TapAreaGroupButton.upper);
    }

    /// <summary>A note can't be seen behind what stands where the lanes are.</summary>
    protected bool IsCoveredAt(float y) => AreLanesCovered && y < (PlayLayout.IsWide ? WideCoverHeight : FloorHeight) * baseCameraSize;

    /// <summary>How bright a note is that still has so far to go until it has the singers behind it.</summary>
    protected float LightBefore(float distance) =>
        Math.Clamp(1 - (distance / baseCameraSize / LightUpHeight * (1 - DimLight)), DimLight, 1);

    private static bool IsChoice(string? id, string defaultId) => !string.IsNullOrEmpty(id) && id != defaultId;

    private static ImageAnimate[] ButtonsOf(Transform? area) => area is null ? [] : [.. area.Object.GetAllInChildren<ImageAnimate>(hidden: true)];

    private LaneSide SideOf(bool isUpward) => isUpward ? upperLanes ?? lanes : lanes;

    private LaneSide SideAt(float y) => SideOf(y >= 0);

    private void ShowChords(TapAreaGroupButton? groups)
    {
        if (groups is null)
        {
            return;
        }

        bool left = false, right = false;
        float scale = baseCameraSize / DesignCameraSize;
        MarkChords(boxSquarePool, groups.isUpper, scale, ref left, ref right);
        MarkChords(boxSquareLongPool, groups.isUpper, scale, ref left, ref right);
        groups.SetGroupLeftActive(left);
        groups.SetGroupRightActive(right);
    }

    // Only neighbours are pressed as one and marked so; a mouse also takes notes that lie apart.
    private void MarkChords(SpawnPool pool, bool isUpper, float scale, ref bool left, ref bool right)
    {
        foreach (var used in pool.usedObjects)
        {
            if (used.Get<BoxBase>() is { relationshipBox: { } other } box && (other.lane ^ box.lane) == 1 && IsOnSide(box, isUpper)
                && PassedLine(box) / scale is > -ChordAhead and < ChordBehind)
            {
                left |= box.lane < 2;
                right |= box.lane >= 2;
            }
        }
    }

    private void UseSkin(Template template)
    {
        if (template.Build().Get<NoteThemeData>() is { } skin)
        {
            mapData.tapArea = mapData.perfectArea = skin.tapArea;
            mapData.shortNote = skin.shortNote;
            mapData.longNote = skin.longNote;
        }
    }

    // It stays hidden until the countdown ends.
    protected Transform MakeTapArea(Template template, Vector3 position)
    {
        var area = template.Build();
        area.SetActive(false);
        area.SetParent(Object, keepWorld: false);
        area.Transform.Position = position;
        musicController.AddToList(area);
        return area.Transform;
    }

    /// <summary>Fits the camera to the window, then everything that stands in the picture to the camera.</summary>
    private void FitToWindow(float oldSize)
    {
        float newSize = PlayLayout.CameraSize;
        mainCamera.Size = newSize;
        baseCameraSize = newSize;
        PlaceCamera(PlayLayout.CameraX);
        lanes.PlaceSpawns(newSize);
        upperLanes?.PlaceSpawns(newSize);
        ScaleLayout(oldSize, newSize);
        CalculateDistanceMoving();
    }

    private void OnWindowResized()
    {
        if (baseCameraSize == 0)
        {
            return;
        }

        // The lines know their place only in the picture that they were drawn for, so back to that first.
        Tween.Stop(mainCamera);
        Tween.Stop(background);
        if (tTapArea is not null)
        {
            Tween.Stop(tTapArea.Object);
        }

        ScaleLayout(baseCameraSize, DesignCameraSize);
        FitToWindow(DesignCameraSize);
        ChangeSpeed(boxSpeed);
        CentreStage();
        SetCameraZoom(cameraZoom, 0);

        // Judgement texts find their place when they are made.
        textTouchEffPool.DestroyAll();
    }
}
