namespace Bopster;

/// <summary>One promotion: which game and which place it is for, where it leads, its pictures and words, and the week that it announces.</summary>
public sealed class BannerData : IJsonRecord
{
    public string? gameId;
    public string? adsId;
    public string? url;
    public string? imageUrl;
    public string? bgUrl;
    public string? text;
    public string? week;
}

/// <summary>All promotions of one answer; none when the answer has no list.</summary>
public sealed class BannerDataList : IJsonRecord
{
    public List<BannerData>? list;
}

/// <summary>A day, as a time service tells it.</summary>
public sealed class TimeData : IJsonRecord
{
    public int year;
    public int month;
    public int day;
}
