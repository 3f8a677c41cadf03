using System.Text.Encodings.Web;
using System.Text.Json;

namespace Playtest;

/// <summary>What a play came to; written as JSON with these very names.</summary>
internal sealed record Report
{
    private static readonly JsonSerializerOptions Format = new() { PropertyNamingPolicy = JsonNamingPolicy.CamelCase, WriteIndented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public string? Song { get; init; }

    public string? Difficulty { get; init; }

    /// <summary>"WIN" or "LOSE"; "WAITS" for a song that waits for a player who never touches a key; null when no song reached its result.</summary>
    public string? Outcome { get; init; }

    /// <summary>How long the song waited for its player at a time; only in a mode in which it does.</summary>
    public double? LongestWaitSeconds { get; init; }

    /// <summary>Notes of the player.</summary>
    public int Notes { get; init; }

    public int Perfect { get; init; }

    public int Good { get; init; }

    public int Cool { get; init; }

    public int Bad { get; init; }

    public int Miss { get; init; }

    public int Score { get; init; }

    public double Accuracy { get; init; }

    /// <summary>What was left of the health, 0 to 1.</summary>
    public double Health { get; init; }

    /// <summary>How often the player went on after a loss.</summary>
    public int Revivals { get; init; }

    /// <summary>Stars that fell, and those that were caught; only of who cares for them.</summary>
    public int? StarsFallen { get; init; }

    public int? StarsCaught { get; init; }

    /// <summary>How a battle of two went; null in every other mode.</summary>
    public BattleReport? Battle { get; init; }

    public double SongSeconds { get; init; }

    public double WallSeconds { get; init; }

    /// <summary>Frames of the song in a second, with their drawing when they are shown.</summary>
    public double FramesPerSecond { get; init; }

    /// <summary>Milliseconds of game code in a frame of the song; what the device draws goes on beside it.</summary>
    public double FrameMsP50 { get; init; }

    public double FrameMsP99 { get; init; }

    /// <summary>The longest from a press to a picture that shows all that it brought up in the same scene; only with a window, at real speed.</summary>
    public double? PressToPictureMs { get; init; }

    /// <summary>Resident memory at its highest while the song ran, and from the start of the program on.</summary>
    public int SongMemoryMb { get; init; }

    public int PeakMemoryMb { get; init; }

    public double AllocatedBytesPerFrame { get; init; }

    public long MostBytesInAFrame { get; init; }

    /// <summary>The furthest that the notes were ever away from the music.</summary>
    public double MaxMusicNoteGapMs { get; init; }

    /// <summary>The achievements that the run collected.</summary>
    public IReadOnlyList<string> Collected { get; init; } = [];

    /// <summary>The screens that were passed, in their order.</summary>
    public IReadOnlyList<string> Screens { get; init; } = [];

    /// <summary>The levels of the road that were won, where it was walked.</summary>
    public IReadOnlyList<string>? WonLevels { get; init; }

    /// <summary>What the services around the game received, and which pages were opened; only with services.</summary>
    public IReadOnlyList<string>? Services { get; init; }

    /// <summary>Every error line of the log.</summary>
    public IReadOnlyList<string> Errors { get; init; } = [];

    public string ToJson() => JsonSerializer.Serialize(this, Format);
}
