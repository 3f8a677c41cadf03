namespace Bopster;

/// <summary>Songs that are opened by watching advertisements, one at a time; each also lets the player sing the song once.</summary>
internal static class SongUnlock
{
    /// <summary>In these modes songs are opened one by one; in the others a song that can be played is open.</summary>
    public static bool IsUsedIn(GameMode mode) =>
        mode is GameMode.FreePlay or GameMode.SkyrailFreePlay or GameMode.FreePlayShottingGame or GameMode.FreePlayNoteUp;

    /// <summary>The song can be sung without a card. A song of the player's own always can, whatever song its stage belongs to.</summary>
    public static bool IsOpen(Song song) => LevelController.ins!.customSongData is not null || song.IsOpen(KeyOf(song));

    /// <summary>"x2": how many advertisements are still missing. It may be below zero.</summary>
    public static string RemainingText(Song song) =>
        "x" + (song.unlock ? 0 : CostOf(song) - GameStatic.ins!.getNumberAdsOfSong(KeyOf(song)));

    /// <summary>All cards of a song. The first song is the cheapest.</summary>
    public static int CostOf(Song song) =>
        song.IsOnline ? song.costAds : GameStatic.ins!.getNumberAdsNeedToUnLock(GameStatic.ins.getTotalNumberSongUnlock());

    /// <summary>Shows an advertisement, counts it for the song, and then lets the song be played.</summary>
    public static void Watch(Song song, Action play) => AdsManager.ins?.ShowRewardedAd(
        () =>
        {
            Count(song);
            play();
        },
        Notices.TellNoAds,
        null,
        true);

    private static void Count(Song song)
    {
        var state = GameStatic.ins!;
        string key = KeyOf(song), id = song.id;
        int watched = state.getNumberAdsOfSong(key) + 1;
        int cost = CostOf(song);
        state.setNumberAdsOfSong(key, watched);
        if (cost <= watched)
        {
            state.setSongStatus(key, 1);
            state.setLastSongsUnlock(id);
            state.countTotalNumberSongUnlock();
            ToastManager.Instance.showToast("Unlock song success!");
        }

        Analytics.Design("FreePlay:WatchAds:" + id);
    }

    private static string KeyOf(Song song) => LevelController.ins!.GetSongIdKey(song.id);
}
