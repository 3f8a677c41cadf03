namespace Bopster;

/// <summary>
/// All achievements of the game: the built-in ones, and those of <c>achievements.json</c>. It is loaded once, as "achievements", because
/// some of them count until the game is closed.
/// </summary>
public sealed class AchievementCollection
{
    private const string Path = "achievements";

    public BaseAchievement[] allAchievements = [];

    public List<BaseAchievement> AllAchievements =>
    [
        GeneralAchievement.TwoBopsterModeAchievement, GeneralAchievement.ShottingModeAchievement, GeneralAchievement.SkyrailModeAchievement,
        GeneralAchievement.ChallengeAchievement, GeneralAchievement.NodeUpModeAchievement, .. allAchievements,
    ];

    public List<IAchievement> UncollectedAchievements => [.. AllAchievements.Where(static achievement => !achievement.Collected)];

    /// <summary>What was collected since the wall was last looked at.</summary>
    public HashSet<string> News { get; } = [];

    /// <summary>What the player has collected and was not told yet.</summary>
    public List<IAchievement> Untold => [.. AllAchievements.Where(static achievement => Store.IsUntold(achievement.Id))];

    private static IAchievementStore Store => StorageRegistry.Instance.GetAchievementStore();

    /// <summary>The collection of the running game.</summary>
    public static AchievementCollection Load() => Resources.Load<AchievementCollection>(Path)!;

    public static void Register(World world) => world.Resources.AddLoader(path => path == Path ? Read(world.Sources.Package) : null);

    /// <summary>Shows what has happened to all that wait to be collected, and answers those that it completes.</summary>
    public List<IAchievement> Match(IActivity activity)
    {
        var completed = UncollectedAchievements.FindAll(achievement => IsCompleted(achievement, activity));
        News.UnionWith(completed.Select(static achievement => achievement.Id));
        return completed;
    }

    // One that fails doesn't keep the others from seeing it.
    private static bool IsCompleted(IAchievement achievement, IActivity activity)
    {
        try
        {
            return achievement.Match(activity);
        }
        catch (Exception e)
        {
            Log.Exception(e, achievement.Id);
            return false;
        }
    }

    // A file that can't be read is an error line, and leaves the built-in ones.
    private static AchievementCollection Read(DataFolder package) => new()
    {
        allAchievements = [.. (DataFile.Read<AchievementData[]>(package, Path + ".json") ?? []).Select(Make)],
    };

    private static BaseAchievement Make(AchievementData data)
    {
        BaseAchievement achievement = data.Kind switch
        {
            AchievementKind.Hidden => new HiddenAchievement(),
            AchievementKind.Lost => new LostGameAchievement { show = data.Listed },
            _ => new GeneralAchievement { show = data.Listed },
        };
        (achievement.id, achievement.title, achievement.content) = (data.Id, data.Title, data.Text);
        (achievement.icon, achievement.usedSongOrWeekSprite) = (Resources.Sprite(data.Icon), data.Portrait);
        achievement.filters = Conditions.Read(data.When);
        achievement.countsTutorial = data.Tutorial;
        return achievement;
    }
}
