using Bopster.Skyrail;

namespace Bopster;

/// <summary>The scene in which a ball hops over the water: the play of a song without lanes, and the road in front of its stage. And its song list.</summary>
internal static class HopScene
{
    public static void Build(Scene scene)
    {
        SceneObject manager = new("hop");
        var play = GameScene.Build<SkyrailGameController, SkyrailMusicController, HealthBar, GameUI>(scene, hasLanes: false);
        manager.Add<SkyrailGameManager>(m => HopRoad.Build(scene, m, play));
        scene.Add(manager);
        scene.Add("steering hint").Add<SteeringHint>(hint => hint.ball = manager.Get<SkyrailGameManager>()!.player);

        // They steer the ball.
        InputState.Shared.KeysUseMenus = false;
    }

    public static void BuildList(Scene scene) => SongsScene.Build<SkyrailSongUI>(scene, GameMode.SkyrailFreePlay);

    public static void Read()
    {
        GameScene.Read();
        foreach (string sound in (string[])["hop-land", "hop-splash"])
        {
            Resources.Load<AudioClip>(AudioPrefKeys.SfxFolder + sound)?.Load();
        }
    }
}
