namespace Bopster;

/// <summary>For a won song, and a surprise: nobody hears of it before.</summary>
public sealed class HiddenAchievement : BaseAchievement
{
    public override bool Show => Collected;

    public override bool Match(IActivity? activity) => IsWonSong(activity) && CollectWhenMet(activity);
}

/// <summary>For a lost song, the tutorial too.</summary>
public sealed class LostGameAchievement : BaseAchievement
{
    public bool show = true;

    public override bool Show => show;

    public override bool Match(IActivity? activity) => activity is GameOverActivity && CollectWhenMet(activity);
}
