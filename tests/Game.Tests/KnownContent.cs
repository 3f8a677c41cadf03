namespace Bopster.Game.Tests;

/// <summary>
/// For tests that go by the order of songs or by what one song brings: their games have these songs and badges and no others, so that
/// who adds one breaks nothing here.
/// </summary>
internal static class KnownContent
{
    private static readonly string[] songs =
    [
        "tutorial", "hold-the-evening", "slow-freight", "harbour-hands", "last-crane-standing", "rain-check", "noodle-neon", "three-bowl-trick",
        "wind-up-the-sky", "half-past-comet", "ninety-nine-stairs", "round-the-bay",
    ];

    private static readonly string[] badges =
    [
        "one-more-song", "not-a-drop", "clear-as-a-bell", "good-enough-for-fish", "the-boat-had-left", "heavy-lifting", "above-the-waterline",
        "follow-that-light", "sharp-focus", "extra-noodles", "damp-matches", "you-live-here-now", "off-the-hook", "on-the-menu", "wide-awake",
        "once-around-the-world", "three-wheels-will-do", "sunday-best", "the-cat-went-to-bed", "everybody-saw-it", "look-a-gull", "bakers-dozen",
        "soup-helps", "the-crane-saw-nothing", "house-account", "just-looking", "it-rains-upwards", "it-takes-two", "dry-socks",
        "it-was-like-that-before", "somebody-said-dare",
    ];

    public static GameRun WithKnownContent(this GameRun run)
    {
        var level = LevelController.ins!;
        level.songData.listSong.RemoveAll(static song => !songs.Contains(song.id));
        level.PrepareListSong();
        var collection = AchievementCollection.Load();
        collection.allAchievements = [.. collection.allAchievements.Where(static badge => badges.Contains(badge.id))];
        return run;
    }
}
