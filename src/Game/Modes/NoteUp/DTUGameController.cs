using System.Collections;

namespace Bopster;

/// <summary>
/// The same songs with notes that rise, to a line at the top of the picture. The lanes are pressed where they always are, or up there.
/// In a tall window the stage stands lower, so that the notes have the sky behind them where they count.
/// </summary>
public class DTUGameController : GameController
{
    /// <summary>The lower buttons lie above the notes, which come out from behind them.</summary>
    private const int ButtonOrder = 106;
    private const int ButtonBackOrder = 105;

    /// <summary>They are quieter than the places at the top, where the notes count.</summary>
    private static readonly Color ButtonColor = Color.Hex("#8078A8");

    /// <summary>So far above a button's middle a note has come out.</summary>
    private const float ComeOutWay = 0.8f;

    /// <summary>A press so far below the line, or anywhere above it, is meant for the places at the top.</summary>
    private const float BelowPlaces = 1.6f;

    /// <summary>How much lower the stage stands, and where the singers end below the sky, in shares of half the picture's height.</summary>
    private const float StageDrop = 0.49f;
    private const float SkyHeight = 0.17f;

    public DTUGameController() => isNoteDownToUp = true;

    public override bool IsLineCovered => false;

    public override float LightY => SkyHeight * baseCameraSize;

    protected override int WordsOrder => OrderBehindNotes;

    protected override float StageY => PlayLayout.IsWide || AreLanesCovered ? 0 : -StageDrop * baseCameraSize;

    public override bool IsPressLine(float y) => base.IsPressLine(y) || y >= LineY - BelowPlaces;

    public override IEnumerator LoadTapArea()
    {
        yield return base.LoadTapArea();
        boxSquareTemplate = Wake.Under(boxSquareTemplate!);
    }

    /// <summary>What covers the buttons would hide the singers too, so the stage comes up meanwhile.</summary>
    public override void CoverLanes(bool isCovered)
    {
        base.CoverLanes(isCovered);
        FocusCharacter(focusedCharacter);
    }

    public override void OnTapAreaChanged()
    {
        if (tTapArea!.Object.Get<TapAreaController>() is { } buttons)
        {
            buttons.ChangeLayer1(ButtonOrder);
            buttons.ChangeLayer2(ButtonBackOrder);
            foreach (var button in buttons.Object.GetAllInChildren<LaneButton>(hidden: true))
            {
                button.resting = ButtonColor;
            }
        }
    }

    public override float LightAt(float y)
    {
        float seen = IsCoveredAt(y) ? 0 : Math.Clamp((y - ButtonsY) / ComeOutWay, 0, 1);
        return PlayLayout.IsWide ? seen : seen * LightBefore(LightY - y);
    }

    /// <summary>Once a note has passed the line, only a press that still meets it counts: here nobody is forgiven for being late.</summary>
    public override bool IsTouchNearBox(Vector3 point, BoxBase box, bool isLong, bool includeTouched) =>
        base.IsTouchNearBox(point, box, isLong, includeTouched)
        && PassedLine(box) <= (box.IsLongNote() ? 0 : GameSettings.HIT_LINE_TOLERANCE * GetJudgeWindow()) - ReachBehind(box);
}
