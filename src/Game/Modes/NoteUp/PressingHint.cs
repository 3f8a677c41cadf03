namespace Bopster;

/// <summary>
/// The hand comes up to the button of the next note while the note comes to its place at the other end of the lane, and presses when
/// it is there. Who sees it wait at the button presses too early.
/// </summary>
public sealed class PressingHint : FirstNoteHint
{
    /// <summary>From the button's middle, in world units.</summary>
    private const float PressesBelow = 0.68f;
    private const float ComesFrom = 0.82f;

    /// <summary>On so much of the note's way the hand comes up. Before, it would point at what stands below the buttons.</summary>
    private const float NoteWay = 2.5f;

    /// <summary>The share of the way to its next place that it makes in a second, at its beginning.</summary>
    private const float Haste = 18;

    protected override void Show(BoxBase note)
    {
        float missing = Math.Clamp(-Play.PassedLine(note) / NoteWay, 0, 1);
        Hand.IsShown = missing < 1;
        Hand.Move = missing == 0 ? HandMove.Press : HandMove.Rest;
        Vector3 goal = new(NoteSkin.LaneX(note.lane), Play.tTapArea!.Position.Y - float.Lerp(PressesBelow, ComesFrom, missing), 0);
        float way = Hand.Light > 0 ? Math.Min(1, Haste * Time.FrameSeconds) : 1;
        Hand.PointAt(Vector3.Lerp(Hand.Transform.Position, goal, way), note.lane);
    }
}
