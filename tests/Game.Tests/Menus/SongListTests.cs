namespace Bopster.Game.Tests.Menus;

/// <summary>The rows of the song browser.</summary>
public sealed class SongListTests : IDisposable
{
    private readonly GameRun run = new GameRun().WithKnownContent();

    private ListSongController List => run.World.Scenes.Find<ListSongController>()!;

    private IRowSource Rows => List;

    /// <summary>The list uses its cells again.</summary>
    [Fact]
    public void SideAndDirectionBelongToTheSongAndTheDifficultyToAll()
    {
        run.Open(SceneController.SCENE_LEVEL_SELECT);
        var cell = List.scroller!.CellOf(0)!;
        var row = cell.Get<SongUI>()!;
        row.song!.UnlockNoteUp();
        row.selectGameNoteDirection!.SelectGameNoteUp();
        row.swapCharacterSelect!.SelectChar2();
        Assert.Equal((LevelController.NoteDirection.DOWN_TO_UP, true), (row.selectGameNoteDirection.noteDirection, row.swapCharacterSelect.isSwapCharacter));

        int other = List.listSongs.FindIndex(static s => !s.hasNoteUpMode);
        Rows.Bind(other, cell);
        Rows.Bind(0, cell);
        Assert.Equal((LevelController.NoteDirection.DOWN_TO_UP, true), (row.selectGameNoteDirection.noteDirection, row.swapCharacterSelect.isSwapCharacter));

        row.selectMode!.PreviousMode();
        Assert.All(run.World.Scenes.FindAll<SelectMode>(), static shown => Assert.Equal(DifficultyMode.easy, shown.currentDifficultMode));

        Rows.Bind(other, cell);
        row.Play();
        run.Until(() => run.Scene() == SceneController.SCENE_GAME);

        var level = LevelController.ins!;
        Assert.Equal((GameMode.FreePlay, "last-crane-standing", false), (level.gameMode, level.GetCurrentSong().id, level.isSwapCharacter));
    }

    /// <summary>The way into a song has several parts, and this one unpacks its stage too; the player sees one number that only grows.</summary>
    [Fact]
    public void TheLoadingNumberNeverFallsAndTheRopeShowsIt()
    {
        run.Open(SceneController.SCENE_LEVEL_SELECT);
        var cell = List.scroller!.CellOf(0)!;
        Rows.Bind(List.listSongs.FindIndex(static s => !s.isIncludeInBuild), cell);
        cell.Get<SongUI>()!.Play();
        var loading = SceneLoading.Instance;
        List<int> numbers = [];
        run.Until(() =>
        {
            string text = loading.loadingText.Content;
            numbers.Add(int.Parse(text[(text.LastIndexOf('.') + 1)..^1]));
            Assert.Equal(numbers[^1], loading.rope!.Value * 100, 0.01);
            return run.Scene() == SceneController.SCENE_GAME && !loading.bg.IsActive;
        });
        Assert.Equal(numbers.Order(), numbers);
        Assert.Equal((0, 100), (numbers[0], numbers[^1]));
    }

    [Fact]
    public void AStartedSongBeginsWhateverBecomesOfItsRow()
    {
        run.Open(SceneController.SCENE_LEVEL_SELECT);
        run.Click("Play", List.scroller!.CellOf(0));
        List.searchInputField!.Content = "nothing like it";
        List.searchSongValueChange();
        run.Until(() => run.Scene() == SceneController.SCENE_GAME);
        Assert.Equal(Song.TutorialId, LevelController.ins!.GetCurrentSong().id);
    }

    /// <summary>Where hard is locked a row shows the next lower difficulty, and what was sung meanwhile changes nothing.</summary>
    [Fact]
    public void OnlyThePlayerChangesTheDifficulty()
    {
        run.Frame();
        var level = LevelController.ins!;
        level.SetSongUnlockHardMode(GameMode.FreePlay, "hold-the-evening");
        run.Open(SceneController.SCENE_LEVEL_SELECT);
        Row("hold-the-evening").NextMode();
        level.gameDifficultMode = DifficultyMode.easy;
        run.Open(SceneController.SCENE_HOME);
        run.Open(SceneController.SCENE_LEVEL_SELECT);
        Assert.Equal((DifficultyMode.hard, DifficultyMode.normal), (Row("hold-the-evening").currentDifficultMode, Row("slow-freight").currentDifficultMode));

        SelectMode Row(string song) => run.World.Scenes.FindAll<SongUI>().Find(row => row.songID == song)!.selectMode!;
    }

