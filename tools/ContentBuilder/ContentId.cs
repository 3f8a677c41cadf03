using System.Text.RegularExpressions;

namespace ContentBuilder;

/// <summary>The ids of songs, achievements and challenges: under them the game keeps what the player has reached.</summary>
internal static partial class ContentId
{
    public const string Rule = "an id has only small letters, digits and \"-\"";

    public static bool IsGood(string id) => Good().IsMatch(id);

    [GeneratedRegex("^[a-z0-9-]+$")]
    private static partial Regex Good();
}
