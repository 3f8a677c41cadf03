namespace Bopster.Game.Tests.Songs;

public sealed class LevelControllerTests : IDisposable
{
    private readonly GameRun run = new();

    private static LevelController Level => LevelController.ins!;

    public LevelControllerTests()
    {
        Level.songData = Catalogue();
        Level.PrepareListSong();
    }

    [Fact]
    public void AStoryOpensItsWeeksOneAfterAnother()
    {
        Level.StartGame(GameMode.StoryMode, "", false);
        Assert.Equal("a1", Level.GetCurrentSong().id);

        Assert.Equal("a2", Finish(500));
        Assert.Equal(0, LevelController.GetCurrentWeekUnlock());
        Assert.Equal("b1", Finish(300));
        Assert.Equal((1, 1), (LevelController.GetCurrentWeekUnlock(), Level.currentWeek));
        Assert.Equal((800, 800), (Level.currentScore, Level.weekScore));
        Assert.Equal("b2", Finish(100));
        Assert.Equal((900, 100), (Level.currentScore, Level.weekScore));
        Assert.Equal("c1", Finish(100));
        Assert.Null(Finish(100));
        Assert.Equal(3, LevelController.GetCurrentWeekUnlock());

        // Weeks that come later are opened one after another too, however often the end has been sung.
        Assert.Null(Level.NextSong());
        Assert.Equal(3, LevelController.GetCurrentWeekUnlock());

        Assert.Equal((1100, 800, 200, 100), (High("mode-story"), High("week-0"), High("week-1"), High("week-2")));
        Assert.True(Level.IsWeekUnlockHardMode(GameMode.StoryMode, 0));
        Assert.True(Level.IsSongUnlockHardMode(GameMode.FreePlay, "a1"));
        Assert.False(Level.IsWeekUnlockHardMode(GameMode.StoryModeNoteUp, 0));
        Assert.False(Prefs.Has("high_score_a1"));
    }

    [Theory]
    [InlineData(GameMode.StoryMode, 500)]
    [InlineData(GameMode.FreePlay, 0)]
    public void OnlyAStoryTakesItsPointsIntoTheNextSong(GameMode mode, int points)
    {
        Level.StartGame(mode, "a1", false);
        Assert.Equal("a2", Finish(500));
        Level.BeginSong();
        Assert.Equal(points, Level.currentScore);
    }

    /// <summary>The window may be closed on the result, before the player goes on, or later.</summary>
    [Theory]
    [InlineData(GameMode.StoryMode, "", false)]
    [InlineData(GameMode.StoryMode, "", true)]
    [InlineData(GameMode.StoryModeNoteUp, "note-up", false)]
    public void AClearedWeekHasOpenedTheNextOneWheneverTheGameIsClosed(GameMode mode, string story, bool goesOn)
    {
        Level.OpenRecords(story);
        Level.StartGame(mode, "", false);
        Finish(100);
        Level.EndSong();
        Level.AddScore(100);
        Assert.True(Level.CanUnlockNextWeek());
        if (goesOn)
        {
            Level.NextSong();
        }

        run.Dispose();
        for (int launch = 0; launch < 2; launch++)
        {
            using GameRun next = new(preferences: run.Preferences);
            Assert.Equal((GameMode.FreePlay, ""), (Level.gameMode, Level.eventId));
            Level.OpenRecords(story);
            Level.SetGameMode(mode);
            Assert.Equal(1, LevelController.GetCurrentWeekUnlock());
        }
    }

    [Fact]
    public void ATriedWeekOpensNothingAndEndsWithItsLastSong()
    {
        Level.currentWeek = 1;
        Level.StartGame(GameMode.StoryMode, "", isTryWeek: true);

        Assert.Equal("b2", Finish(10));
        Assert.Null(Finish(10));
        Assert.Equal(0, LevelController.GetCurrentWeekUnlock());
        Assert.False(Prefs.Has("earned-week"));
        Assert.Equal("b1", Level.ReplaySong().id);
    }

    [Fact]
    public void AWeekOfTheStoryIsClearedWhateverTheMenuHasShownSince()
    {
        Level.currentWeek = 2;
        Level.StartGame(GameMode.StoryMode, "a2", false);
        Level.EndSong();

        Assert.True(Level.IsWeekUnlockHardMode(GameMode.StoryMode, 0));
        Assert.False(Level.IsWeekUnlockHardMode(GameMode.StoryMode, 2));
        Assert.Equal("a1", Level.ReplaySong().id);
    }

    [Fact]
    public void TheOrderOfTheWeeksStaysTheSameHoweverOftenItIsApplied()
    {
        GameSettings.WEEK_ORDER = 21;
        Level.StartGame(GameMode.FreePlay, "a2", false);

        for (int i = 0; i < 3; i++)
        {
            Level.PrepareListSong();
            Assert.Equal(["b1:0", "b2:0", "a1:1", "a2:1", "free:1", "c1:2"], Level.listSong.Select(s => $"{s.id}:{s.week}"));
            Assert.Equal("a2", Level.GetCurrentSong().id);
        }
    }

