using Bopster.Game.Tests.Menus;

namespace Bopster.Game.Tests.Achievements;

public class AchievementTests
{
    private static readonly MatchRecorder Tutorial = new() { SongId = Song.TutorialId, Score = 100, GameMode = GameMode.StoryMode, WeekId = "first-light" };

    /// <summary>The achievements of the game, with one of each kind: what is collected, what is only counted, and what a restart forgets.</summary>
    [Fact]
    public void OneEvening()
    {
        MemoryPreferences kept = new();
        using (var run = new GameRun(preferences: kept).WithKnownContent())
        {
            Assert.Empty(After(new FinishedSongActivity(Tutorial)));
            Assert.Empty(After(new FinishedSongActivity(new() { SongId = Song.TutorialId, GameMode = GameMode.Challenge })));
            Assert.Equal((1, 0), (Count("somebody-said-dare"), Count("the-cat-went-to-bed")));
            Assert.Equal(["soup-helps", "just-looking"], After(new GameOverActivity(new() { SongId = Song.TutorialId, IsWin = false })));
            Assert.Equal(["everybody-saw-it"], After(new ActionEventActivity(new() { eventId = "lamp-lit" })));
            Assert.Empty(After(new FinishedSongActivity(Win("noodle-neon", isWin: false))));
            Assert.Equal(["one-more-song", "look-a-gull", "bakers-dozen"], After(new FinishedSongActivity(Win("noodle-neon"))));
            Assert.Empty(After(new FinishedSongActivity(Win("noodle-neon"))));
            Assert.Equal((2, 2, 1), (Count("extra-noodles"), Count("the-cat-went-to-bed"), Count("house-account")));
            Assert.Empty(run.Errors);
        }

        using var next = new GameRun(preferences: kept).WithKnownContent();
        Assert.Equal((2, 0, 1), (Count("extra-noodles"), Count("the-cat-went-to-bed"), Count("house-account")));
        Assert.Equal(["above-the-waterline", "extra-noodles"], After(new FinishedSongActivity(Win("noodle-neon"))));
        Assert.Equal(3, Count("extra-noodles"));
    }

    /// <summary>All modes open with the first week, which has one song beside the tutorial.</summary>
    [Fact]
    public void TheFirstWeekAnnouncesTheModesThatAreSwitchedOn()
    {
        using var run = new GameRun(remote: new RemoteTable(new Dictionary<string, string> { ["OCHALLEGE"] = "0" })).WithKnownContent();
        LevelController.ins!.SetGameMode(GameMode.StoryMode);
        MatchRecorder last = new()
        {
            SongId = "hold-the-evening", WeekId = "first-light", GameMode = GameMode.StoryMode, IsClearWeek = true, PerfectCount = 1, MissCount = 1,
        };
        var collected = AchievementCollection.Load().Match(new FinishedSongActivity(last));
        Assert.Equal(
            ["TwoBopsterModeAchievement", "ShottingModeAchievement", "SkyrailModeAchievement", "NodeUpModeAchievement", "you-live-here-now"],
            collected.Select(static a => a.Id));
        Assert.Equal(["4 more ways to play", "You Live Here Now"], GeneralAchievement.Gather(collected).Select(static a => a.Title));
        Assert.Equal("Slingshot mode is unlocked", GeneralAchievement.Gather(collected[1..2])[0].Title);
    }

    /// <summary>The window may be closed while the stage still plays its closing scene. The notice waits for the result.</summary>
    [Theory]
    [InlineData(GameMode.FreePlay, true)]
    [InlineData(GameMode.StoryMode, true)]
    [InlineData(GameMode.TwoBopster, true)]
    [InlineData(GameMode.SkyrailFreePlay, true)]
    [InlineData(GameMode.CharacterTest, false)]
    public void WhatASongBringsIsKeptWhenItsMusicEnds(GameMode mode, bool isKept)
    {
        using GameRun run = new();
        run.Frame();
        LevelController.ins!.StartGame(mode, "noodle-neon", false);
        run.World.Scenes.Load(LevelController.GetSceneGameName());
        run.Until(() => GameController.THIS is { gameState: GameState.PLAYING } || Skip());
        run.Game.AddScore(5);
        run.Game.mapData.listEndAnimation = [run.Game.mapData.Object.AddChild("closing scene")];
        run.Game.EndSong();
        run.Frames(2);
        Assert.Equal((isKept, 0), (StorageRegistry.Instance.GetAchievementStore().IsCollected("one-more-song"), Notices()));
        run.Until(() => !isKept || Notices() > 0);

        int Notices() => run.World.Scenes.FindAll<AchievementNotificationItemController>().Count;

        static bool Skip()
        {
            GameController.THIS?.SkipAnimation();
            return false;
        }
    }

