namespace Bopster.Game.Tests.Menus;

/// <summary>Where the arrow keys lead on the real screens.</summary>
public sealed class KeysTests : IDisposable
{
    private static readonly string[] Modes = [.. PlayMode.All.Where(static mode => mode.Card is not null).Select(static mode => mode.Name)];

    private readonly GameRun run = new();

    public KeysTests()
    {
        StorageRegistry.Instance.GetLoadoutStore().SetStoryWeekUnlock(1);
        Prefs.SetInt("current-week-unlock", 3);
    }

    public void Dispose() => run.Dispose();

    /// <summary>Clicks first, keys after the bar; each key is followed by what it must reach, "mode" being any card of a way to play, "switch" any setting.</summary>
    [Theory]
    [InlineData(false, "ModeSelect2", "| Down FreePlay Down mode Up FreePlay Up Story Up Event Right Settings Down Story")]
    [InlineData(false, "ModeSelect2", "| Up Event Left Badges Left Back Down Story Down FreePlay Down mode Right mode Down Looks Right OwnSong Up mode")]
    [InlineData(true, "ModeSelect2", "| Right Looks Right OwnSong Up mode Up FreePlay Left Story Up Badges Right Event Right Settings Down FreePlay")]
    [InlineData(false, "ModeSelect2", "Settings | Down switch Up Allmusic Up close Down Allmusic")]
    [InlineData(true, "ModeSelect2", "| Up Badges Right Event Right Settings Enter Allmusic Down switch Escape Settings Left Event")]
    [InlineData(false, "ModeSelect2", "| Enter StartWeek Up NextMode Left NextMode Enter StartWeek Up NextMode Escape Story Down FreePlay Up Story Enter StartWeek")]
    [InlineData(true, "ModeSelect2", "| Right Looks Enter pip Up PIP Right RIVAL Down pip Up RIVAL Left PIP Up CloseLooks Down PIP")]
    [InlineData(true, "ModeSelect2", "Looks | Right juno Right brine Enter brine Up Unlock Up PIP Down Unlock Down brine")]
    [InlineData(true, "ModeSelect2", "| Up Badges Enter one-more-song Down clear-as-a-bell Enter tutorial/Play Escape clear-as-a-bell Down the-boat-had-left Escape Badges")]
    [InlineData(true, "regatta", "| Up Landing Up Raft Right Boosts Right Next")]
    [InlineData(false, "CharacterSelect", "| Right Open Enter hold-the-evening/Play Escape Open Escape Story")]
    [InlineData(false, "LevelSelectTwoBopster", "| Enter Sing Up ChangePlaces Enter ChangePlaces Up CloseSides Down ChangePlaces Down Sing")]
    [InlineData(true, "LevelSelectTwoBopster", "| Enter Sing Left ChangePlaces Enter ChangePlaces Right Sing")]
    [InlineData(true, "Challenge", "| Enter Play Left Boosts Escape Level Up Back")]
    [InlineData(false, "LevelSelect2", "| Down hold-the-evening/Play Left hold-the-evening/Favourite Left hold-the-evening/Turn Left hold-the-evening/NextMode Left hold-the-evening/Other Right hold-the-evening/NextMode Down slow-freight/NextMode")]
    public void TheArrowsReachWhatLiesInTheirDirection(bool isWide, string scene, string steps)
    {
        if (scene != SceneController.SCENE_CHALLENGE)
        {
            // The road needs all songs.
            run.WithKnownContent();
        }

        (run.Window.Width, run.Window.Height) = isWide ? (1280, 720) : (720, 1280);
        run.Open(scene);
        string[] parts = steps.Split('|', StringSplitOptions.TrimEntries);
        foreach (string button in parts[0].Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            run.Click(button);
        }

        run.Seconds(1);
        string[] words = parts[1].Split(' ');
        List<string> went = [];
        for (int i = 0; i < words.Length; i += 2)
        {
            Press(Enum.Parse<Key>(words[i]));
            went.AddRange([words[i], Modes.Contains(Marked()) ? "mode" : Marked()]);
        }

        Assert.Equal(parts[1], string.Join(' ', went));
    }

