namespace Bopster;

/// <summary>
/// Holds a stage that a developer tries out: as long as it has one, every song is played on it. In a scene of its own it begins with
/// the song that is named like the stage.
/// </summary>
public sealed class TestMap : SingletonComponent<TestMap>
{
    public Template? mapData;

    /// <summary>Played when the stage has no music of its own.</summary>
    public AudioClip? testMapInst;

    protected override void Start()
    {
        if (mapData is null)
        {
            return;
        }

        var level = LevelController.ins!;
        if (testMapInst is not null && mapData.Build().Get<MapData>() is { musicInst: null })
        {
            level.customAudioClip = testMapInst;
        }

        level.StartGame(GameMode.FreePlay, mapData.Name, false);
        World.Current.Scenes.Load(LevelController.GetSceneGameName());
    }
}
