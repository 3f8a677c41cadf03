namespace Bopster;

/// <summary>Brings the lucky items of one kind into play, as chance and their limit allow, and keeps them to use them again.</summary>
public class LuckyItemController : Component
{
    public LuckyItemInfo itemInfo = null!;

    private readonly List<LuckyItem> items = [];
    private int generatedCount;

    public LuckyItemType ItemType => itemInfo.type;

    public List<LuckyItem> AllLuckyItems => items;

    /// <summary>In percent.</summary>
    public virtual int GetProbabilityActive() => itemInfo.probabilityActive;

    public bool CanGenerateItem() =>
        (itemInfo.numberItemMax == LuckyItemInfo.NoLimit || generatedCount < itemInfo.numberItemMax)
        && Chance.Shared.Range(0, 100) < GetProbabilityActive();

    public void GenerateItem()
    {
        var item = GetItemAvaiable() ?? Make();
        item.Object.SetActive(true);
        item.Init(itemInfo);
        generatedCount++;
    }

    public LuckyItem? GetItemAvaiable() => items.Find(static i => i is { IsStarted: false, IsActivating: false });

    public void Reset()
    {
        items.ForEach(static item => item.End());
        generatedCount = 0;
    }

    // The first is made before the song, where nobody waits for it.
    protected override void Start() => Make().Object.SetActive(false);

    private LuckyItem Make()
    {
        var item = itemInfo.itemPrefab.Create<LuckyItem>(Object);
        items.Add(item);
        return item;
    }
}

/// <summary>Brings falling stars, the likelier the less health the player has left.</summary>
public sealed class LuckyStarItemController : LuckyItemController
{
    /// <summary>Shares of the health, in percent, above which the first two chances count.</summary>
    public int percentHp1;
    public int percentHp2;

    /// <summary>In percent.</summary>
    public int probability_hp1 = 2;
    public int probability_hp2 = 5;
    public int probability_hp3 = 10;

    public override int GetProbabilityActive()
    {
        // The first song of the story has its lessons, and no lucky items besides.
        if (GameController.THIS?.healthBar is not { } health || LevelController.ins!.IsFirstSongOfStory)
        {
            return 0;
        }

        float percent = health.currentHealth * 100 / health.MAX_HEALTH;
        return percent > percentHp1 ? probability_hp1 : percent > percentHp2 ? probability_hp2 : probability_hp3;
    }
}
