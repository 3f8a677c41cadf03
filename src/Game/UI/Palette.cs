namespace Bopster;

/// <summary>The colours of words and panels, the same as in the drawings.</summary>
internal static class Palette
{
    public static readonly Color Ink = Color.Hex("#1B1633");
    public static readonly Color SoftInk = Color.Hex("#8C5F4A");

    /// <summary>Small words that lie on light paper, and on the violet one of what is locked.</summary>
    public static readonly Color Plum = Color.Hex("#452F52");

    public static readonly Color Paper = Color.Hex("#FFF4DC");
    public static readonly Color Lantern = Color.Hex("#FFB627");
    public static readonly Color Teal = Color.Hex("#19C9B2");
    public static readonly Color Coral = Color.Hex("#FF5D5D");
    public static readonly Color Violet = Color.Hex("#8C5BFF");

    /// <summary>Quiet words on the dark.</summary>
    public static readonly Color Lilac = Color.Hex("#C9B6F2");

    /// <summary>What the picture is dimmed with.</summary>
    public static readonly Color Night = Color.Hex("#130F27");
}
