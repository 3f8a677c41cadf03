namespace Bopster;

/// <content>How fast the notes travel, and the container that carries them.</content>
public partial class GameController
{
    /// <summary>World units a second.</summary>
    public float boxSpeed;
    public float baseBoxSpeed;

    /// <summary>Seconds from a note's appearance to the perfect line.</summary>
    public float timeMoving = 1;
    public float distanceMoving;
    public float gameSpeed = 1;

    /// <summary>The notes' speed before events and tweens of the play.</summary>
    private float StandardSpeed =>
        (baseBoxSpeed + musicController.levelData.speedOffset) * SpeedMultiple * ActiveBoostFlags.GetSpeedFactor();

    private static float SpeedMultiple =>
        LevelController.ins is { } level ? level.GetCurrentSong().GetSpeedMultiple(level.gameDifficultMode) : 1;

    /// <summary>Speed of the notes in shares of the common one.</summary>
    public float GetSpeedRate() => boxSpeed / baseBoxSpeed;

    public void resetSpeed()
    {
        Tween.Stop(boxsContainer);
        ChangeSpeed(StandardSpeed);
        Log.Info($"resetSpeed :: {boxSpeed} - timeMoving :: {timeMoving} - distanceMoving :: {distanceMoving}--- speed multiple : {SpeedMultiple}");
    }

    /// <summary>Lets all notes, also those under way and in hand, travel with another speed; each still arrives on time.</summary>
    public void ChangeSpeed(float speed)
    {
        if (!(speed > 0))
        {
            Log.Warning($"Notes can't travel with a speed of {speed}.");
            return;
        }

        boxSpeed = speed;
        timeMoving = distanceMoving / speed;
        FollowSong();
        RepositionBoxes();
    }

    /// <summary>Puts the container where the song time wants it.</summary>
    public virtual void MoveBoxsContainer()
    {
        lanes.Move(boxSpeed * elapsedMovingTime);
        upperLanes?.Move(boxSpeed * elapsedMovingTime);
    }

    /// <summary>Puts container and notes where speed and song time want them.</summary>
    public virtual void RepositionBoxes()
    {
        MoveBoxsContainer();
        foreach (var box in Notes)
        {
            box.Transform.LocalY = HeightInContainer(box.noteStartTime, box.side);
            box.Rescale(LengthAtSpeed(box));
        }
    }

    // A held note stays one, however slow the notes are.
    private float LengthAtSpeed(BoxBase box) =>
        box.IsLongNote() ? Math.Max(box.midiLengthNote * boxSpeed, DEFAULT_BOX_SIZE_OF_NOTE_SINGLE) : box.sizeY;
}
