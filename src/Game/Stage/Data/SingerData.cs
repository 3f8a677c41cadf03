namespace Bopster;

/// <summary>
/// A singer as its file describes it: <c>chars/&lt;id&gt;.json</c>. The drawings are found by name in the group
/// <c>singers/&lt;art&gt;</c>: idle, sing-0 to sing-3, miss, icon, icon-losing.
/// </summary>
internal sealed record SingerData
{
    /// <summary>The folder of the drawings; without it the singer's own id.</summary>
    public string? Art { get; init; }

    /// <summary>Drawn to stand on the right and to look left, as the player's singer does.</summary>
    public bool LooksLeft { get; init; }

    /// <summary>Size as a preview in a menu, and in relation to the singers whose place it takes.</summary>
    public float Scale { get; init; } = 1;

    /// <summary>This side of the health bar.</summary>
    public Color? HealthColor { get; init; }

    /// <summary>Tint of a singer who missed a note: off key, not in the shade.</summary>
    public Color MissColor { get; init; } = Color.Hex("#C4A6FF");

    /// <summary>World units from the singer's middle to where the camera looks.</summary>
    public float CameraOffset { get; init; } = 1.45f;

    /// <summary>Drawings between which the singer changes on every half beat while idle; without them it bounces in its idle pose.</summary>
    public IReadOnlyList<string> IdleFrames { get; init; } = ["idle"];

    /// <summary>Names by which notes and stage events can call this singer.</summary>
    public IReadOnlyList<string> Tags { get; init; } = [];

    /// <summary>Parts of the idle drawing that are never still, by name.</summary>
    public IReadOnlyDictionary<string, SwayData> Sways { get; init; } = new Dictionary<string, SwayData>();

    /// <summary>How far it bounces and stretches; a heavy singer less than a light one.</summary>
    public float Spring { get; init; } = 1;
}

/// <summary>A part that swings about its joint.</summary>
/// <param name="Degrees">To each side.</param>
/// <param name="Beats">Length of a whole swing.</param>
/// <param name="Phase">Where in the swing it begins, from 0 to 1.</param>
internal sealed record SwayData(float Degrees, float Beats = 2, float Phase = 0);
