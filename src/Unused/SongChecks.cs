namespace Bopster;

/// <summary>For developers: tells which songs of a catalogue have no stage or no chart in the package.</summary>
public sealed class SongDataUnitTest : Component
{
    public SongData songData = null!;

    protected override void Start()
    {
        foreach (var song in songData.listSong)
        {
            if (song.isIncludeInBuild && Resources.Load<Template>("maps/" + song.id) is null)
            {
                Log.Error("Thieu map trong build " + song.id);
            }

            if (Resources.Load<TextAsset>("Level/" + song.GetFileName()) is null)
            {
                Log.Error("Thieu level trong build " + song.id);
            }
        }

        Log.Info("Hoan thanh unit test songData");
    }
}

/// <summary>For developers: tells which stages carry the music of another song, or none.</summary>
public sealed class MapDataUnitTest : Component
{
    public MapData[] listMap = [];

    protected override void Start()
    {
        Log.Info("TestAllMusicFileInMapData");
        foreach (var map in listMap)
        {
            string stage = map.Object.Name;
            if (map.musicInst is null)
            {
                Log.Error("Chua gan file nhac cho map " + stage);
            }
            else if (!IsOf(map.musicInst, stage))
            {
                Log.Error("File nhac inst gan vao map bi sai ten " + stage);
            }

            if (map.musicVoice is not null && !IsOf(map.musicVoice, stage))
            {
                Log.Error("File nhac voice gan vao map bi sai ten " + stage);
            }
        }
    }

    // "rain-check_Inst" belongs to the stage "rain-check".
    private static bool IsOf(AudioClip clip, string stage) =>
        stage.Contains(clip.Name.Split('_')[0], StringComparison.OrdinalIgnoreCase);
}
