namespace Bopster;

/// <summary>Songs that are opened by watching advertisements, one at a time; each also lets the player sing the song once.</summary>
internal static class SongUnlock
{
    /// <summary>The song can be sung without a card. A song of the player's own always can, whatever song its stage belongs to.</summary>
    public static bool IsOpen(Song song) => LevelController.ins!.customSongData is not null || song.IsOpen();

    public static void ShowRemaining(Song song, Text? count) => ShowRemaining(Remaining(song, KeyOf(song)), count);

    /// <summary>"x2": how many advertisements are still missing.</summary>
    public static void ShowRemaining(int missing, Text? count)
    {
        count?.Content = "x" + missing;
        count?.Get<MissingCards>()?.Tell(missing);
    }

    /// <summary>How many advertisements are still missing. It may be below zero.</summary>
    /// <param name="recordKey">Under which the song's cards are counted.</param>
    public static int Remaining(Song song, string recordKey) => song.unlock ? 0 : CostOf(song) - GameStatic.ins!.getNumberAdsOfSong(recordKey);

    /// <summary>All cards of a song. The first song is the cheapest.</summary>
    public static int CostOf(Song song) =>
        song.IsOnline ? song.costAds : GameStatic.ins!.getNumberAdsNeedToUnLock(GameStatic.ins.getTotalNumberSongUnlock());

    /// <summary>Shows an advertisement, counts it for the song, and then lets the song be played.</summary>
    public static void Watch(Song song, Action play) => AdsManager.ins?.ShowRewardedAd(
        () =>
        {
            Count(song.id, KeyOf(song), CostOf(song));
            Analytics.Design("FreePlay:WatchAds:" + song.id);
            play();
        },
        Notices.TellNoAds,
        null,
        true,
        gift: Remaining(song, KeyOf(song)) <= 1 ? song.songName : null);

    /// <summary>Counts one card for a song, which opens when that was the last one missing. True when it is open now.</summary>
    public static bool Count(string songId, string recordKey, int cost)
    {
        var state = GameStatic.ins!;
        int watched = state.getNumberAdsOfSong(recordKey) + 1;
        state.setNumberAdsOfSong(recordKey, watched);
        if (watched < cost)
        {
            return false;
        }

        state.setSongStatus(recordKey, 1);
        state.setLastSongsUnlock(songId);
        state.countTotalNumberSongUnlock();
        ToastManager.Instance.showToast("Unlock song success!");
        return true;
    }

    public static string KeyOf(Song song) => LevelController.ins!.GetSongIdKey(song.id);
}
