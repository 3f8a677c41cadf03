namespace Bopster;

/// <summary>The colours that conditions write into their texts: met, and not met.</summary>
public static class TextColors
{
    public const string Red = "#FF0000";
    public const string Green = "#00FF00";
}
