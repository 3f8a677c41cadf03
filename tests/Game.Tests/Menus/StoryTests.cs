namespace Bopster.Game.Tests.Menus;

/// <summary>The weeks of the story in the hub, and what they lock.</summary>
public sealed class StoryTests : IDisposable
{
    private const string SubScreen = SceneController.SCENE_MODE_SELECT + "subScene";

    private readonly GameRun run = new GameRun().WithKnownContent();

    private static LevelController Level => LevelController.ins!;

    private static WeekSelect Weeks => WeekSelect.ins!;

    [Fact]
    public void EveryShownWeekIsWhatItSaysAlsoWithAGapAndAPromotion()
    {
        foreach (var song in Level.songData.listSong.Where(static s => s.week == 1))
        {
            song.hasNoteUpMode = false;
        }

        BannerAds.listWeekBanner.Add(new BannerData { week = "Summer", text = "Soon" });
        Prefs.SetInt("current-week-unlock_note-up", 2);
        Prefs.SetInt("current-week-unlock", 3);
        Prefs.SetText(SubScreen, ModeSelectController.SUBSCENE_STORY_MODE_NOTE_UP);
        run.Open(SceneController.SCENE_MODE_SELECT);
        Assert.Equal(3, Weeks.listWeekSelectItem.Count);

        List<string> seen = [Look()];
        for (int i = 0; i < 4; i++)
        {
            run.Click("NextWeek");
            seen.Add(Look());
        }

        Assert.Equal(["2 SAFFRON start", "3 ORRIN locked", "4 SUMMER ", "0 JUNO start", "2 SAFFRON start"], seen);
        for (int i = 3; i >= 0; i--)
        {
            run.Click("PreviousWeek");
            Assert.Equal(seen[i], Look());
        }

        // The plain story has the week that was missing, and its own counter.
        run.Click("CloseStory");
        run.Click("Story");
        run.Until(() => Weeks.listWeekSelectItem.Count == 4);
        Weeks.SelectWeek(1);
        Assert.Equal("1 BRINE start", Look());
        Assert.Empty(run.Errors);
    }

    [Fact]
    public void WhoComesBackToTheStorySeesItsWeekFromTheFirstPictureOn()
    {
        Prefs.SetText(SubScreen, ModeSelectController.SUBSCENE_STORY_MODE);
        run.World.Scenes.Load(SceneController.SCENE_MODE_SELECT);
        run.Until(static () => WeekSelect.ins is { Object.IsActive: true });
        Assert.Equal("0 JUNO start", Look());
    }

    /// <summary>Whoever has come far in one story begins the other one at its beginning.</summary>
    [Fact]
    public void EachStoryTellsItsNameAndOpensAtAWeekThatCanBeSung()
    {
        Prefs.SetInt("current-week-unlock", 2);
        run.Open(SceneController.SCENE_MODE_SELECT);
        run.Click("Story");
        Assert.Equal(("STORY", "2 SAFFRON start"), (Weeks.title!.Content, Look()));
        run.Click("CloseStory");
        run.Click("story-note-up");
        Assert.Equal(("RISING NOTES", "0 JUNO start"), (Weeks.title!.Content, Look()));
    }

    [Fact]
    public void AfterASongOfNoStoryASheetOpensAtTheWeekThatWasReached()
    {
        Prefs.SetInt("current-week-unlock", 4);
        Prefs.SetInt("current-week-unlock_note-up", 2);
        Level.StartGame(GameMode.FreePlay, "round-the-bay", false);
        run.Open(SceneController.SCENE_MODE_SELECT);
        run.Click("story-note-up");
        Assert.Equal("2 SAFFRON start", Look());
    }

