using System.Diagnostics.CodeAnalysis;

namespace Bopster;

/// <summary>A goal that the player reaches by playing.</summary>
public interface IAchievement
{
    string Id { get; }

    Sprite? Icon { get; }

    /// <summary>The singer whom the achievement is about; only asked for while <see cref="UseAvatarAchievementFilter"/> is true.</summary>
    Sprite? SecondaryIcon { get; }

    string Title { get; }

    string Content { get; }

    bool Collected { get; }

    AchievementProgress Progress { get; }

    bool UseAvatarAchievementFilter { get; }

    /// <summary>Whether what has happened completes the achievement, which is then collected. Each happening is shown to it once.</summary>
    bool Match(IActivity? activity);
}

/// <summary>What all achievements and challenge levels have in common: texts, pictures and the conditions that they ask for.</summary>
public abstract class BaseAchievement : IAchievement
{
    public string id = "";
    public Sprite? icon;
    public bool usedSongOrWeekSprite;
    public string title = "";
    public string content = "";
    public BaseAchievementFilter[] filters = [];

    /// <summary>The first song of the game counts as well; for most it is too easy.</summary>
    public bool countsTutorial;

    public string Id => id;

    public Sprite? Icon => icon;

    public Sprite? SecondaryIcon => !UseAvatarAchievementFilter
        ? throw new InvalidOperationException($"Achievement {id} doesn't have any avatar achievement filter")
        : Array.Find(filters, static filter => filter.IsAvatarAchievementFilter) switch
        {
            IAvatarFilter avatar => avatar.Icon,
            BaseCountableFilter countable => countable.Icon,
            _ => null,
        };

    public string Title => ReplaceKeywords(title);

    public string Content => ReplaceKeywords(content);

    public bool Collected => StorageRegistry.Instance.GetAchievementStore().IsCollected(id);

    public IEnumerable<BaseAchievementFilter> Filters => filters;

    public bool UseAvatarAchievementFilter => usedSongOrWeekSprite && Array.Exists(filters, static filter => filter.IsAvatarAchievementFilter);

    public AchievementProgress Progress
    {
        get
        {
            int current = 0;
            int total = 0;
            foreach (var filter in filters)
            {
                filter.SetAchievementId(id);
                var progress = filter.Progress;
                current += progress.Current;
                total += progress.Total;
            }

            return new(current, total);
        }
    }

    /// <summary>Whether it stands on the wall.</summary>
    public abstract bool Show { get; }

    protected virtual IEnumerable<IKeywordFilter> KeyworkFilters => filters.OfType<IKeywordFilter>();

    public abstract bool Match(IActivity? activity);

    /// <summary>A song that was sung to its end.</summary>
    protected bool IsWonSong([NotNullWhen(true)] IActivity? activity) =>
        activity is FinishedSongActivity { MatchRecorder: { IsWin: true } record } && (countsTutorial || record.SongId != Song.TutorialId);

    /// <summary>Shows what has happened to every condition, also after one wasn't met: those that count have to see everything.</summary>
    protected bool MeetsAllFilters(IActivity activity)
    {
        bool isMet = true;
        foreach (var filter in filters)
        {
            filter.SetAchievementId(id);
            isMet &= filter.Match(activity.Data);
        }

        return isMet;
    }

    /// <summary>The same, and collects the achievement when all are met.</summary>
    protected bool CollectWhenMet(IActivity activity)
    {
        bool isMet = MeetsAllFilters(activity);
        if (isMet)
        {
            StorageRegistry.Instance.GetAchievementStore().Collect(id);
        }

        return isMet;
    }

    private string ReplaceKeywords(string text) => KeyworkFilters.Aggregate(text, static (text, filter) => filter.ReplaceKeywords(text));
}
