namespace Bopster;

/// <summary>What a stage demands at each difficulty. -1 means that the stage doesn't say.</summary>
public sealed class MapDataConfig
{
    /// <summary>Factor of <see cref="MapData.enemyDamage"/>, and of what the stage's clips take.</summary>
    public float bfDamageReceivedRatioEasy;
    public float bfDamageReceivedRatioNormal = 1;
    public float bfDamageReceivedRatioHard = 1;

    /// <summary>Seconds after the end of a player's note in which the next one is left out.</summary>
    public float minTimeBetweenTwoNoteEasy = 0.2f;
    public float minTimeBetweenTwoNoteNormal = -1;
    public float minTimeBetweenTwoNoteHard = -1;

    /// <summary>The same for notes with the same tag, counted from the start of the one before.</summary>
    public float minTimeBetweenTwoSpecialNoteEasy = -1;
    public float minTimeBetweenTwoSpecialNoteNormal = -1;
    public float minTimeBetweenTwoSpecialNoteHard = -1;

    public float maxHealthEasy = -1;
    public float maxHealthNormal = -1;
    public float maxHealthHard = -1;

    /// <summary>Health lost for a missed note and for a press on an empty lane.</summary>
    public float damageReceivedWhenMissNoteEasy = -1;
    public float damageReceivedWhenMissNoteNormal = -1;
    public float damageReceivedWhenMissNoteHard = -1;
}
