using System.Numerics;
using Bopster;
using Engine;

namespace Playtest;

/// <summary>
/// Drags the sight of the slingshot with the mouse, always to the next note as soon as the last one is sung, and waits there.
/// </summary>
internal sealed class DragPlayer : IPlayer
{
    private const int Mouse = 0;

    private float startX = float.NaN;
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

        // The line is as long as half of an upright window.
        var screen = Screen.Shared;
        float width = Math.Min(screen.Width, GameSettings.CAMERA_ASPECT_CAP * screen.Height);
        float x = game.defaulBoxPos[lane].Position.X;
        Vector2 place = new((screen.Width / 2f) + (x * width / (2 * game.baseCameraSize)), screen.Height / 4f);
        float late = isDue ? (float)(songSeconds - NotePlayer.DueSeconds(next!)) : 0;
        if (!isDown)
        {
            // The sight doesn't jump to a press, so this is where it was left.
            startX = float.IsNaN(startX) ? screen.Width / 2f : startX;
            keys.Mouse.Press(Mouse, place with { X = startX }, late);
            isDown = true;
        }

        keys.Mouse.Move(Mouse, place, late);
        startX = place.X;
    }
}
