namespace Bopster;

/// <summary>Words of a puzzle that are as hard as each other.</summary>
/// <param name="Time">Seconds in which such a word has to be found.</param>
/// <param name="Percent">How often one of them is chosen, in proportion to the other lists.</param>
internal sealed record TextGameTextList(float Time, float Percent, IReadOnlyList<string> ListText);
