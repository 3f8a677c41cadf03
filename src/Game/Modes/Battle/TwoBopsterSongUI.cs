namespace Bopster;

/// <summary>A song for two: before it begins they choose who sings whom.</summary>
public sealed class TwoBopsterSongUI : SongUI
{
    protected override string StatisticsName => "TwoBopsterFreePlay";

    /// <summary>Starts the battle with the sides that were chosen.</summary>
    public void StartPlaySong()
    {
        TakeChoices();
        LevelController.ins!.StartGame(GameMode.TwoBopster, songID, false);
        BeginStart();
    }

    protected override void StartSong() => TwoBopsterSongUIDetail.ins!.Show(this);
}
