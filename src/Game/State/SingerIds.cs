namespace Bopster;

/// <summary>The ids that stand for "nothing chosen" in the player's choice of singers, stage and notes. Each is a real asset.</summary>
public static class SingerIds
{
    public const string DefaultPlayer = "pip";
    public const string DefaultOpponent = "default-op";
    public const string DefaultCompanion = "default-gf";
    public const string DefaultStage = "default-map";
    public const string DefaultNotes = "default-note";
}