    [Fact]
    public void AModeIsLockedByThePlainStoryWhateverTheHubShows()
    {
        Prefs.SetInt("current-week-unlock", 2);
        Prefs.SetText(SubScreen, ModeSelectController.SUBSCENE_STORY_MODE_NOTE_UP);
        run.Open(SceneController.SCENE_MODE_SELECT);
        Assert.Equal("note-up", Level.eventId);

        List<string> clicked = [];
        foreach (int week in (int[])[1, 2])
        {
            var button = Ui.Button(run.World.Scenes.Active.Add("mode"), null, clicked: () => clicked.Add("open " + week));
            button.Object.Add<Locker>(l => (l.week, l.clicked) = (week, clicked));
            run.Frames(2);
            button.Click();
        }

        Assert.Equal(["open 1", "locked 2"], clicked);
    }

    /// <summary>A card tells which week opens its mode until that is cleared. What the player was once told to be open stays so.</summary>
    [Theory]
    [InlineData("0", 0, false, "Juno")]
    [InlineData("0", 1, false, null)]
    [InlineData("1", 1, false, "Brine")]
    [InlineData("1", 1, true, null)]
    [InlineData("1", 2, false, null)]
    [InlineData("4", 3, false, "Orrin")]
    [InlineData("4", 4, false, null)]
    public void TheCardOfAModeOpensWithItsWeek(string week, int reached, bool wasTold, string? toClear)
    {
        run.Dispose();
        using var hub = new GameRun(remote: new RemoteTable(new Dictionary<string, string> { ["OSKYRAIL"] = "1", ["SKMUW"] = week })).WithKnownContent();
        Prefs.SetInt("current-week-unlock", reached);
        Prefs.SetInt("AchievementStorage_Collected_SkyrailModeAchievement", wasTold ? 1 : 0);
        hub.Open(SceneController.SCENE_MODE_SELECT);
        var warning = hub.World.Scenes.FindAll<SomethingWentWrong>(hidden: true).Single();
        hub.Click("hop");

        Assert.Equal(toClear is not null, warning.Object.IsActive);
        Assert.Equal(toClear is null ? "" : $"Clear {toClear} in STORY MODE to unlock.", warning.txtContent.Content.Split('\n')[0]);
    }

    [Fact]
    public void AfterAModeThatCouldNotBeOpenedTheOthersStillCan()
    {
        run.Open(SceneController.SCENE_MODE_SELECT);
        run.World.Scenes.Find<ModeSelectController>()!.OnClickEvent("a scene that nobody has built");
        run.Seconds(3);
        Assert.Equal(SceneController.SCENE_MODE_SELECT, run.Scene());
        run.Click("FreePlay");
        run.Until(() => run.Scene() == SceneController.SCENE_LEVEL_SELECT, "The song list");
    }

    /// <summary>The rising story has fewer weeks here, and may have been sung last.</summary>
    [Theory]
    [InlineData(3, true, "Week 4")]
    [InlineData(4, true, "Now all of it on hard?")]
    [InlineData(4, false, "Now all of it on normal?")]
    public void TheCardOfTheStoryTellsOfThePlainStoryWhateverWasSungLast(int reached, bool isHardOpen, string words)
    {
        Prefs.SetInt("current-week-unlock", reached);
        if (isHardOpen)
        {
            Level.SetWeekUnlockHardMode(GameMode.StoryMode, Level.LastStoryWeek);
        }

        foreach (var song in Level.songData.listSong.Where(static s => s.week > 1))
        {
            song.hasNoteUpMode = false;
        }

        Level.SetGameMode(GameMode.StoryModeNoteUp);
        run.Open(SceneController.SCENE_MODE_SELECT);
        Assert.Contains(run.World.Scenes.FindAll<Text>(), t => t.Object.Name == "Week" && t.Content.Contains(words, StringComparison.Ordinal));
    }

    [Fact]
    public void TheStoryGoesOnNoFartherThanItsLastOfferedWeek()
    {
        run.Dispose();
        using var hub = new GameRun(remote: new RemoteTable(new Dictionary<string, string> { ["MAXWSIGAME"] = "1" })).WithKnownContent();
        Prefs.SetInt("current-week-unlock", 2);
        hub.Open(SceneController.SCENE_MODE_SELECT);
        hub.Click("Story");
        hub.Until(static () => Weeks.listWeekSelectItem.Count == 2, "The weeks");
        hub.Frames(2);
        Assert.Equal("1 BRINE start", Look());
    }

