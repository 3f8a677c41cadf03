namespace Bopster;

/// <summary>A song that is played with the slingshot; locks, cards and best scores of this list are its own.</summary>
public sealed class ShottingGameSongUI : SongUI
{
    protected override string WatchEventOf(string songId) => "ShottingGameFreePlay:WatchAds:" + songId;

    protected override void StartSong()
    {
        TakeChoices();
        LevelController.ins!.StartGame(GameMode.FreePlayShottingGame, songID, false);
        BeginStart();
        Analytics.Design("ShootingGameFreePlay:PlaySong:" + songID);
    }
}
