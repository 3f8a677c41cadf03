using System.Numerics;
using Bopster;
using Engine;

namespace Playtest;

/// <summary>
/// Drags the sight of the slingshot with the mouse: to each note at its time, and in between to a lane in which none is near, or it
/// lets the button go.
/// </summary>
internal sealed class DragPlayer : IPlayer
{
    private const int Mouse = 0;

    /// <summary>World units before the line in which a waiting sight would shoot too early.</summary>
    private const float TooNear = 1;

    private float startX = float.NaN;
    private bool isDown;

    public void Play(GameController game, double songSeconds, Keyboard keys)
    {
        if (GunController.ins is not { } gun)
        {
            return;
        }

        var notes = NotePlayer.NotesOnTheWay(game).Where(static n => !n.isOpponent && n.IsMustTouch() && !n.isTriggerMissed).ToList();
        var due = notes.Where(n => !n.isTouched && NotePlayer.DueSeconds(n) <= songSeconds).MinBy(NotePlayer.DueSeconds);
        int? lane = due?.lane ?? notes.Find(static n => n.canTouchLong)?.lane ?? game.GetLanePress(gun.gunSightTrans.Position.X);
        if (due is null && !IsFree(lane.Value))
        {
            lane = Enumerable.Range(0, 4).Cast<int?>().FirstOrDefault(l => IsFree(l!.Value));
        }

        if (lane is null)
        {
            Lift(keys);
            return;
        }

        // The line is as long as half of an upright window.
        var screen = Screen.Shared;
        float width = Math.Min(screen.Width, GameSettings.CAMERA_ASPECT_CAP * screen.Height);
        float x = game.defaulBoxPos[lane.Value].Position.X;
        Vector2 place = new((screen.Width / 2f) + (x * width / (2 * game.baseCameraSize)), screen.Height / 4f);
        float late = due is null ? 0 : (float)(songSeconds - NotePlayer.DueSeconds(due));
        if (!isDown)
        {
            // The sight doesn't jump to a press, so this is where it was left.
            startX = float.IsNaN(startX) ? screen.Width / 2f : startX;
            keys.Mouse.Press(Mouse, place with { X = startX }, late);
            isDown = true;
        }

        keys.Mouse.Move(Mouse, place, late);
        startX = place.X;

        bool IsFree(int wanted) => notes.TrueForAll(n => n.lane != wanted || n.isTouched || game.PassedLine(n) < -TooNear);
    }

    private void Lift(Keyboard keys)
    {
        if (isDown)
        {
            keys.Mouse.Release(Mouse, new(startX, Screen.Shared.Height / 4f));
            isDown = false;
        }
    }
}
