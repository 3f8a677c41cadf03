namespace Bopster;

/// <summary>A singer as the pickers see it: an id and an icon.</summary>
public sealed class CharacterResource
{
    public string id = "";
    public SpriteRenderer? iconRenderer;
    public Sprite? iconSprite;

    public string Id => id;

    /// <summary>The icon itself, or what the renderer shows now.</summary>
    public Sprite? Icon => iconSprite ?? iconRenderer.Live()?.Sprite;

    public static CharacterResource Create(string id, Sprite sprite) => new() { id = id, iconSprite = sprite };

    public static CharacterResource Create(string id, SpriteRenderer spriteRenderer) => new() { id = id, iconRenderer = spriteRenderer };
}