    [Fact]
    public void ADifficultyThatAnOfferSetsIsTheChosenOneAlsoOnAnotherEvening()
    {
        run.Open(SceneController.SCENE_LEVEL_SELECT);
        var row = run.World.Scenes.FindAll<SongUI>().Find(static row => row.songID == "slow-freight")!;
        row.selectMode!.NextMode();
        Assert.Equal(DifficultyMode.hard, LevelController.ins!.ChosenDifficulty);
        run.Click("Play", row.Object);
        CommonPopup.ins!.OnClickButton2();
        Assert.Equal(DifficultyMode.normal, LevelController.ins.ChosenDifficulty);
        row.selectMode.PreviousMode();
        run.Dispose();
        using GameRun next = new(preferences: run.Preferences);
        next.Open(SceneController.SCENE_LEVEL_SELECT);
        Assert.All(next.World.Scenes.FindAll<SelectMode>(), static shown => Assert.Equal(DifficultyMode.easy, shown.currentDifficultMode));

        // Nobody has written charts for that.
        Prefs.SetInt("chosen_difficulty", 7);
        Assert.Equal(DifficultyMode.normal, LevelController.ins.ChosenDifficulty);
    }

    [Theory]
    [InlineData("SING IT ON NORMAL", DifficultyMode.normal, false)]
    [InlineData(Notices.ShowCard, DifficultyMode.hard, true)]
    public void WhereHardIsLockedOneSingsOnNormalOrOpensIt(string button, DifficultyMode sung, bool isOpen)
    {
        run.Open(SceneController.SCENE_LEVEL_SELECT);
        run.Seconds(1);
        var row = List.scroller!.CellOf(0)!.Get<SongUI>()!;
        row.selectMode!.NextMode();
        row.Play();
        run.Until(static () => CommonPopup.ins is { container.IsActive: true });
        run.World.Scenes.FindAll<Button>().Single(b => b.Object.IsActive && b.Object.Children.Any(c => c.Get<Text>()?.Content == button)).Click();
        run.Until(() => run.Scene() == SceneController.SCENE_GAME);
        var level = LevelController.ins!;
        Assert.Equal((sung, isOpen), (level.gameDifficultMode, level.IsSongUnlockHardMode(GameMode.FreePlay, level.GetCurrentSong().id)));
    }

    /// <summary>With a locked difficulty chosen, the player stays in the list after an unlock.</summary>
    [Fact]
    public void AfterAnUnlockTheOtherSongsSayWhatTheyCostNow()
    {
        run.Open(SceneController.SCENE_LEVEL_SELECT);
        run.Seconds(1);
        run.World.Scenes.FindAll<SongUI>().ForEach(static row => row.selectMode!.NextMode());
        Assert.All(Locked(), static row => Assert.Equal(("x1", 1), (row.numAdsRemainText!.Content, row.totalNumAdsToUnlock)));
        string unlocked = Locked()[0].songID;
        run.Click("Unlock", Locked()[0].Object);
        run.Until(() => CommonPopup.ins is { container.IsActive: true });

        Assert.DoesNotContain(Locked(), row => row.songID == unlocked);
        Assert.NotEmpty(Locked());
        Assert.All(Locked(), static row => Assert.Equal(("x3", 3), (row.numAdsRemainText!.Content, row.totalNumAdsToUnlock)));

        List<SongUI> Locked() => run.World.Scenes.FindAll<SongUI>().FindAll(static row => row.unlockButton!.IsActive);
    }

    /// <summary>With a locked difficulty chosen, the player stays in the list after each card.</summary>
    [Fact]
    public void OneOfSeveralCardsLetsASongBeSungOnceAndOnlyTheLastOneKeepsIt()
    {
        Prefs.SetInt("total_number_song_unlock", 1);
        run.Open(SceneController.SCENE_LEVEL_SELECT);
        run.Seconds(1);
        run.World.Scenes.FindAll<SongUI>().ForEach(static row => row.selectMode!.NextMode());
        var row = run.World.Scenes.FindAll<SongUI>().Find(static row => row.unlockButton!.IsActive)!;
        List<string> told = [];
        while (row.unlockButton!.IsActive)
        {
            string button = string.Join(", ", row.unlockButton.Children.Select(static c => c.Get<Text>()).Where(static t => t is { Object.IsActive: true }).Select(static t => t!.Content));
            run.Click("Unlock", row.Object);
            run.Until(() => CommonPopup.ins is { container.IsActive: true });
            told.Add(button + (run.World.Scenes.FindAll<Text>().Exists(static t => t.Content == "It's yours!") ? ": kept" : ""));
            CommonPopup.ins!.Hide();
            run.Seconds(3);
        }

        Assert.Equal(["SING IT ONCE, keep it: 3 cards", "SING IT ONCE, keep it: 2 cards", "SING IT, watch a card: kept"], told);
    }

