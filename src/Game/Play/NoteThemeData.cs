namespace Bopster;

/// <summary>On the root of a note skin: what replaces the stage's lanes and notes.</summary>
public sealed class NoteThemeData : Component
{
    public Template? tapArea;
    public Template? shortNote;
    public Template? longNote;
}

/// <summary>The frames of one animated part of a note.</summary>
public sealed class SpriteListData
{
    public Sprite[] sprites = [];
}

/// <summary>The pictures of a note by lane: head, line and end of the line, for each side.</summary>
public sealed class NoteSpriteList : Component
{
    public List<SpriteListData> iconSpriteList = [];
    public List<SpriteListData> iconSpriteListOpponent = [];
    public List<SpriteListData> lineSpriteList = [];
    public List<SpriteListData> lineSpriteListOpponent = [];
    public List<SpriteListData> lineEndSpriteList = [];
    public List<SpriteListData> lineEndSpriteListOpponent = [];
}
