using Bopster;
using Engine;

namespace Playtest;

/// <summary>Two people at one keyboard: the letters sing the notes that fall, the arrows those that rise.</summary>
/// <param name="isOnlyUpper">Who sings when the other one sleeps; null for both.</param>
internal sealed class BattlePlayers(double offsetSeconds, bool? isOnlyUpper = null) : NotePlayer(offsetSeconds)
{
    protected override bool IsMine(GameController game, BoxBase note) =>
        base.IsMine(game, note) && note.isNoteDownToUp == (isOnlyUpper ?? note.isNoteDownToUp);

    protected override Key Press(Keyboard keys, BoxBase note, double secondsAgo) =>
        keys.Press(LaneKeys.Of(note.isNoteDownToUp)[note.lane], secondsAgo);
}

/// <summary>Two who play at the same time.</summary>
internal sealed class Duo(IPlayer first, IPlayer second) : IPlayer
{
    public void Play(GameController game, double songSeconds, Keyboard keys)
    {
        first.Play(game, songSeconds, keys);
        second.Play(game, songSeconds, keys);
    }
}