    /// <summary>The lamp is lit a moment after the music. Its badge is kept before, and told when it burns.</summary>
    [Fact]
    public void ABadgeForTheClosingSceneIsKeptWithTheOthersAndToldInItsMoment()
    {
        using GameRun run = new();
        run.Frame();
        AchievementCollection.Load().allAchievements =
        [
            .. AchievementCollection.Load().allAchievements,
            new GeneralAchievement
            {
                id = "three-lamps",
                filters = [new NoneVolatineCountableFilter { count = 3, compareModes = CompareMode.EQUALS, targets = [new ActionEventFilter { eventId = "lamp-lit" }] }],
            },
        ];
        LevelController.ins!.StartGame(GameMode.FreePlay, "ninety-nine-stairs", false);
        run.World.Scenes.Load(SceneController.SCENE_GAME);
        run.Until(static () => GameController.THIS is { gameState: GameState.PLAYING });
        run.Game.AddScore(5);
        run.Game.EndSong();
        run.Frames(2);
        Assert.True(StorageRegistry.Instance.GetAchievementStore().IsCollected("everybody-saw-it"));
        Assert.Empty(Told(run));
        run.Until(() => Told(run).Count > 0, within: 2);
        Assert.Equal(["everybody-saw-it"], Told(run));
        run.Until(() => run.World.Scenes.Active.Name == SceneController.SCENE_GAME_RESULT && Told(run).Count > 0);
        Assert.Contains("one-more-song", Told(run));
        Assert.DoesNotContain("everybody-saw-it", Told(run));
        Assert.Equal(1, Count("three-lamps"));
    }

    /// <summary>Between the last note and the result, or when that has told everything.</summary>
    [Theory]
    [InlineData(false, new[] { "one-more-song", "everybody-saw-it" })]
    [InlineData(true, new string[0])]
    public void WhatTheLastEveningDidNotTellTheNextOneDoesOnce(bool hasSeenResult, string[] expected)
    {
        MemoryPreferences kept = new();
        using (GameRun run = new(preferences: kept))
        {
            run.Frame();
            LevelController.ins!.StartGame(GameMode.FreePlay, "ninety-nine-stairs", false);
            run.World.Scenes.Load(SceneController.SCENE_GAME);
            run.Until(static () => GameController.THIS is { gameState: GameState.PLAYING });
            run.Game.AddScore(5);
            run.Game.EndSong();
            run.Frames(2);
            if (hasSeenResult)
            {
                run.Until(() => run.Scene() == SceneController.SCENE_GAME_RESULT && Told(run).Count > 0);
            }
        }

        foreach (string[] told in (string[][])[expected, []])
        {
            using GameRun run = new(preferences: kept);
            run.Open(SceneController.SCENE_MODE_SELECT);
            run.Seconds(1);
            Assert.Equal(told.Order(), Told(run).Intersect(["one-more-song", "everybody-saw-it"]).Order());
        }
    }

    [Fact]
    public void OneThatFailsLeavesTheOthersTheirChance()
    {
        using GameRun run = new();
        AchievementCollection achievements = new()
        {
            allAchievements =
            [
                new GeneralAchievement { filters = [new NoneVolatineCountableFilter()] },
                new GeneralAchievement { id = "behind", filters = [new ScoreFilter { compareModes = CompareMode.MORE_THAN }] },
            ],
        };
        Assert.Equal(["behind"], achievements.Match(new FinishedSongActivity(Win("rain-check"))).Select(static a => a.Id));
        Assert.Contains(run.Errors, static e => e.Text.Contains("not assigned", StringComparison.Ordinal));
    }

    private static MatchRecorder Win(string song, bool isWin = true) => new() { SongId = song, Score = 100, MissCount = 13, IsWin = isWin };

    private static IEnumerable<string> After(GameActivity activity) => AchievementCollection.Load().Match(activity).Select(static a => a.Id);

    private static List<string> Told(GameRun run) =>
        run.World.Scenes.FindAll<AchievementNotificationItemController>().ConvertAll(static item => item.achievement.Id);

    private static int Count(string id) => AchievementCollection.Load().AllAchievements.Find(a => a.Id == id)!.Progress.Current;
}
