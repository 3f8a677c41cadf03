namespace Bopster;

/// <summary>A song that is played with the slingshot; locks, cards and best scores of this list are its own.</summary>
public sealed class ShottingGameSongUI : SongUI
{
    protected override GameMode ModeToPlay => GameMode.FreePlayShottingGame;

    // The statistics know the cards by this spelling.
    protected override string WatchEventOf(string songId) => "ShottingGameFreePlay:WatchAds:" + songId;
}
