namespace Bopster;

// What the game's design names in this room and nothing needs.

public sealed partial class GameCounter
{
    public string counterID = "";
}

public sealed partial class MapData
{
    /// <summary>The same over all three sides, the player's first.</summary>
    public List<Character?> GetPlayer(string tag) => [.. GetMyPlayer(tag), .. GetOpPlayer(tag), .. GetGirlFriendPlayer(tag)];

    public List<Character?> GetGirlFriendPlayer(string tag) => WithTag(girlFriendPlayers, tag, girlFriendPlayer);
}

public sealed partial class AnimationTool
{
    public void ChangeTapArea(Template? template)
    {
        if (template is not null)
        {
            Game?.ChangeTapArea(template);
        }
    }

    /// <summary>From now on the notes with these ids, tags and sides are turned into others as the rows say.</summary>
    public void MappingNote(NoteMappingData? asset)
    {
        if (asset is null || Map?.noteMappingData is not { } mapping)
        {
            return;
        }

        mapping.listRuntime.RemoveAll(old => asset.list.Exists(row => row.id == old.id && row.tag == old.tag && row.noteType == old.noteType));
        mapping.listRuntime.AddRange(asset.list);
    }
}

public sealed partial class Dialog
{
    public void Load() => Load(dialogTextId, null);
}

public sealed partial class Character
{
    public void ChangeColorWhenMiss(Color value) => colorChangeWhenMiss = value;

    public Vector3 GetBottomPosition() => GetCenterPosition() with { Y = spriteRenderer.Live()?.WorldBox.Y ?? Transform.Position.Y };

    public Transform? GetFocusTransform() => focusCameraTranform;

    public void SetFocusTransform(Transform? value) => focusCameraTranform = value;

    public Vector3 GetFocusScale() => Vector3.One;
}
