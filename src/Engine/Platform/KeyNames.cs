namespace Engine.Platform;

/// <summary>
/// Finds the key that is meant: by what is written on it, or, on a keyboard with other letters, by its place.
/// </summary>
internal static class KeyNames
{
    private const int HasNoLetter = 1 << 30;

    /// <summary>The places of the letters follow each other in their order.</summary>
    private const int PlaceOfA = 4;

    /// <summary>Keys held beside the pressed one, left and right.</summary>
    private const int Control = 0xC0;
    private const int Command = 0xC00;

    private static readonly Dictionary<int, Key> ByCode = new()
    {
        [HasNoLetter | 80] = Key.Left,
        [HasNoLetter | 81] = Key.Down,
        [HasNoLetter | 82] = Key.Up,
        [HasNoLetter | 79] = Key.Right,
        [27] = Key.Escape,
        ['\r'] = Key.Enter,
        [HasNoLetter | 88] = Key.Enter,
        [' '] = Key.Space,
        ['\t'] = Key.Tab,
        ['\b'] = Key.Backspace,
        [127] = Key.Delete,
        [HasNoLetter | 74] = Key.Home,
        [HasNoLetter | 77] = Key.End,
        [HasNoLetter | 58] = Key.F1,
        [HasNoLetter | 68] = Key.F11,
    };

    // The row of digits, which some keyboards reach only with shift.
    private static readonly Dictionary<int, Key> ByPlace = new()
    {
        [39] = Key.Digit0,
        [30] = Key.Digit1,
        [31] = Key.Digit2,
        [32] = Key.Digit3,
        [33] = Key.Digit4,
        [34] = Key.Digit5,
        [35] = Key.Digit6,
        [36] = Key.Digit7,
        [37] = Key.Digit8,
        [38] = Key.Digit9,
    };

    /// <summary>V with the control or command key held.</summary>
    public static bool IsPaste(int code, int modifiers) => code == 'v' && (modifiers & (Control | Command)) != 0;

    public static Key Find(int code, int place, int modifiers)
    {
        if (code == 'a' && (modifiers & (Control | Command)) != 0)
        {
            return Key.SelectAll;
        }

        if (ByCode.TryGetValue(code, out var key))
        {
            return key;
        }

        if (code is >= 'a' and <= 'z')
        {
            return Key.A + (code - 'a');
        }

        return place is >= PlaceOfA and <= PlaceOfA + ('z' - 'a') ? Key.A + (place - PlaceOfA) : ByPlace.GetValueOrDefault(place);
    }
}
