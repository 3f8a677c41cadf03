namespace Bopster;

/// <summary>The hand waits below the button of the next note, and presses it when the note is in its place at the other end of the lane.</summary>
public sealed class PressingHint : FirstNoteHint
{
    private const float WaitsBelow = 0.76f;
    private const float PressWay = 0.14f;

    /// <summary>The share of the way to its next place that it makes in a second, at its beginning.</summary>
    private const float Haste = 18;

    protected override void Show(BoxBase note)
    {
        bool isThere = Play.PassedLine(note) >= 0;
        Hand.Move = isThere ? HandMove.Press : HandMove.Rest;
        Vector3 goal = new(NoteSkin.LaneX(note.lane), Play.tTapArea!.Position.Y - WaitsBelow + (isThere ? PressWay : 0), 0);
        float way = Hand.Light > 0 ? Math.Min(1, Haste * Time.FrameSeconds) : 1;
        Hand.PointAt(Vector3.Lerp(Hand.Transform.Position, goal, way), note.lane);
    }
}