    [Fact]
    public void ADismissedQuestionLeavesEveryButtonAlive()
    {
        run.Open(SceneController.SCENE_MODE_SELECT);
        run.Click("Story");
        run.Click("NextWeek");
        run.Click("NextMode");
        run.Click("TryWeek");
        run.Until(() => CommonPopup.ins is { container.IsActive: true });
        CommonPopup.ins!.Hide();
        run.Frames();

        Assert.Equal(DifficultyMode.hard, Weeks.selectMode!.currentDifficultMode);
        run.Click("CloseStory");
        run.Click("FreePlay");
        run.Until(() => run.Scene() == SceneController.SCENE_LEVEL_SELECT);
        Assert.Equal(DifficultyMode.hard, Level.ChosenDifficulty);
    }

    /// <summary>The badges open again only for who comes back from the song of one.</summary>
    [Theory]
    [InlineData("StoryMode", true)]
    [InlineData("Badges", false)]
    public void AnotherEveningBeginsAtTheSheetThatWasOpen(string open, bool isOpenAgain)
    {
        Prefs.SetText(SubScreen, open);
        PlayerStats.SetNumberTimePlayGame(1);
        run.World.Scenes.Load(SceneController.SCENE_HOME);
        run.Click("Enter");
        run.Until(() => run.Scene() == SceneController.SCENE_MODE_SELECT);
        run.Seconds(1);
        Assert.Equal((isOpenAgain, false), (WeekSelect.ins is { Object.IsActive: true }, run.World.Scenes.Find<AchievementCenterController>() is not null));
    }

    [Fact]
    public void TheSingersMoveOnTheBeatOfTheTune()
    {
        run.Open(SceneController.SCENE_MODE_SELECT);
        run.Click("Story");
        run.Until(static () => AudioManager2.Instance.audioSourceBGM.IsPlaying);
        var tune = AudioManager2.Instance.audioSourceBGM;
        List<double> beats = [];
        Weeks.bPMTick!.onTick += bpm => beats.Add(tune.Position * bpm / 60);

        // From four beats before its end on, where the tune begins anew.
        double whole = tune.Clip!.Seconds * MenuBeat.TuneBpm / 60;
        tune.Position = (whole - 4) * 60 / MenuBeat.TuneBpm;
        run.Seconds(5);
        Assert.InRange(beats.Count, 9, 10);
        Assert.All(beats, static beat => Assert.InRange(beat - Math.Floor(beat), 0, 0.05));
        Assert.Equal(Math.Round(whole), whole, 0.01);
    }

    public void Dispose() => run.Dispose();

    // The week, its title, and which of the two buttons is there; the one visible sheet must hold the week's songs.
    private static string Look()
    {
        var songs = Level.GetWeekSong(Level.currentWeek);
        if (songs.Count > 0)
        {
            var sheet = Assert.Single(Weeks.listWeekSelectItem, static i => i.Object.IsActive);
            Assert.Equal(songs.Select(static s => s.songName), sheet.listTrack.Where(static t => t.Object.ActiveSelf).Select(static t => t.Content));
        }

        string title = songs.Count > 0 ? Weeks.currentWeek!.Content : Weeks.bannerAds is { Object.IsActive: true } ? Weeks.currentWeek!.Content : "nothing";
        return $"{Level.currentWeek} {title} {(Weeks.gStartGame!.IsActive ? "start" : "")}{(Weeks.gLockWeek!.IsActive ? "locked" : "")}";
    }

    private sealed class Locker() : ModeLocker(GameMode.TwoBopster)
    {
        public int week;
        public List<string> clicked = [];

        protected override int GetUnlockWeek() => week;

        protected override void OnClickLocked() => clicked.Add("locked " + week);
    }
}
