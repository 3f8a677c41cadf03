namespace Bopster;

/// <summary>A buoy whose levels can't be won by singing.</summary>
public sealed class EmptyChallenge : BaseChallenge
{
    public override bool Match(IActivity? activity) => false;
}