    [Fact]
    public void EachModeHasItsOwnListAndKeepsTheChosenSongWhereItCan()
    {
        Level.StartGame(GameMode.FreePlay, "c1", false);

        Level.SetGameMode(GameMode.FreePlayNoteUp);
        Assert.Equal(["a1", "a2", "free", "b1", "c1"], Level.listSong.Select(s => s.id));
        Assert.Equal("c1", Level.GetCurrentSong().id);
        Level.SetGameMode(GameMode.StoryModeNoteUp);
        Assert.Equal(["a1", "a2", "b1", "c1"], Level.listSong.Select(s => s.id));
        Level.SetGameMode(GameMode.FreePlay);
        Level.ChangeListSongWeek("week-b:c1,nothing,a1");
        Assert.Equal(["a1", "a2", "free", "c1", "a1", "c1"], Level.listSong.Select(s => s.id));
        Level.ChangeListSongWeek("all:b2,a1");
        Assert.Equal(["b2", "a1"], Level.listSong.Select(s => s.id));
        Assert.Equal("a1", Level.GetCurrentSong().id);
    }

    [Fact]
    public void OnlyAClearOnNormalOpensHardModeAndEachModeKeepsItsOwn()
    {
        foreach (var (mode, key) in (ReadOnlySpan<(GameMode, string)>)
            [(GameMode.FreePlay, "a1"), (GameMode.SkyrailFreePlay, "-2bopstera1"), (GameMode.FreePlayShottingGame, "shotting-a1"), (GameMode.TwoBopster, "a1-2bopster")])
        {
            Level.StartGame(mode, "a1", false);
            Level.gameDifficultMode = DifficultyMode.hard;
            Level.EndSong();
            Assert.False(Level.IsSongUnlockHardMode(mode, "a1"));
            Level.gameDifficultMode = DifficultyMode.normal;
            Level.EndSong();
            Assert.True(Level.IsSongUnlockHardMode(mode, "a1"));
            Assert.Equal(1, Prefs.GetInt(key + "-hard-mode-unlock"));
        }

        Assert.True(Level.IsSongUnlockHardMode(GameMode.Challenge, "b1"));
    }

    [Fact]
    public void AnOwnSongLeavesNoTraceOnTheSongWhoseStageItUses()
    {
        Level.StartGame(GameMode.FreePlay, "a1", false);
        Level.customSongData = new BeatAnalysis();

        Level.EndSong();
        Level.AddScore(5000);
        Assert.Equal("a1", Level.ReplaySong().id);
        Assert.NotNull(Level.customSongData);
        Assert.Null(Level.NextSong());

        Assert.Equal("a1", Level.GetCurrentSong().id);
        Assert.False(Prefs.Has("high_score_a1"));
        Assert.False(Level.IsSongUnlockHardMode(GameMode.FreePlay, "a1"));
    }

    [Fact]
    public void AnEventHasItsOwnSongsWeeksAndRewardsAndEndsEachWeekByItself()
    {
        run.Data.WriteText("event.json", """
            { "event": { "id": "regatta", "name": "The Regatta" }, "weeks": [
              { "id": "calm", "title": "Calm", "singer": "Brine", "songs": [ { "id": "b1" }, { "id": "a1" } ],
                "rewards": [ { "type": "arrowTheme", "id": "paper", "name": "Paper lanterns", "icon": "singers/pip/icon" } ] },
              { "id": "storm", "title": "Storm", "singer": "Juno", "difficulty": "hard", "songs": [ { "id": "b1" } ] } ] }
            """);
        Level.eventSongData = SongCatalogueLoader.Read(run.Data, "event");

        var regatta = Level.eventSongData!.eventData!;
        Assert.Equal(("Storm", DifficultyMode.hard), (regatta.GetWeekSetting(1)!.weekName, regatta.GetWeekSetting(1)!.hardMode));
        Assert.NotNull(Assert.Single(regatta.GetWeekReward(0)).rewardIcon);
        regatta.ClaimReward(0);
        Assert.Equal(1, Prefs.GetInt("NOTE-UnlockCharacterpaper"));

        Level.EnterEventMode();
        Level.StartGame(GameMode.EventMode, "", false);
        Assert.Equal("a1", Finish(10));
        Assert.Null(Finish(10));
        Level.currentWeek = 1;
        Level.StartGame(GameMode.EventMode, "b1", false);
        Assert.Equal((2, 1), (Level.currentSongId, Level.GetCurrentSong().week));
        Assert.Equal(10, High("regattab1"));
        Level.QuitEventMode();
        Assert.Equal("", Level.eventId);
        Assert.Equal(0, High("mode-story"));
    }

    public void Dispose() => run.Dispose();

    private static string? Finish(int score)
    {
        Level.EndSong();
        Level.AddScore(score);
        return Level.NextSong()?.id;
    }

    private static int High(string key) => Prefs.GetInt("high_score_" + key);

    private static SongData Catalogue() => new()
    {
        listSong =
        [
            new() { id = "a1", week = 0, weekId = "week-a" },
            new() { id = "a2", week = 0, weekId = "week-a" },
            new() { id = "free", week = 0, weekId = "week-a", isFreePlayOnly = true },
            new() { id = "b1", week = 1, weekId = "week-b" },
            new() { id = "b2", week = 1, weekId = "week-b", hasNoteUpMode = false },
            new() { id = "c1", week = 2, weekId = "week-c" },
        ],
    };
}
