namespace Bopster;

/// <summary>A song for two: before it begins they choose who sings whom.</summary>
public sealed class TwoBopsterSongUI : SongUI
{
    protected override GameMode ModeToPlay => GameMode.TwoBopster;

    /// <summary>Starts the battle with the sides that were chosen.</summary>
    public void StartPlaySong() => base.StartSong();

    protected override void StartSong() => TwoBopsterSongUIDetail.ins!.Show(this);
}
