namespace Bopster;

/// <summary>What a reward unlocks.</summary>
public enum RewardType
{
    MyCharacter = 0,
    GirlFriend = 1,
    OpponentCharacter = 2,
    ArrowTheme = 3,
}
