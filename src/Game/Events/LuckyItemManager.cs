namespace Bopster;

/// <summary>The lucky items of a play: what was caught helps in all that the play asks here.</summary>
public sealed class LuckyItemManager : Component, ILuckyItems
{
    public List<LuckyItemController> luckyItemsController = [];

    private readonly List<LuckyItem> found = [];

    /// <summary>Something that was caught helps the player now.</summary>
    public bool IsAnyActivating => GetLuckyItemActivating().Count > 0;

    public LuckyItemController? GetListLuckyItemsByType(LuckyItemType type) => luckyItemsController.Find(c => c.ItemType == type);

    public void GenerateLuckyItem(LuckyItemType type)
    {
        if (GetListLuckyItemsByType(type) is { } controller && controller.CanGenerateItem())
        {
            controller.GenerateItem();
        }
    }

    /// <summary>Catches one item at a place: of several the one that has come farthest.</summary>
    public bool HandleTouch(Vector3 point, bool isUpward)
    {
        LuckyItem? first = null;
        foreach (var item in Find(static i => i is { IsStarted: true, IsActivating: false }))
        {
            float ahead = first is null ? 0 : first.Transform.Position.Y - item.Transform.Position.Y;
            if (item.IsTouched(point) && (first is null || (isUpward ? ahead < 0 : ahead > 0)))
            {
                first = item;
            }
        }

        first?.OnActivate();
        return first is not null;
    }

    /// <summary>The factor of all points; the rates of several items add up.</summary>
    public float GetScoreBoost()
    {
        float boost = 1;
        foreach (var item in GetLuckyItemActivating())
        {
            boost += item.ScoreBoostRate;
        }

        return boost;
    }

    public bool IsNotLoseHpWhenTouchWrong() => GetLuckyItemActivating().Exists(static item => item.IsNotLoseHpWhenTouchWrong);

    public bool IsNotLoseHpWhenMissNote() => GetLuckyItemActivating().Exists(static item => item.IsNoteLoseHpWhenMissNote);

    public void Reset() => luckyItemsController.ForEach(static c => c.Reset());

    // With the song the stars go.
    protected override void Update()
    {
        if (GameController.THIS is { gameState: GameState.PRE_GAME_OVER })
        {
            Find(static item => item.Object.ActiveSelf).ForEach(static item => item.End());
        }
    }

    private List<LuckyItem> GetLuckyItemActivating() => Find(static item => item.IsActivating);

    // The list is used again by the next call.
    private List<LuckyItem> Find(Predicate<LuckyItem> isWanted)
    {
        found.Clear();
        foreach (var controller in luckyItemsController)
        {
            foreach (var item in controller.AllLuckyItems)
            {
                if (isWanted(item))
                {
                    found.Add(item);
                }
            }
        }

        return found;
    }
}
