namespace Bopster;

/// <summary>
/// The stage of one song: <c>maps/&lt;song id&gt;.json</c>. Most songs only say which scenery they use and who sings;
/// everything else has a default.
/// </summary>
internal sealed record StageData
{
    /// <summary>The scenery: <c>stages/&lt;scenery&gt;.json</c>.</summary>
    public required string Scenery { get; init; }

    /// <summary>Singers by their ids.</summary>
    public string Player { get; init; } = SingerIds.DefaultPlayer;

    /// <summary>"" for nobody; the player's singer then stands in the middle.</summary>
    public required string Opponent { get; init; }

    /// <summary>Watches from behind; "" for nobody.</summary>
    public string Companion { get; init; } = "juno";

    /// <summary>Further singers, hidden until an event calls them by name.</summary>
    public IReadOnlyList<string> MorePlayers { get; init; } = [];

    public IReadOnlyList<string> MoreOpponents { get; init; } = [];

    /// <summary>The player may bring singers and a stage of their own.</summary>
    public bool AllowsOtherSingers { get; init; } = true;

    /// <summary>When the player sings the other part, the singers change places as well.</summary>
    public bool SwapsPlaces { get; init; } = true;

    public int MaxHealth { get; init; }

    /// <summary>Health that each note of the opponent takes; on easy none.</summary>
    public float OpponentDamage { get; init; } = 0.25f;

    /// <summary>The opponent's notes never take health below this.</summary>
    public int OpponentLeaves { get; init; } = 8;

    /// <summary>Played before the song, after it, and when it is lost; each in its order.</summary>
    public IReadOnlyList<StageAnimationData> Start { get; init; } = [];

    public IReadOnlyList<StageAnimationData> End { get; init; } = [];

    public IReadOnlyList<StageAnimationData> Lose { get; init; } = [];

    /// <summary>The picture after a loss, in place of the common one.</summary>
    public AfterLossData? AfterLoss { get; init; }

    /// <summary>Music while the animations before and after the song play; paths of sounds.</summary>
    public string? StartMusic { get; init; }

    public string? EndMusic { get; init; }

    /// <summary>What happens at moments of the song, in the order of time.</summary>
    public IReadOnlyList<StageEventData> Events { get; init; } = [];

    /// <summary>What the stage does when a note with a tag comes, is hit or is missed.</summary>
    public IReadOnlyList<ReactionData> Reactions { get; init; } = [];

    /// <summary>Notes that look different from the others, by their tag: the name of a look, <c>notes/&lt;name&gt;.json</c>.</summary>
    public IReadOnlyDictionary<string, string> NoteLooks { get; init; } = new Dictionary<string, string>();

    /// <summary>Plays behind the singers while the song does: its path, such as "videos/first-light".</summary>
    public string? Film { get; init; }

    /// <summary>The film's sound is the music, in place of the song's own.</summary>
    public bool FilmSings { get; init; }

    /// <summary>Where the song goes on, in the order of time: it takes the scenery and the singers of those stages.</summary>
    public IReadOnlyList<MedleyData> Medley { get; init; } = [];

    /// <summary>A number on a sign, which is counted on between these moments.</summary>
    public IReadOnlyList<CountData> Counter { get; init; } = [];

    /// <summary>A second health that only the stage's own clips change, shown as so many candles; 0 for none.</summary>
    public int Candles { get; init; }

    /// <summary>Bars of the stage's own colours.</summary>
    public BarsData? Bars { get; init; }
}

/// <param name="At">Seconds from beat 0, as in the song's charts.</param>
/// <param name="Name">
/// Add Camera Zoom, Play Animation, Change Character, Lyric, Screen Shake or Change Scroll Speed; any other name only plays the clip.
/// </param>
/// <param name="Clip">Plays on the stage; its tracks name parts such as "view/veil", a darkness between scenery and singers.</param>
internal sealed record StageEventData(float At, string Name, string Value1 = "", string Value2 = "", ClipData? Clip = null);

/// <param name="At">Seconds from beat 0, as in the song's charts.</param>
/// <param name="Stage">Its file's name.</param>
internal sealed record MedleyData(float At, string Stage);

/// <param name="At">Seconds from beat 0, as in the song's charts.</param>
internal sealed record CountData(float At, int Count);

/// <summary>The two sides of the health bar.</summary>
internal sealed record BarsData(Color Player, Color Opponent);

/// <summary>One piece of what is played before or after a song: a conversation, a title card, a film, or a clip of its own.</summary>
internal sealed record StageAnimationData
{
    /// <summary>Shows the conversation of the song.</summary>
    public bool Dialogue { get; init; }

    /// <summary>Two lines on a paper sign.</summary>
    public IReadOnlyList<string>? Title { get; init; }

    /// <summary>Shows a film: its path.</summary>
    public string? Film { get; init; }

    /// <summary>A picture for the clip to move: the object "picture".</summary>
    public string? Sprite { get; init; }

    public ClipData? Clip { get; init; }

    public float X { get; init; }

    public float Y { get; init; }

    /// <summary>The player may skip it.</summary>
    public bool CanSkip { get; init; } = true;
}

/// <param name="Film">
/// Its path. It has one drawing and two shots: the first goes on for as long as the player thinks about it, the second has a
/// second when the player sings again.
/// </param>
/// <param name="Words">Stand above the drawing.</param>
internal sealed record AfterLossData(string Film, string Words);

internal enum NoteMoment
{
    Comes,
    Hit,
    Missed,
}

/// <summary>
/// What a stage does when a note with a tag comes, is hit or is missed. It takes the place of the health that a hit gives, and
/// of all that a miss costs.
/// </summary>
internal sealed record ReactionData
{
    public required NoteMoment When { get; init; }

    public required string Tag { get; init; }

    /// <summary>A note of the player's side, not of the opponent's.</summary>
    public bool Player { get; init; } = true;

    /// <summary>Seconds to wait.</summary>
    public float After { get; init; }

    /// <summary>A clip that plays on the stage; its tracks name parts such as "view/observatory/near/ring-lights".</summary>
    public required ClipData Clip { get; init; }

    /// <summary>The note is not made.</summary>
    public bool DropsNote { get; init; }
}
