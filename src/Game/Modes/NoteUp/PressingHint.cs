namespace Bopster;

/// <summary>
/// The hand comes to the button of the next note just before the note is in its place at the other end of the lane, and presses then.
/// If it waited at the button, players would copy that and press too early.
/// </summary>
public sealed class PressingHint : FirstNoteHint
{
    /// <summary>From the button's middle, in world units.</summary>
    private const float PressesBelow = 0.5f;
    private const float ComesFrom = 0.64f;

    /// <summary>The hand comes when the note is so near its place.</summary>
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
