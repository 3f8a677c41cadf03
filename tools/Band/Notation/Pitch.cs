namespace Band.Notation;

/// <summary>Note names: a letter, perhaps # or b, perhaps an octave. c4 is the middle c, number 60.</summary>
internal static class Pitch
{
    private static readonly string[] Names = ["c", "c#", "d", "d#", "e", "f", "f#", "g", "g#", "a", "a#", "b"];

    /// <summary>Reads a name; without an octave it means the nearest note of that name to the given one.</summary>
    public static bool TryRead(string text, int? near, out int pitch)
    {
        pitch = 0;
        if (!TryReadClass(text, out int pitchClass, out string rest))
        {
            return false;
        }

        if (rest.Length == 1 && char.IsAsciiDigit(rest[0]))
        {
            pitch = 12 * (rest[0] - '0' + 1) + pitchClass;
        }
        else if (rest == "" && near is { } other)
        {
            pitch = other - 5 + ((pitchClass - other + 5) % 12 + 12) % 12;
        }
        else
        {
            return false;
        }

        return true;
    }

    /// <summary>Reads the letter and its sign, capital or small, and hands back what follows.</summary>
    public static bool TryReadClass(string text, out int pitchClass, out string rest)
    {
        pitchClass = text.Length == 0 ? -1 : Array.IndexOf(Names, text[..1].ToLowerInvariant());
        rest = "";
        if (pitchClass < 0)
        {
            return false;
        }

        int read = 1;
        if (text.Length > 1 && text[1] is '#' or 'b')
        {
            pitchClass += text[1] == '#' ? 1 : -1;
            read = 2;
        }
        rest = text[read..];
        return true;
    }

    public static string Name(double pitch)
    {
        int number = (int)Math.Round(pitch);
        return Names[number % 12] + (number / 12 - 1);
    }
}
