using System.Globalization;

namespace Bopster;

public enum ProgressionStatus
{
    Start,
    Complete,
    Fail,
}

/// <summary>Takes the events that tell how the game is played. They go to the log; nothing leaves the machine.</summary>
public static class Analytics
{
    /// <summary>An event whose id is a text of parts with colons between them.</summary>
    public static void Design(string eventId, float? value = null) =>
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"event {eventId}{(value is { } v ? $" = {v}" : "")}"));

    public static void Progression(ProgressionStatus status, string progressionId, int? score = null) =>
        Log.Info($"progression {status} {progressionId}{(score is { } s ? $" = {s}" : "")}");

    /// <summary>A card was shown: its kind, who showed it, and which place it has there.</summary>
    public static void AdShown(string kind, string network, string placement) => Log.Info($"ad show {kind} {network} {placement}");
}
