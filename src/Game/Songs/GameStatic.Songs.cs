namespace Bopster;

/// <content>What works on the songs of the current game mode, in their order: look-ups, unlocks, prices, and whether a song is there to be played.</content>
public sealed partial class GameStatic
{
    private static List<Song> Songs => LevelController.ins?.listSong ?? [];

    /// <summary>The place just before the first locked song; 0 when that is the first one or none is locked.</summary>
    public int getFirstSongLock() => Math.Max(0, Songs.FindIndex(s => !s.IsOpen()) - 1);

    /// <summary>The cards that the next song costs, after so many unlocked ones.</summary>
    public int getNumberAdsNeedToUnLock(int unlocked) =>
        PriceOf(GameSettings.ADS_UNLOCK_TABLE, unlocked) ?? GameSettings.ADS_TO_UNLOCK_SONG;

    private static int? PriceOf((int Threshold, int Price)[] table, int unlocked)
    {
        foreach (var (threshold, price) in table)
        {
            if (threshold > unlocked)
            {
                return price;
            }
        }

        return null;
    }
}
