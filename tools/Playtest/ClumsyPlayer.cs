using Bopster;
using Engine;

namespace Playtest;

/// <summary>
/// Leaves out every sixth note, so that stars fall, and catches them. One more star is packed for the song; it is woken a moment after
/// the first catch, so that both are seen.
/// </summary>
internal sealed class ClumsyPlayer : IPlayer
{
    private const double TapSeconds = 0.05;
    private const double WaitBeforeWaking = 2;

    private readonly NotePlayer notes = new(0, leavesOut: 6);
    private readonly HashSet<LuckyItem> falling = [];
    private (Key Key, double Until)? press;
    private double wakeAt = double.PositiveInfinity;
    private bool hasPacked;
    private int fallen;
    private int caught;

    public void Play(GameController game, double songSeconds, Keyboard keys)
    {
        if (!hasPacked)
        {
            hasPacked = ActiveBoostFlags.luckyStarActive = true;
        }

        notes.Play(game, songSeconds, keys);
        if (press is { } last && songSeconds >= last.Until)
        {
            keys.Release(last.Key);
            press = null;
        }

        if (songSeconds >= wakeAt && wakeAt > 0)
        {
            keys.Press(Key.Enter, 0);
            keys.Release(Key.Enter);
            wakeAt = 0;
        }

        float line = game.perfectArea.Position.Y;
        foreach (var star in World.Current.Scenes.FindAll<LuckyStarItem>())
        {
            if (star.IsStarted && falling.Add(star))
            {
                fallen++;
            }
            else if (!star.IsStarted && falling.Remove(star))
            {
                caught += star.IsActivating ? 1 : 0;
                wakeAt = Math.Min(wakeAt, songSeconds + WaitBeforeWaking);
            }

            if (star.IsStarted && press is null && MathF.Abs(star.Transform.Position.Y - line) < star.offsetTouchY / 2)
            {
                press = (keys.Press(game.GetLanePress(star.Transform.Position.X), 0), songSeconds + TapSeconds);
            }
        }
    }

    public Report Tell(Report report) => report with { StarsFallen = fallen, StarsCaught = caught };
}
