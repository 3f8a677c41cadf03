namespace Bopster;

/// <content>What works on the songs of the current game mode, in their order: look-ups, unlocks, prices, and whether a song is there to be played.</content>
public sealed partial class GameStatic
{
    private static List<Song> Songs => LevelController.ins?.listSong ?? [];

    public Song? getSongByID(string songId) => Songs.Find(s => s.id == songId);

    public Song? getNextSong(string songId)
    {
        int at = Songs.FindIndex(s => s.id == songId);
        return at >= 0 && at + 1 < Songs.Count ? Songs[at + 1] : null;
    }

    public Song? getPreviousSong(string songId)
    {
        int at = Songs.Count > 1 ? Songs.FindIndex(1, s => s.id == songId) : -1;
        return at > 0 ? Songs[at - 1] : null;
    }

    /// <summary>The place just before the first locked song; 0 when that is the first one or none is locked.</summary>
    public int getFirstSongLock() => Math.Max(0, Songs.FindIndex(s => !s.IsOpen()) - 1);

    /// <param name="recordKey">The song's key in the mode that it is unlocked for.</param>
    /// <param name="flag">Has no effect.</param>
    public void UnlockSong(string recordKey, bool flag)
    {
        setSongStatus(recordKey, 1);
        setLastSongsUnlock(recordKey);
        countTotalNumberSongUnlock();
    }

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