    [Fact]
    public void TheKeysGoThroughAllWaysToPlayAndComeBackToTheOneThatTheyLeft()
    {
        run.Open("ModeSelect2");
        run.Seconds(1);
        Press(Key.Down);
        Press(Key.Down);
        PressUntil(Key.Left, Modes[0]);
        foreach (string mode in Modes)
        {
            Assert.Equal(mode, Marked());
            Press(Key.Up);
            Assert.Equal("FreePlay", Marked());
            Press(Key.Down);
            Assert.Equal(mode, Marked());
            Press(Key.Right);
        }

        PressUntil(Key.Left, "story-note-up");
        Press(Key.Enter);
        Assert.Equal("StartWeek", Marked());
        Press(Key.Escape);
        Assert.Equal("story-note-up", Marked());
    }

    /// <summary>In a wide window the settings stand in two columns.</summary>
    [Fact]
    public void TheKeysGoFromOneColumnOfTheSettingsToTheOther()
    {
        (run.Window.Width, run.Window.Height) = (1280, 720);
        run.Open("ModeSelect2");
        run.Click("Settings");
        run.Seconds(1);
        Press(Key.Down);
        var first = Place();
        Press(Key.Right);
        var beside = Place();
        Assert.Equal(first.Y, beside.Y, 1f);
        Press(Key.Down);
        var below = Place();
        Assert.True(beside.X > first.X && below.Y < beside.Y);
        Press(Key.Left);
        Assert.Equal((first.X, below.Y), (Place().X, Place().Y));
        Press(Key.Up);
        Assert.Equal(first, Place());

        Vector3 Place() => run.World.Scenes.Find<KeyMark>()!.Marked!.Transform.Position;
    }

    /// <summary>The sheet from which the song was sung is open again.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoComesBackFromRisingNotesFindsTheKeysAtItsCard(bool looksAround)
    {
        (run.Window.Width, run.Window.Height) = (1280, 720);
        run.Open("ModeSelect2");
        run.Seconds(1);
        Press(Key.Right);
        Press(Key.Up);
        PressUntil(Key.Left, Modes[0]);
        PressUntil(Key.Right, "story-note-up");
        Press(Key.Enter);
        run.Seconds(1);
        Press(Key.Enter);
        run.Until(() => run.Scene() == SceneController.SCENE_GAME_NOTE_UP);
        run.Seconds(1);
        run.Game.GoToHome();
        run.Until(() => run.Scene() == SceneController.SCENE_MODE_SELECT);
        run.Seconds(1.5);
        if (looksAround)
        {
            Press(Key.Up);
        }

        Press(Key.Escape);
        run.Seconds(1);
        Assert.Equal("story-note-up", Marked());
    }

    [Fact]
    public void WhoComesBackFindsTheKeysAtTheSongThatWasSungLast()
    {
        run.WithKnownContent();
        run.Open(SceneController.SCENE_LEVEL_SELECT);
        run.Seconds(1);
        Press(Key.Right);
        Press(Key.Enter);
        run.Until(() => run.Scene() == SceneController.SCENE_GAME);
        run.Seconds(1);
        run.Game.WinGame();
        run.Click("NEXT");
        run.Until(() => run.Scene() == SceneController.SCENE_GAME);
        run.Seconds(1);
        run.Game.GoToHome();

        // A key that is pressed too early leads nowhere.
        run.Until(() => run.Scene() == SceneController.SCENE_LEVEL_SELECT);
        Press(Key.Up);
        run.Seconds(1);
        Assert.Equal("hold-the-evening/Play", Marked());
    }

    /// <summary>Its row had another button when it was still locked.</summary>
    [Fact]
    public void WhoComesBackFromASongThatACardHasOpenedFindsTheKeysThere()
    {
        run.WithKnownContent();
        run.Open(SceneController.SCENE_LEVEL_SELECT);
        run.Seconds(1);
        for (int i = 0; i < 10 && !Marked().EndsWith("/Unlock", StringComparison.Ordinal); i++)
        {
            Press(Key.Down);
        }

        string song = Marked()[..Marked().IndexOf('/')];
        Press(Key.Enter);
        run.Until(() => run.Scene() == SceneController.SCENE_GAME);
        run.Seconds(1);
        run.Game.GoToHome();
        run.Until(() => run.Scene() == SceneController.SCENE_LEVEL_SELECT);
        run.Seconds(1);
        Assert.Equal(song + "/Play", Marked());
    }

