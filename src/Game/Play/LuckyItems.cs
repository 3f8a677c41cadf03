namespace Bopster;

public enum LuckyItemType
{
    /// <summary>Comes by chance.</summary>
    LuckyStar = 0,

    /// <summary>Comes once for the boost of that name.</summary>
    LuckyStarItemBoost = 1,
}

/// <summary>Items that float over the lanes and help the player while they act. A play without them has the plain rules.</summary>
public interface ILuckyItems
{
    /// <summary>Lets a press take the item under it; false when there is none.</summary>
    bool HandleTouch(Vector3 point, bool isUpward);

    bool IsNotLoseHpWhenTouchWrong();

    bool IsNotLoseHpWhenMissNote();

    float GetScoreBoost();

    /// <summary>Asks for an item; chance and limits decide.</summary>
    void GenerateLuckyItem(LuckyItemType type);

    /// <summary>A play begins: nothing has come yet, and nothing helps.</summary>
    void Reset();
}
