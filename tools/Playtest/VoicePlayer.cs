using Bopster;
using Engine;

namespace Playtest;

/// <summary>Sings a tune whose song waits for the player: each note as soon as the song has stopped for it, or so much later or sooner.</summary>
internal sealed class VoicePlayer(double offsetSeconds) : IPlayer
{
    private readonly List<(Key Key, BoxBase Note, float Start)> held = [];
    private double waitingSince = double.NaN;

    public void Play(GameController game, double songSeconds, Keyboard keys)
    {
        for (int i = held.Count - 1; i >= 0; i--)
        {
            var (key, note, start) = held[i];
            if (note.isTouchEnded || note.noteStartTime != start || !note.Object.IsActive)
            {
                keys.Release(key);
                held.RemoveAt(i);
            }
        }

        waitingSince = game.gameState != GameState.PAUSE_TUTORIAL ? double.NaN : double.IsNaN(waitingSince) ? Time.RealNow : waitingSince;
        if (NotePlayer.NotesOnTheWay(game).Where(static n => !n.isTouched).MinBy(static n => n.noteStartTime) is { } next
            && (offsetSeconds < 0 ? NotePlayer.DueSeconds(next) + offsetSeconds <= songSeconds : Time.RealNow - waitingSince >= offsetSeconds))
        {
            held.Add((keys.Press(next.lane, 0), next, next.noteStartTime));
        }
    }
}