    [Fact]
    public void WhatIsWrittenInASongListGoesToTheSearchAndEnterToWhatItFinds()
    {
        run.WithKnownContent();
        run.Open(SceneController.SCENE_LEVEL_SELECT);
        run.Seconds(1);
        foreach (char letter in "slow f")
        {
            run.Input.Type(letter.ToString());
            Press(letter == ' ' ? Key.Space : letter == 'f' ? Key.F : Key.None);
        }

        Assert.Equal("slow f", run.World.Scenes.Find<ListSongController>()!.searchInputField!.Content);
        Press(Key.Enter);
        Assert.Equal("slow-freight/Play", Marked());

        // The next search begins anew.
        run.Input.Type("h");
        run.Frames(3);
        Assert.Equal("h", run.World.Scenes.Find<ListSongController>()!.searchInputField!.Content);
    }

    /// <summary>Neither over the next one nor over a picture of loading, and no other button has it on the way.</summary>
    [Fact]
    public void TheMarkGoesWithItsScreen()
    {
        (run.Window.Width, run.Window.Height) = (1280, 720);
        Prefs.SetInt("gameintro-videos/first-light", 1);
        run.Open(SceneController.SCENE_HOME);
        run.Seconds(8);
        var mark = run.World.Scenes.Find<KeyMark>()!;
        List<string> marked = [];
        int astray = 0;
        run.Looks = () =>
        {
            bool isSeen = mark.Square.Object.ActiveSelf || mark.Round.Object.ActiveSelf;
            astray = isSeen && (SceneLoading.IsWaiting || mark.Marked is not { IsActiveAndEnabled: true }) ? astray + 1 : 0;
            Assert.True(astray < 2, $"It hangs over {run.Scene()}.");
            string name = mark.Marked?.Object.Name ?? "";
            name = Modes.Contains(name) ? "mode" : name;
            if (isSeen && name != marked.LastOrDefault())
            {
                marked.Add(name);
            }
        };
        foreach (var key in (Key[])[Key.Enter, Key.Right, Key.Enter, Key.Escape, Key.Up, Key.Up, Key.Enter])
        {
            Press(key);
            run.Seconds(1);
        }

        run.Seconds(1);
        Assert.Equal("Enter Story Looks pip Looks mode FreePlay Play", string.Join(' ', marked));
    }

    [Fact]
    public void OnTheSheetOfTheStoryTheArrowsStepThroughTheDifficulties()
    {
        run.Open(SceneController.SCENE_MODE_SELECT);
        run.Click("Story");
        run.Seconds(1);
        Press(Key.Up);
        var selector = WeekSelect.ins!.selectMode!;
        foreach (var (key, expected) in ((Key, DifficultyMode)[])
            [(Key.Left, DifficultyMode.easy), (Key.Left, DifficultyMode.hard), (Key.Right, DifficultyMode.easy), (Key.Right, DifficultyMode.normal)])
        {
            Press(key);
            Assert.Equal((expected, "NextMode"), (selector.currentDifficultMode, Marked()));
        }
    }

    private void PressUntil(Key key, string name)
    {
        for (int i = 0; i < Modes.Length && Marked() != name; i++)
        {
            Press(key);
        }

        Assert.Equal(name, Marked());
    }

    private void Press(Key key) => run.Strike(key);

    private string Marked()
    {
        var marked = run.World.Scenes.Find<KeyMark>()!.Marked;
        string name = marked?.Object.Name ?? "nothing";
        return marked?.Object.GetInParent<SongUI>() is { } row ? $"{row.songID}/{name}"
            : name is not "Switch" ? name : marked!.Object.Parent!.Name is "All music" ? "Allmusic" : "switch";
    }
}