    /// <summary>
    /// Ten songs, of which the first two are open, with the notice switched on. A row is its number and its song; "-" is the
    /// notice. The last value is the row at the top.
    /// </summary>
    [Theory]
    [InlineData("ALL", "", "1a 2b - 3c 4d 5e 6f 7g 8h 9i 10j", 0)]
    [InlineData("Favorite", "", "1b 2i", 0)]
    [InlineData("NEW", "", "1j", 0)]
    [InlineData("Ngọc", "", "1e 2f 3g 4h", 0)]
    [InlineData("NEW", "d", "1c 2d 3a 4b", 0)]
    [InlineData("NEW", "đê", "1c", 0)]
    [InlineData("NEW", "d,de,dem,", "1j", 0)]
    [InlineData("NEW", "D,x", "", -1)]
    public void EachTabAndSearchHasItsRows(string tab, string typed, string expected, int top)
    {
        string[] singers = ["Dan", "Ngọc", "Lan"];
        string[] names = ["Bay", "Fog", "Đêm trăng", "Old", "Sun", "Sky", "Sea", "Ship", "Gull", "New"];
        var level = LevelController.ins!;
        level.songData = new SongData
        {
            listSong = [.. names.Select((name, i) => new Song(((char)('a' + i)).ToString(), "", name, singers[i / 4], i < 2, false, true, true) { week = i / 4 })],
            listNewSongsID = ["j", "gone"],
        };
        level.PrepareListSong();
        GameSettings.SONG_UNLOCK_BY_ADS = 1;
        Prefs.SetInt("favorite_song_b", 1);
        Prefs.SetInt("favorite_song_i", 1);
        run.Open(SceneController.SCENE_LEVEL_SELECT);

        run.Click(tab);
        foreach (string text in typed.Split(',', StringSplitOptions.None))
        {
            List.searchInputField!.Content = text;
            List.searchSongValueChange();
        }

        run.Frames();
        Assert.Equal(expected, string.Join(' ', Enumerable.Range(0, Rows.Count).Select(Describe)));
        Assert.Equal(expected.Length == 0, List.informText!.Object.IsActive);
        Assert.Equal(top, List.scroller!.FirstVisible);

        run.Click("ALL");
        Assert.Equal(("", 11), (List.searchInputField!.Content, Rows.Count));
    }

    [Fact]
    public void TheLastFerryWaitsForTheEndOfTheStoryAndIsTalkedAboutUntilItIsSung()
    {
        // Another song outside the story is no news.
        var level = LevelController.ins!;
        level.GetSong("hold-the-evening")!.isFreePlayOnly = true;
        var song = level.GetSong("round-the-bay")!;
        Assert.False(song.IsOpen());
        StorageRegistry.Instance.GetLoadoutStore().SetStoryWeekUnlock(level.LastStoryWeek + 1);
        run.Open(SceneController.SCENE_MODE_SELECT);
        Assert.Contains("Nell", GossipLine.News!());

        run.Open(SceneController.SCENE_LEVEL_SELECT);
        run.Click("NEW");
        run.Frames();
        Assert.Equal((song, true), (List.listSongs[0], song.IsOpen()));
        run.Click("Nell");
        run.Frames();
        Assert.Equal([song], List.listSongs);

        // She has something to say before she rows.
        level.StartGame(GameMode.FreePlay, song.id, false);
        run.World.Scenes.Load(SceneController.SCENE_GAME);
        run.Until(() => run.World.Scenes.Find<Dialog>() is { Object.IsActive: true });

        GameStatic.saveHighScore(song.id, 1);
        Assert.Null(GossipLine.News!());
        Assert.True(song.IsOpen());
    }

    [Fact]
    public void TheListOpensAtTheFirstLockedSongAndTellsOfNewOnesOnce()
    {
        foreach (var song in LevelController.ins!.songData.listSong.Take(7))
        {
            Prefs.SetInt("unlock_song_" + song.id, 1);
        }

        run.Open(SceneController.SCENE_LEVEL_SELECT);
        Assert.Equal(4, List.scroller!.FirstVisible);

        Prefs.SetInt("recent_add_new_songs", 1);
        run.Open(SceneController.SCENE_MODE_SELECT);
        run.Open(SceneController.SCENE_LEVEL_SELECT);
        Assert.Equal(0, List.scroller!.FirstVisible);
        Assert.Equal("New songs update!!!", run.World.Scenes.Find<Toast>()?.infoText);
        Assert.False(Prefs.Has("recent_add_new_songs"));
    }

    public void Dispose() => run.Dispose();

    private string Describe(int row)
    {
        if (Rows.HeightOf(row) == 120)
        {
            return "-";
        }

        Assert.Equal(300, Rows.HeightOf(row));
        var cell = Rows.TemplateOf(row).Create(List.Object);
        Rows.Bind(row, cell);
        var song = cell.Get<SongUI>()!;
        return song.indexTxt!.Content + song.songID;
    }
}
