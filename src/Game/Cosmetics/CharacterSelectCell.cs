namespace Bopster;

/// <summary>One item in a picker.</summary>
public partial class CharacterSelectCell : Component
{
    public CharacterSelect? BGSelect;
    public Image? image;
    public SceneObject? gLock;
    public SceneObject? gSelect;
    public SceneObject? gInUse;

    /// <summary>The item's id, which names its template too.</summary>
    public string characterModel = "";

    public Sprite? sprite;
    public int coin;

    /// <summary>The event that hands the item out; empty for items that a reward card unlocks.</summary>
    public string eventId = "";

    public string characterName = "";
    public string characterDescription = "";
    public bool isLock;
    public bool isSelect;
    public bool isInUse;

    public void OnClick() => BGSelect?.OnCellClick(this);

    public void UpdateStatus(bool isLock, bool isSelect, bool isInUse)
    {
        (this.isLock, this.isSelect, this.isInUse) = (isLock, isSelect, isInUse);
        gLock?.SetActive(isLock);
        gSelect?.SetActive(isSelect);
        gInUse?.SetActive(isInUse);
        Object.Get<Button>()?.IsFirstForKeys = isSelect;
    }

    protected virtual CharacterSelect? FindPicker() => Object.GetInParent<CharacterSelect>(hidden: true);

    protected override void Start()
    {
        if (sprite is not null && image is not null)
        {
            image.Sprite = sprite;
        }

        BGSelect ??= FindPicker();
    }
}

/// <summary>One stage in the stage picker.</summary>
public sealed class MapSelectCell : CharacterSelectCell
{
    protected override CharacterSelect? FindPicker() => Object.GetInParent<MapSelect>(hidden: true);
}
