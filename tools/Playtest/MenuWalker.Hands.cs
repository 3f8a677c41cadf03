using Bopster;
using Engine;

namespace Playtest;

/// <content>What leads to the modes that are played with other hands.</content>
internal sealed partial class MenuWalker
{
    private bool TurnNotesUp()
    {
        var row = World.Current.Scenes.FindAll<SongUI>().Find(c => c.songID == options.Song);

        // A card would have to be seen first.
        row?.song?.UnlockNoteUp();
        return Press("Turn", row?.Object);
    }
}
