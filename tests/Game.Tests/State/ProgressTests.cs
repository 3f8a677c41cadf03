/*
 * Checks that progress, flags and cached texts are written under fixed preference keys and read
 * back correctly. Play is the shared frame: it opens a SQLite database in a temporary folder,
 * starts a game on it, runs the given action and closes both. Because the database outlives each
 * call to Play, a test can reopen it afterwards and see what a restart would find. The banner test
 * uses its own GameRun instead, since it needs the run's clock and preferences.
 */
namespace Bopster.Game.Tests.State;

public sealed class ProgressTests : IDisposable
{
    /// <summary>
    /// xUnit builds a new instance for each test case, so each case has a folder and database of
    /// its own.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("progress").FullName;

    private string Database => Path.Combine(folder, "preferences.db");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void WhatThePlayerEarnedSurvivesARestart()
    {
        Play(progress =>
        {
            progress.UnlockSong("rain-check", false);
            progress.UnlockSong(GameStatic.MakeKeyForTwoBopsterMode("rain-check"), false);
            progress.UnlockSong(GameStatic.MakeKeyForSkyrailMode("rain-check"), false);
            progress.UnlockSong(GameStatic.MakeKeyForCharacterTestMode("rain-check", "pip"), false);
            Assert.True(GameStatic.saveHighScore("rain-check", 700));
            // A score is stored only if it beats the kept one: 699 is lower and 700 merely equal,
            // so both return false.
            Assert.False(GameStatic.saveHighScore("rain-check", 699));
            Assert.False(GameStatic.saveHighScore("rain-check", 700));
            // The value read back below is 3, not the 5 passed in.
            Assert.True(GameStatic.saveHighScoreStar("rain-check", 5));
            StorageRegistry.Instance.GetLoadoutStore().SetStoryWeekUnlock(2);
            LevelController.ins!.OpenRecords("note-up");
            StorageRegistry.Instance.GetLoadoutStore().SetNoteUpWeekUnlock(1);
            StorageRegistry.Instance.GetAchievementStore().Increment("first-song");
        });

        using SqlitePreferences kept = new(Database, new LogBook());
        (string Key, int Value)[] expected =
        [
            ("unlock_song_rain-check", 1),
            ("unlock_song_rain-check-2bopster", 1),
            ("unlock_song_-2bopsterrain-check", 1),
            ("unlock_song_ctest-pip-rain-check", 1),
            ("total_number_song_unlock", 4),
            ("high_score_rain-check", 700),
            ("high_score_star_rain-check", 3),
            ("current-week-unlock", 2),
            ("current-week-unlock_note-up", 1),
            ("AchievementCounterKey_first-song", 1),
        ];
        // Each expected key is looked up again and paired with its stored value, so a mismatch
        // shows the key along with the number.
        Assert.Equal(expected, expected.Select(e => (e.Key, kept.GetInt(e.Key))));
        // Four songs were unlocked, but this list names just two, in the order of unlocking and
        // separated by a comma.
        Assert.Equal("-2bopsterrain-check,ctest-pip-rain-check", kept.GetText("last_songs_unlock"));
    }

    /// <summary>Above 0, exactly 1 or anything but 0: each flag is read in its own way, and old saves hold them all.</summary>
    [Theory]
    [InlineData("unlock_song_x", 2, true)]
    [InlineData("favorite_song_x", 2, true)]
    [InlineData("tutorial", 2, false)]
    [InlineData("music", 2, false)]
    [InlineData("click_ads_7", -1, true)]
    [InlineData("is_show_hud", 2, true)]
    [InlineData("is_show_hud", -1, false)]
    [InlineData("BannerClickedKey_x", -1, false)]
    [InlineData("UnlockAllChallengeKey", 2, false)]
    public void FlagsAreReadAsTheyAlwaysWere(string key, int stored, bool expected) => Play(progress =>
    {
        // Writes the raw number straight to the preferences, since the point is how the readers
        // treat values such as 2 or -1.
        Prefs.SetInt(key, stored);
        var stores = StorageRegistry.Instance;
        // A key without an arm of its own falls through to the challenge store, so a new case
        // above needs a new arm here.
        bool read = key switch
        {
            "unlock_song_x" => progress.isSongUnlock("x"),
            "favorite_song_x" => progress.isFavoriteSong("x"),
            "tutorial" => GameStatic.isTutorial(),
            "music" => GameStatic.isMusicEnale(),
            "click_ads_7" => GameStatic.isClickAdsID(7),
            "is_show_hud" => SettingController.IsShowHUD,
            "BannerClickedKey_x" => stores.GetAdsBannerStore().IsBannerClicked("x"),
            _ => stores.GetChallengeStore().IsAllUnlocked(),
        };
        Assert.Equal(expected, read);
    });

    [Fact]
    public void DamagedTextsReadAsNothing() => Play(_ =>
    {
        // Broken off JSON, a literal null, and an array where an object is expected.
        foreach (string damaged in (string[])["{\"banners\":[", "null", "[]"])
        {
            Prefs.SetText("AdsBannersCacheKey", damaged);
            // The banner store answers damage with an expired collection, whereas getSongInfo
            // below answers with null.
            Assert.True(StorageRegistry.Instance.GetAdsBannerStore().LoadBannerCollection().Expired);
            Prefs.SetText("song_info_x", damaged);
            Assert.Null(GameStatic.getSongInfo("x"));
        }
    });

    [Fact]
    public void ABannerCollectionIsKeptWholeForADay()
    {
        using GameRun run = new();
        var store = StorageRegistry.Instance.GetAdsBannerStore();
        store.SaveBannerCollection(new CloudAdsBannerCollection
        {
            banners = [new RawCloudAdsBanner { id = "b1", text = "Đêm", gamePackageIds = ["p"] }],
            bannerOrders = ["b1"],
        });
        string text = run.Preferences.GetText("AdsBannersCacheKey")!;
        // The stored form is fixed to the letter: fields in this order, nulls written out and
        // letters beyond ASCII escaped.
        Assert.StartsWith("{\"banners\":[{\"id\":\"b1\",\"adsId\":null,\"text\":\"\\u0110\\u00EAm\"", text, StringComparison.Ordinal);
        Assert.DoesNotContain("Expired", text, StringComparison.Ordinal);

        var loaded = store.LoadBannerCollection();
        Assert.Equal("Đêm", loaded.banners![0].text);
        Assert.False(loaded.Expired);
        // The clock moves 86,400 seconds and the same loaded object turns expired, so Expired is
        // worked out when it is read and not when the collection is loaded.
        run.Clock.Seconds += TimeSpan.FromDays(1).TotalSeconds;
        Assert.True(loaded.Expired);
    }

    /// <summary>
    /// Locals are disposed in reverse order, so the game ends before its database closes. Both are
    /// closed when Play returns, and the caller may then open the file again.
    /// </summary>
    private void Play(Action<GameStatic> action)
    {
        using SqlitePreferences preferences = new(Database, new LogBook());
        using GameRun run = new(preferences: preferences);
        action(run.Add<GameStatic>());
    }
}
