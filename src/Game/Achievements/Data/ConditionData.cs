using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Bopster;

/// <summary>
/// One condition of an achievement or a challenge level, as their <c>when</c> lists it. It has exactly one of these members;
/// <c>Conditions</c> tells what each of them asks for.
/// </summary>
internal sealed record ConditionData : IJsonOnDeserialized
{
    private static readonly PropertyInfo[] Members = typeof(ConditionData).GetProperties();

    public Comparison<int>? Perfect { get; init; }

    public Comparison<int>? Good { get; init; }

    public Comparison<int>? Cool { get; init; }

    public Comparison<int>? Score { get; init; }

    public Comparison<int>? Misses { get; init; }

    /// <summary>Percent.</summary>
    public Comparison<float>? Accuracy { get; init; }

    /// <summary>Ranks above this share of all players; 1 is reached by the best alone.</summary>
    public int? Top { get; init; }

    public LevelController.GameMode? Mode { get; init; }

    public LevelController.DifficultyMode? Difficulty { get; init; }

    /// <summary>How many of the lanes were pressed.</summary>
    public int? Lanes { get; init; }

    public PlayedOnData? PlayedOn { get; init; }

    /// <summary>A moment that a stage animation tells of.</summary>
    public string? Event { get; init; }

    /// <summary>By its id, or by its place in the list of songs.</summary>
    public IdOrNumber? Song { get; init; }

    public IdOrNumber? Week { get; init; }

    public StoryWeekData? StoryWeek { get; init; }

    /// <summary>Something that has to happen several times.</summary>
    public CountedData? Counted { get; init; }

    /// <summary>The same without closing the game in between.</summary>
    public CountedData? CountedTonight { get; init; }

    public void OnDeserialized()
    {
        if (Members.Count(member => member.GetValue(this) is not null) != 1)
        {
            throw new JsonException("A condition has exactly one member.");
        }
    }
}

/// <summary>When a play ended: the day, and the first and the last hour that count.</summary>
internal sealed record PlayedOnData
{
    public required DayOfWeek Day { get; init; }

    public required float From { get; init; }

    public required float To { get; init; }
}

/// <summary>All songs of a story week.</summary>
internal sealed record StoryWeekData
{
    public required IdOrNumber Week { get; init; }

    /// <summary>For each of the songs.</summary>
    public Comparison<int>? Misses { get; init; }
}

internal sealed record CountedData
{
    public required Comparison<int> Times { get; init; }

    /// <summary>What counts: a play that meets all of these.</summary>
    public required IReadOnlyList<ConditionData> When { get; init; }
}

/// <summary>Names a song or a week.</summary>
[JsonConverter(typeof(Converter))]
internal sealed record IdOrNumber(string? Id, int Number)
{
    private sealed class Converter : JsonConverter<IdOrNumber>
    {
        public override IdOrNumber Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) => reader.TokenType switch
        {
            JsonTokenType.String => new(reader.GetString(), 0),
            JsonTokenType.Number when reader.TryGetInt32(out int number) => new(null, number),
            _ => throw new JsonException("This is an id or a whole number."),
        };

        public override void Write(Utf8JsonWriter writer, IdOrNumber value, JsonSerializerOptions options) => throw new NotSupportedException();
    }
}
