namespace Bopster;

/// <summary>
/// A level of the road: a song, how hard it is, and the conditions under which it is sung. What the player has achieved belongs to
/// the level and its buoy together.
/// </summary>
public sealed class ChallengeAchievement : BaseAchievement
{
    public SongFilter songFilter = new();
    public DifficultyMode difficultMode = DifficultyMode.normal;

    public override bool Show => true;

    /// <summary>All conditions, one a line.</summary>
    public string Description => string.Join('\n', filters.Select(static filter => filter.Description));

    public DifficultyMode DifficultMode => difficultMode;

    public string SongId => songFilter.GetTargetSong().id;

    protected override IEnumerable<IKeywordFilter> KeyworkFilters => base.KeyworkFilters.Append(songFilter);

    private static IChallengeStore Store => StorageRegistry.Instance.GetChallengeStore();

    /// <summary>The conditions that can be watched while the song is sung.</summary>
    public IEnumerable<IChallengeChecker> GetCheckerFilters() => filters.OfType<IChallengeChecker>();

    /// <summary>Whether a song was won, and all conditions with it. A song that is lost at once has few misses, and must not meet a condition on them.</summary>
    public override bool Match(IActivity? activity) => activity is FinishedSongActivity { MatchRecorder.IsWin: true } && MeetsAllFilters(activity);

    public bool IsBroke(MatchRecorder matchRecorder) => Array.Exists(filters, filter => filter is IChallengeChecker checker && checker.IsBroke(matchRecorder));

    public string LiveUpdate(MatchRecorder matchRecorder) => string.Join('\n', GetCheckerFilters().Select(checker => checker.LiveUpdate(matchRecorder)));

    public string EndUpdate(FinishedSongContext context) => string.Join('\n', GetCheckerFilters().Select(checker => "- " + checker.EndUpdate(context)));

    public bool IsLevelGotOver(string challengeId) => Store.IsLevelGotOver(challengeId, id);

    /// <summary>A card has opened the way, and nobody has won the level since.</summary>
    public bool IsLevelGotOverByAds(string challengeId) => Store.IsLevelGotOverByAds(challengeId, id);

    public void MarkGotOver(string challengeId)
    {
        Store.SetLevelGotOver(challengeId, id);
        Store.ClearLevelGotOverByAds(challengeId, id);
    }

    public void MarkGotOverByAds(string challengeId)
    {
        Store.SetLevelGotOver(challengeId, id);
        Store.SetLevelGotOverByAds(challengeId, id);
    }
}
