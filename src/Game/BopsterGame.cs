namespace Bopster;

/// <summary>
/// Puts the game together: tells a fresh <see cref="World"/> its scenes, its kinds of resources and its long-lived
/// services. The program, the playtest tool and the tests all start here.
/// </summary>
public static class BopsterGame
{
    /// <summary>Makes a world in which the first frame opens the named scene; null leaves it empty.</summary>
    public static World Start(Sources sources, string? firstScene = "Home")
    {
        GameSettings.Reset();
        World world = new(sources);
        SceneList.Register(world);
        StageAssets.Register(world);
        SongCatalogueLoader.Register(world);
        AchievementCollection.Register(world);
        ChallengeRoadMap.Register(world);
        CharacterConfig.Register(world);
        OverlayTemplates.Register(world);
        StartService<RemoteConfig>(world);
        StartService<ApplicationClient>(world);
        StartService<GSRestAPI>(world);
        StartService<NetworkConnectionStatus>(world);
        StartService<AdsManager>(world);
        StartService<LevelController>(world);
        EventScene.Register(world);
        StartService<SaveNotice>(world);
        StartService<SoundManager>(world);
        StartService<SilenceNotice>(world);
        LifeRing.Hang(world);
        if (firstScene is not null)
        {
            world.Scenes.Load(firstScene);
        }

        return world;
    }

    private static void StartService<T>(World world)
        where T : Component, new() => world.Scenes.Kept.Add(typeof(T).Name).Add<T>();
}
