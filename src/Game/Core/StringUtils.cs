using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text.RegularExpressions;

namespace Bopster;

/// <summary>Accent folding for the song search, score texts, texts from outside and the e-mail check.</summary>
public static partial class StringUtils
{
    /// <summary>Each plain letter with the letters that fold to it.</summary>
    private static readonly (char Plain, string Accented)[] Foldings =
    [
        ('a', "áàảãạâấầẩẫậăắằẳẵặ"),
        ('d', "đ"),
        ('e', "éèẻẽẹêếềểễệ"),
        ('i', "íìỉĩị"),
        ('o', "óòỏõọôốồổỗộơớờởỡợ"),
        ('u', "úùủũụưứừửữự"),
        ('y', "ýỳỷỹỵ"),
    ];

    private static readonly Dictionary<char, char> PlainLetters = MakePlainLetters();

    /// <summary>Vietnamese letters without their accents; length, case and everything else stay.</summary>
    public static string ConvertStringToUnUnicode(string text) =>
        string.Create(text.Length, text, static (plain, source) =>
        {
            for (int i = 0; i < source.Length; i++)
            {
                plain[i] = PlainLetters.GetValueOrDefault(source[i], source[i]);
            }
        });

    /// <summary>A whole number with a comma after every third digit.</summary>
    public static string getNumberDot(double number) =>
        Math.Round(number, MidpointRounding.AwayFromZero).ToString("#,###0", CultureInfo.InvariantCulture);

    /// <summary>A text from outside as it can be shown. A very long one would fill no poster and hold up the game.</summary>
    [return: NotNullIfNotNull(nameof(text))]
    public static string? Shorten(string? text)
    {
        const int Longest = 500;
        return text is null || text.Length <= Longest ? text : text[..(char.IsHighSurrogate(text[Longest - 1]) ? Longest - 1 : Longest)] + "…";
    }

    public static bool EmailValidate(string text) => Email().IsMatch(text);

    private static Dictionary<char, char> MakePlainLetters()
    {
        Dictionary<char, char> letters = [];
        foreach (var (plain, accented) in Foldings)
        {
            foreach (char letter in accented)
            {
                letters[letter] = plain;
                letters[char.ToUpperInvariant(letter)] = char.ToUpperInvariant(plain);
            }
        }

        return letters;
    }

    // Both cases are spelled out: ignoring case would also let the Kelvin sign pass as a k.
    [GeneratedRegex(@"\A(?:[A-Za-z0-9!#$%&'*+/=?^_`{|}~-]+(?:\.[A-Za-z0-9!#$%&'*+/=?^_`{|}~-]+)*@(?:[A-Za-z0-9](?:[A-Za-z0-9-]*[A-Za-z0-9])?\.)+[A-Za-z0-9](?:[A-Za-z0-9-]*[A-Za-z0-9])?)\Z")]
    private static partial Regex Email();
}
