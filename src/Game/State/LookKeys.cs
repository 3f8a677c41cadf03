namespace Bopster;

/// <summary>
/// Under which keys it is kept which looks are open and which one is in use: a prefix for each kind of look, and behind it the rest. What
/// chooses looks, what hands them out and what shows them find each other here.
/// </summary>
public static class LookKeys
{
    public const string Singer = "";
    public const string Opponent = "OP-";
    public const string Companion = "GF-";
    public const string Stage = "MAP-";
    public const string Notes = "NOTE-";

    private const string Usual = "Character";

    /// <summary>Holds the id of the one in use.</summary>
    public static string InUse(string prefix, string kind = Usual) => $"{prefix}InUse{kind}";

    /// <summary>Holds 1 when the one with this id is open.</summary>
    public static string Unlocked(string prefix, string id, string kind = Usual) => $"{prefix}Unlock{kind}{id}";
}
