namespace Bopster;

// What the game's design names in this room and nothing needs.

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

public partial class CharacterSelectCell
{
    public string GetName() => characterModel;

    public void Show(CharacterResource resource)
    {
        sprite = resource.Icon;
        characterModel = resource.Id;
    }
}

public sealed partial class WeaponProperty
{
    public string weaponName => Object.Name.Replace('-', ' ');
}

public partial class CharacterSelect
{
    /// <summary>Looks can't be bought with coins.</summary>
    public void OnUnlockWithCoin()
    {
    }

    /// <summary>Forgets the choice, so that the first item is in use.</summary>
    public void Reset()
    {
        Prefs.Delete(InUseKey);
        UpdateState();
    }
}
