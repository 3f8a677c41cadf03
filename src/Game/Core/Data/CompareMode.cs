namespace Bopster;

/// <summary>How a filter tests a number against its threshold. The numbers are part of the stored data; any other number tests equality.</summary>
public enum CompareMode
{
    EQUALS = 0,
    LESS_THAN = 1,
    MORE_THAN = 2,
}
