namespace Bopster.Skyrail;

/// <content>What the game's design names and nothing needs.</content>
public sealed partial class Platform
{
    public void SetSprite(int noteId) => SetSprite(noteId % Signs, noteSprites[noteId % Signs]);
}
