namespace Bopster;

/// <summary>A place in Lantern Bay that several songs share: <c>stages/&lt;name&gt;.json</c>.</summary>
internal sealed record SceneryData
{
    /// <summary>The drawing; without it the scenery's own name.</summary>
    public string? Figure { get; init; }

    /// <summary>How strongly the ground mirrors the singers, from 0 to 1.</summary>
    public float Reflection { get; init; }

    /// <summary>What the companion stands on; "" for nothing.</summary>
    public string Seat { get; init; } = "stages/props/box";

    public IReadOnlyList<MoveData> Moves { get; init; } = [];
}

/// <summary>
/// How parts of a scenery move with the music. Every number is the largest distance from rest: degrees, world units, or a share.
/// </summary>
internal sealed record MoveData
{
    /// <summary>Names of parts; a "*" at the end stands for any ending.</summary>
    public required IReadOnlyList<string> Parts { get; init; }

    public float Turn { get; init; }

    public float Rise { get; init; }

    public float Shift { get; init; }

    public float Grow { get; init; }

    /// <summary>How far it fades.</summary>
    public float Fade { get; init; }

    /// <summary>Degrees a beat, on and on.</summary>
    public float Spin { get; init; }

    /// <summary>Length of a whole movement.</summary>
    public float Beats { get; init; } = 2;

    /// <summary>Where in the movement it begins, from 0 to 1.</summary>
    public float Phase { get; init; }

    /// <summary>How much later each further part begins, from 0 to 1.</summary>
    public float Spread { get; init; }

    /// <summary>Jumps on the beat and settles, in place of swinging.</summary>
    public bool Nods { get; init; }

    /// <summary>Goes from one end to the other and begins anew, in place of swinging: rain.</summary>
    public bool Falls { get; init; }
}
