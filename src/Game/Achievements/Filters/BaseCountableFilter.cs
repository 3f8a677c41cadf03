namespace Bopster;

/// <summary>
/// Something that has to happen several times: each happening that meets all targets is counted, and the count is compared.
/// With "=" it is met on one play alone, whatever else its owner asks for.
/// </summary>
public abstract class BaseCountableFilter : BaseAchievementFilter, IKeywordFilter
{
    public int count;
    public CompareMode compareModes;
    public BaseAchievementFilter[] targets = [];

    public override AchievementProgress Progress => new(GetCount(), count);

    public override string Description => throw new NotImplementedException();

    public override bool IsAvatarAchievementFilter => Avatar is not null;

    public Sprite? Icon => (Avatar as IAvatarFilter)?.Icon;

    protected IEnumerable<IKeywordFilter> KeyworkFilters => targets.OfType<IKeywordFilter>();

    private BaseAchievementFilter? Avatar => Array.Find(targets, static target => target.IsAvatarAchievementFilter);

    public BaseAchievementFilter[] GetTargets() => targets;

    public override bool Match(IActivityData? data)
    {
        if (achievementId.Length == 0)
        {
            throw new InvalidOperationException("Achievement id is not assigned!");
        }

        if (targets.Length == 0 || !Array.TrueForAll(targets, target => target.Match(data)))
        {
            return false;
        }

        Increment();
        return GameUtils.Compare(compareModes, GetCount(), count);
    }

    public string ReplaceKeywords(string text) => KeyworkFilters.Aggregate(text, static (text, filter) => filter.ReplaceKeywords(text));

    protected abstract void Increment();

    protected abstract int GetCount();
}

/// <summary>Counts until the game is closed.</summary>
public sealed class VolatineCountableFilter : BaseCountableFilter
{
    private int currentCount;

    protected override void Increment() => currentCount++;

    protected override int GetCount() => currentCount;
}

/// <summary>Counts for good, under the id of its owner.</summary>
public sealed class NoneVolatineCountableFilter : BaseCountableFilter
{
    private static IAchievementStore Store => StorageRegistry.Instance.GetAchievementStore();

    protected override void Increment() => Store.Increment(achievementId);

    protected override int GetCount() => Store.GetCounter(achievementId);
}
