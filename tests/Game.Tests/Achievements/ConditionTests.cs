using System.Text;

namespace Bopster.Game.Tests.Achievements;

public sealed class ConditionTests : IDisposable
{
    private readonly GameRun run = new GameRun().WithKnownContent();

    public void Dispose() => run.Dispose();

    [Theory]
    [InlineData("< 5", 4, true, false)]
    [InlineData("< 5", 5, false, true)]
    [InlineData("< 5", 6, false, true)]
    [InlineData("= 5", 4, false, false)]
    [InlineData("= 5", 5, true, false)]
    [InlineData("= 5", 6, false, true)]
    [InlineData("> 5", 4, false, false)]
    [InlineData("> 5", 5, false, false)]
    [InlineData("> 5", 6, true, false)]
    public void ACountIsMetIsBrokenAndIsShown(string limit, int count, bool isMet, bool isBroken)
    {
        MatchRecorder record = new() { PerfectCount = count, GoodCount = count, CoolCount = count, MissCount = count, Score = count };
        foreach (var (member, label) in new[] { ("perfect", "Perfect"), ("good", "Good"), ("cool", "Cool"), ("misses", "Miss"), ("score", "Score") })
        {
            var filter = Read($$"""{ "{{member}}": "{{limit}}" }""");
            var checker = (IChallengeChecker)filter;
            FinishedSongContext end = new(record);
            string line = $"<color={(isMet ? "#00FF00" : "#FF0000")}>{label} {limit}: {count}</color>";
            Assert.Equal((isMet, isBroken, line, line), (filter.Match(end), checker.IsBroke(record), checker.LiveUpdate(record), checker.EndUpdate(end)));
            Assert.Equal($"{label} <color=#FF0000>{limit[0]}</color> 5", filter.Description);
            Assert.False(filter.Match(new GameSessionMessage(record)));
        }
    }

