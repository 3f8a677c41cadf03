namespace Bopster;

/// <summary>Reads colours as web pages write them.</summary>
public static class HtmlColor
{
    /// <summary>"#RGB", "#RGBA", "#RRGGBB", "#RRGGBBAA" or a colour's English name.</summary>
    public static bool TryParse(string text, out Color color)
    {
        color = Color.White;
        text = text.Trim();
        if (text.StartsWith('#'))
        {
            // The short forms say each digit once for two.
            string digits = text.Length is 4 or 5 ? string.Concat(text[1..].Select(c => new string(c, 2))) : text[1..];
            return Color.TryHex(digits, out color);
        }

        var named = System.Drawing.Color.FromName(text);
        if (!named.IsKnownColor || named.IsSystemColor)
        {
            return false;
        }

        color = new(named.R / 255f, named.G / 255f, named.B / 255f, named.A / 255f);
        return true;
    }
}
