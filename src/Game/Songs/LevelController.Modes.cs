namespace Bopster;

/// <content>The ways in which a song can be played.</content>
public sealed partial class LevelController
{
    public enum GameMode
    {
        FreePlay = 0,
        StoryMode = 1,
        EventMode = 2,
        Challenge = 3,
        SkyrailFreePlay = 4,
        FreePlayShottingGame = 5,
        CharacterTest = 6,
        FreePlayNoteUp = 7,
        StoryModeNoteUp = 8,
        TwoBopster = 9,
    }

    public enum DifficultyMode
    {
        easy = 0,
        normal = 1,
        hard = 2,
    }

    /// <summary>Where the notes travel.</summary>
    public enum NoteDirection
    {
        UP_TO_DOWN = 0,
        DOWN_TO_UP = 1,
    }
}
