namespace Bopster;

/// <summary>One stage of a medley and when it appears.</summary>
public sealed class TimingMap
{
    /// <summary>Seconds of song time.</summary>
    public float time;
    public string mapId = "";

    /// <summary>The stage itself, once it is loaded.</summary>
    public SceneObject? map;
}
