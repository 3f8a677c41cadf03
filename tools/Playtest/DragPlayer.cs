using Bopster;
using Engine;

namespace Playtest;

/// <summary>
/// Leads the sight of the slingshot with the mouse, its button down: to each note as it reaches the line, and until then to the lane that
/// stays empty the longest.
/// </summary>
internal sealed class DragPlayer : IPlayer
{
    private const int Mouse = 0;

    private bool isDown;

    public void Play(GameController game, double songSeconds, Keyboard keys)
    {
        if (GunController.ins is null)
        {
            return;
        }

        var notes = NotePlayer.NotesOnTheWay(game).Where(static n => !n.isOpponent && n.IsMustTouch() && !n.isTriggerMissed).ToList();
        var next = notes.Where(static n => !n.isTouched).MinBy(NotePlayer.DueSeconds);
        bool isDue = next is not null && NotePlayer.DueSeconds(next) <= songSeconds;
        int lane = (isDue ? next : notes.Find(static n => n.canTouchLong))?.lane ?? EmptyLane(notes);

        var place = game.mainCamera.ToScreen(game.defaulBoxPos[lane].Position);
        float late = isDue ? (float)(songSeconds - NotePlayer.DueSeconds(next!)) : 0;
        keys.MoveMouse(place);
        if (!isDown)
        {
            keys.Mouse.Press(Mouse, place, late);
            isDown = true;
        }

        keys.Mouse.Move(Mouse, place, late);
    }

    private static int EmptyLane(List<BoxBase> notes) => Enumerable.Range(0, NoteSkin.Lanes).MaxBy(lane =>
        notes.Where(n => n.lane == lane && !n.isTouched).Select(NotePlayer.DueSeconds).DefaultIfEmpty(double.PositiveInfinity).Min());
}
