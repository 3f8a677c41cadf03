namespace Bopster;

/// <summary>Every scene of the game by its name.</summary>
internal static class SceneList
{
    public static void Register(World world)
    {
        world.Scenes.Register(SceneController.SCENE_HOME, HomeScene.Build);
        world.Scenes.Register(SceneController.SCENE_MODE_SELECT, HubScene.Build);
        world.Scenes.Register(SceneController.SCENE_LEVEL_SELECT, SongsScene.Build);
        world.Scenes.Register(SceneController.SCENE_LEVEL_SELECT_TWO_BOPSTER, BattleSongsScene.Build);
        StoryPanel.Register(world);
        world.Scenes.Register(SceneController.SCENE_GAME, GameScene.Build, GameScene.Read);
        world.Scenes.Register(SceneController.SCENE_GAME_NOTE_UP, NoteUpScene.Build, GameScene.Read);
        world.Scenes.Register(SceneController.SCENE_GAME_SHOTTING_GAME, ShootingScene.Build, ShootingScene.Read);
        world.Scenes.Register(SceneController.SCENE_LEVEL_SELECT_SHOTTING_GAME, ShootingScene.BuildSongs);
        GunsConfig.Register(world);
        WordPuzzle.Register(world);
        WeaponPicker.Register(world);
        world.Scenes.Register(SceneController.SCENE_GAME_TWO_BOPSTER, BattleScene.Build, GameScene.Read);
        world.Scenes.Register(SceneController.SCENE_LEVEL_SELECT_SKYRAIL, HopScene.BuildList);
        world.Scenes.Register(SceneController.SCENE_GAME_SKYRAIL, HopScene.Build, HopScene.Read);
        world.Scenes.Register(SceneController.SCENE_LEVEL_SELECT_CHARACTER_TEST, SingersScene.Build);
        world.Scenes.Register(SceneController.SCENE_GAME_CHARACTER_TEST, CharacterTestScene.Build, GameScene.Read);
        world.Scenes.Register(SceneController.SCENE_GAME_RESULT, GameResultScene.Build);
        world.Scenes.Register(SceneController.SCENE_CHALLENGE, ChallengeScene.Build, ChallengeScene.Read);
        world.Scenes.Register(SceneController.SCENE_GAME_CHALLENGE, ChallengeGameScene.Build, GameScene.Read);
        world.Scenes.Register(SceneController.SCENE_CHALLENGE_GAME_RESULT, ChallengeResultScene.Build);
        DeveloperScenes.Register(world);
        world.Scenes.WayOut = static scene =>
        {
            Notices.Add(scene);
            scene.Add("way out").Add<WayOut>();
        };
    }
}
