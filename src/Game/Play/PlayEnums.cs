namespace Bopster;

/// <summary>What a play is doing.</summary>
public enum GameState
{
    /// <summary>Loading, or waiting in the countdown.</summary>
    PREPARING = 0,
    PLAYING = 1,
    PAUSE = 2,

    /// <summary>Health ran out.</summary>
    GAME_OVER = 3,

    /// <summary>The song is over, or the play is being left.</summary>
    PRE_GAME_OVER = 4,

    /// <summary>The tutorial waits until the player acts; touches count.</summary>
    PAUSE_TUTORIAL = 5,
}

/// <summary>How well a note was hit.</summary>
public enum BoxState
{
    PERFECT = 0,
    GOOD = 1,
    COOL = 2,
    BAD = 3,
}

public enum GameResultType
{
    WIN = 0,
    LOSE = 1,
    CHALLENGE_BROKEN = 2,
}
