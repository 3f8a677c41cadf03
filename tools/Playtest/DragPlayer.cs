using Bopster;
using Engine;

namespace Playtest;

/// <summary>
/// Leads the sight of the slingshot with the mouse, its button down: always to the next note as soon as the last one is sung, and waits there.
/// </summary>
internal sealed class DragPlayer : IPlayer
{
    private const int Mouse = 0;

    private bool isDown;

    public void Play(GameController game, double songSeconds, Keyboard keys)
    {
        if (GunController.ins is not { } gun)
        {
            return;
        }

        var notes = NotePlayer.NotesOnTheWay(game).Where(static n => !n.isOpponent && n.IsMustTouch() && !n.isTriggerMissed).ToList();
        var next = notes.Where(static n => !n.isTouched).MinBy(NotePlayer.DueSeconds);
        bool isDue = next is not null && NotePlayer.DueSeconds(next) <= songSeconds;
        int lane = (isDue ? next : notes.Find(static n => n.canTouchLong) ?? next)?.lane ?? game.GetLanePress(gun.gunSightTrans.Position.X);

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
}
