namespace Bopster;

// What the game's design names in this room and nothing needs.

public sealed partial class BoxBase
{
    /// <summary>Scoring units of the note: one for a tap, one for each note length that was held.</summary>
    public int TotalTouchedNotes => IsLongNote() ? (int)MathF.Ceiling(heldLength / GameSettings.NOTE_SIZE) : 1;
}

public static partial class ActiveBoostFlags
{
    public static bool speedDownActive
    {
        get => IsActive(BoostType.SpeedDown);
        set => Set(BoostType.SpeedDown, value);
    }

    public static bool speedUpActive
    {
        get => IsActive(BoostType.SpeedUp);
        set => Set(BoostType.SpeedUp, value);
    }
}

public partial class MusicController
{
    public virtual float GetTotalTimePlay() => totalTimePlay;
}
