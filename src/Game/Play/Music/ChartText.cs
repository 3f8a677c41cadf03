using System.Text;

namespace Bopster;

/// <summary>
/// Charts may be written with short names for their keys: a letter and "1". Here they get the long ones, wherever a short
/// one stands, in texts and numbers too.
/// </summary>
internal static class ChartText
{
    /// <summary>By the letters from "a" on; "j" and "m" stand for nothing.</summary>
    private static readonly byte[]?[] names =
    [
        .. ((string?[])
        [
            "singer", "start_time", "min_length", "max_length", "num_note", "mustHitSection", "track_1", "note_id", "sub_size_y",
            null, "size_y", "extra_notes", null, "length", "notes", "num", "note_tag",
        ]).Select(static name => name is null ? null : Encoding.UTF8.GetBytes(name)),
    ];

    /// <summary>The text with long names, in UTF-8.</summary>
    public static byte[] Expand(string text)
    {
        // Counted first: texts of this size cost the collector more than two walks through them.
        int length = Encoding.UTF8.GetByteCount(text);
        for (int one = NextName(text, 0); one >= 0; one = NextName(text, one + 1))
        {
            length += names[text[one - 1] - 'a']!.Length - 2;
        }

        byte[] expanded = new byte[length];
        int done = 0, filled = 0;
        for (int one = NextName(text, 0); one >= 0; one = NextName(text, one + 1))
        {
            filled += Encoding.UTF8.GetBytes(text.AsSpan(done..(one - 1)), expanded.AsSpan(filled));
            byte[] name = names[text[one - 1] - 'a']!;
            name.CopyTo(expanded, filled);
            filled += name.Length;
            done = one + 1;
        }

        Encoding.UTF8.GetBytes(text.AsSpan(done), expanded.AsSpan(filled));
        return expanded;
    }

    /// <summary>Where the "1" of the next short name stands; -1 behind the last one.</summary>
    private static int NextName(string text, int from)
    {
        int one = text.IndexOf('1', from);
        while (one == 0 || (one > 0 && (text[one - 1] - 'a' is not (>= 0 and var letter) || letter >= names.Length || names[letter] is null)))
        {
            one = text.IndexOf('1', one + 1);
        }

        return one;
    }
}
