namespace Bopster;

/// <summary>Holds a stage that a developer tries out: as long as it has one, every song is played on it.</summary>
public sealed class TestMap : SingletonComponent<TestMap>
{
    public Template? mapData;
}