    [Theory]
    [InlineData("""{ "accuracy": "> 97.5" }""", 97.5f, 2, false, "Accuracy > 97.5%: 97.5%", "Accuracy > 97.5: 97.5")]
    [InlineData("""{ "accuracy": "> 97.5" }""", 97.51f, 2, true, "Accuracy > 97.5%: 97.51%", "Accuracy > 97.5: 97.51")]
    [InlineData("""{ "top": 11 }""", 90f, 10, true, "11% of top players", "11% of top players")]
    [InlineData("""{ "top": 11 }""", 90f, 11, false, "11% of top players", "11% of top players")]
    [InlineData("""{ "top": 1 }""", 90f, 1, true, "1% of top players", "1% of top players")]
    [InlineData("""{ "top": 1 }""", 90f, 2, false, "1% of top players", "1% of top players")]
    public void WhatCanStillChangeIsNeverBroken(string condition, float accuracy, int top, bool isMet, string live, string end)
    {
        var filter = Read(condition);
        var checker = (IChallengeChecker)filter;
        MatchRecorder record = new() { Accuracy = accuracy, Rating = top };
        Assert.Equal((isMet, false), (filter.Match(new FinishedSongContext(record)), checker.IsBroke(record)));
        Assert.Contains(live, checker.LiveUpdate(record), StringComparison.Ordinal);
        Assert.Equal($"<color={(isMet ? "#00FF00" : "#FF0000")}>{end}</color>", checker.EndUpdate(new(record)));
    }

    /// <summary>Its record counts no notes, which would look like the finest singing.</summary>
    [Theory]
    [InlineData("""{ "misses": "= 0" }""")]
    [InlineData("""{ "perfect": "= 0" }""")]
    [InlineData("""{ "accuracy": "< 101" }""")]
    [InlineData("""{ "top": 1 }""")]
    public void ABattleMeetsNoConditionOnSingleNotes(string condition)
    {
        var filter = Read(condition);
        Assert.True(filter.Match(new FinishedSongContext(new())));
        Assert.False(filter.Match(new FinishedSongContext(new DuelSessionRecord())));
    }

    [Theory]
    [InlineData("""{ "mode": "storyMode" }""", true)]
    [InlineData("""{ "mode": "freePlay" }""", false)]
    [InlineData("""{ "difficulty": "hard" }""", true)]
    [InlineData("""{ "lanes": 2 }""", true)]
    [InlineData("""{ "lanes": 3 }""", false)]
    [InlineData("""{ "playedOn": { "day": "sunday", "from": 18, "to": 22 } }""", true)]
    [InlineData("""{ "playedOn": { "day": "sunday", "from": 18, "to": 21 } }""", false)]
    [InlineData("""{ "playedOn": { "day": "saturday", "from": 18, "to": 22 } }""", false)]
    [InlineData("""{ "song": "noodle-neon" }""", true)]
    [InlineData("""{ "song": 6 }""", true)]
    [InlineData("""{ "song": 5 }""", false)]
    [InlineData("""{ "week": "night-market" }""", true)]
    [InlineData("""{ "week": 2 }""", true)]
    [InlineData("""{ "week": 1 }""", false)]
    [InlineData("""{ "event": "lamp-lit" }""", false)]
    public void APlayHasItsPlaceAndTime(string condition, bool isMet)
    {
        MatchRecorder record = new()
        {
            GameMode = GameMode.StoryMode, Difficulty = DifficultyMode.hard, Date = new DateTime(2026, 12, 27, 22, 59, 0),
            SongId = "noodle-neon", WeekId = "night-market", Week = 2,
        };
        record.OnPressedLane(3);
        record.OnPressedLane(0);
        record.OnPressedLane(3);
        Assert.Equal(isMet, Read(condition).Match(new FinishedSongContext(record)));
    }

    [Fact]
    public void AStoryWeekIsWonSongBySongAndAPoorReplayTakesOneBack()
    {
        var condition = Read("""{ "storyWeek": { "week": "observatory", "misses": "< 5" } }""");
        Assert.False(Sing("wind-up-the-sky"));
        Assert.False(Sing("half-past-comet"));
        Assert.False(Sing("ninety-nine-stairs", misses: 5));
        Assert.True(Sing("ninety-nine-stairs"));

        Assert.False(Sing("half-past-comet", misses: 5));
        Assert.False(Sing("ninety-nine-stairs"));

        // Neither of these is the story.
        Assert.False(Sing("half-past-comet", mode: GameMode.StoryModeNoteUp));
        Assert.False(Sing("half-past-comet", isTry: true));
        Assert.False(Sing("ninety-nine-stairs"));
        Assert.False(Sing("half-past-comet"));
        Assert.True(Sing("ninety-nine-stairs"));

        bool Sing(string song, int misses = 4, GameMode mode = GameMode.StoryMode, bool isTry = false) => condition.Match(new FinishedSongContext(new()
        {
            SongId = song, WeekId = "observatory", Week = 3, IsClearWeek = song == "ninety-nine-stairs", MissCount = misses, GameMode = mode, IsTryWeek = isTry,
        }));
    }

    [Fact]
    public void AWeekIsEndedWithMissesEvenWhereABadgeAsksForFew()
    {
        BaseAchievementFilter ended = Read("""{ "storyWeek": { "week": "observatory" } }"""), hardlyMissed = Read("""{ "storyWeek": { "week": "observatory", "misses": "< 5" } }""");
        foreach (bool isLast in new[] { false, false, true })
        {
            FinishedSongContext sung = new(new() { SongId = "half-past-comet", WeekId = "observatory", Week = 3, IsClearWeek = isLast, MissCount = isLast ? 0 : 9, GameMode = GameMode.StoryMode });
            Assert.False(hardlyMissed.Match(sung));
            Assert.Equal(isLast, ended.Match(sung));
        }
    }

    [Fact]
    public void ACountStepsWhenAllIsMetAndNeedsItsOwner()
    {
        var condition = Read("""{ "counted": { "times": "= 2", "when": [{ "misses": "= 0" }, { "difficulty": "hard" }] } }""");
        FinishedSongContext good = new(new() { Difficulty = DifficultyMode.hard }), easy = new(new());
        Assert.Throws<InvalidOperationException>(() => condition.Match(good));
        condition.SetAchievementId("twice");
        Assert.Equal([false, false, true, false], new[] { good, easy, good, good }.Select(condition.Match));
        Assert.Equal((3, 2), (condition.Progress.Current, condition.Progress.Total));
    }

    private static BaseAchievementFilter Read(string condition) =>
        Assert.Single(Conditions.Read([DataFile.Parse<ConditionData>(Encoding.UTF8.GetBytes(condition))]));
}
