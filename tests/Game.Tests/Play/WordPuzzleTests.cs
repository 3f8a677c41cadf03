/*
 * Opens the letter puzzle in the middle of a running song and checks that finding, missing or
 * typing a word leaves the song unharmed. Start builds a song with the puzzle on its stage and
 * plays past second 4; Open then shows the puzzle through the animation tool and waits a moment.
 * Listen writes the puzzle's events into one list in the order they come, so a test can compare
 * the whole course at once. It stays attached when the puzzle closes, so one call serves several
 * openings.
 */
namespace Bopster.Game.Tests.Play;

/// <summary>A stage takes a word's letters away in the middle of a song.</summary>
public class WordPuzzleTests
{
    [Fact]
    public void AWordIsFoundWithoutHarmToTheSong()
    {
        using var run = Start("1:0 9:1 18:2");
        var puzzle = Open(run);
        Assert.Equal(("HAHA", 12), (puzzle.currentWord, puzzle.countdownSeconds));
        float health = run.Game.healthBar.currentHealth;
        // The key stays down during the whole word and comes up only after the puzzle has closed.
        // The touch at second 9 must then count as usual.
        run.Input.KeyDown(Key.F);
        List<string> told = Listen(puzzle);
        foreach (char letter in "HAHA")
        {
            // The word has H and A twice each, so the search is limited to letters that are still
            // active.
            Press(run, Array.Find(puzzle.textList, t => t.Object.IsActive && t.Content[0] == letter)!);
        }

        Assert.Equal(["right", "right", "right", "right", "closed", "complete"], told);
        Assert.Equal(health + 5, run.Game.healthBar.currentHealth);
        run.Input.KeyUp(Key.F);
        run.Until(() => run.SongTime >= 9 + GameRun.HitDelay);
        run.Touch(1, 1, y: -2);
        Assert.Equal((1, 1), (run.Game.perfectCount, run.Game.missCount));
        run.Until(() => run.SongTime >= 17);
        // The puzzle opened soon after second 4 with 12 seconds to go. At 17 a countdown still
        // running would have added its event.
        Assert.Equal(6, told.Count);
    }

    [Fact]
    public void AWrongLetterAndTheEndOfTheTimeCostNothing()
    {
        using var run = Start("1:0 22:2");
        var puzzle = Open(run);
        var told = Listen(puzzle);
        // The word begins with H, so an A is wrong at first although it is part of the word.
        Press(run, Array.Find(puzzle.textList, static t => t.Object.IsActive && t.Content == "A")!);
        Assert.Equal(["wrong", "closed"], told);
        told.Clear();
        double opened = run.Clock.Seconds;
        Open(run);
        run.Until(() => told.Count > 0);
        // The time is taken before Open, so the half second that Open waits is part of the 12 to
        // 12.5.
        Assert.InRange(run.Clock.Seconds - opened, 12, 12.5);
        Assert.Equal(["late", "closed"], told);
        Assert.Equal(1, run.Game.missCount);
    }

    /// <summary>A key counts once the sign is up, and only where its letter is left.</summary>
    [Fact]
    public void TheLettersCanBeTyped()
    {
        using var run = Start("1:0 20:2");
        var puzzle = Open(run, wait: 0.1);
        var told = Listen(puzzle);
        // Only 0.1 seconds have passed and the sign is not up, so this A is ignored instead of
        // being wrong.
        Type("A");
        run.Seconds(0.4);
        // X and K are not in the word and are passed over. H, A and H are right, the next H is
        // ignored because none is left, and the last A completes the word: four right and none
        // wrong.
        Type("XKHAHHA");
        Assert.Equal(["right", "right", "right", "right", "closed", "complete"], told);

        // The word stands for a moment before the lanes come back, and what is typed on costs nothing.
        Assert.False(run.Game.tTapArea!.Object.IsActive);
        Type("FJ");
        run.Until(() => run.Game.tTapArea.Object.IsActive, within: 1);
        Assert.Equal(1, run.Game.missCount);

        void Type(string keys)
        {
            foreach (char key in keys)
            {
                run.Input.KeyDown(Enum.Parse<Key>([key]));
                run.Frame();
                run.Input.KeyUp(Enum.Parse<Key>([key]));
                run.Frame();
            }
        }
    }

    /// <summary>Whatever the end of a word has to show, the player sees the next note come.</summary>
    [Fact]
    public void TheLanesAreFreeMoreThanASecondBeforeTheNextNote()
    {
        using var run = Start("1:0 17.8:2");
        Open(run);
        // Nobody answers, so the puzzle runs its full time. Until stops as soon as the lanes are
        // back, and the song time read next is that moment.
        run.Until(() => run.Game.tTapArea!.Object.IsActive, within: 14);
        Assert.InRange(17.8 + GameRun.HitDelay - run.SongTime, 1, 1.5);
    }

    /// <summary>The lanes stay away after a pause, and whoever sings the other side keeps them.</summary>
    [Fact]
    public void TheLanesAreThereForWhoeverHasNotes()
    {
        using var run = Start("1:0 30:2");
        Open(run);
        run.Game.PauseGame();
        run.Game.ResumeGame();
        // Play does not have to go on at once after ResumeGame, so the test waits for it before it
        // looks at the lanes.
        run.Until(() => run.Game.isPlaying());
        Assert.True(TextGameController.ins!.IsOpen);
        Assert.False(run.Game.tTapArea!.Object.IsActive);
        TextGameController.ins.Close();
        Assert.True(run.Game.tTapArea.Object.IsActive);

        LevelController.ins!.isSwapCharacter = true;
        Open(run);
        // The call itself succeeds, as Open asserts, but with the characters swapped the puzzle
        // stays closed.
        Assert.False(TextGameController.ins.IsOpen);
    }

    /// <summary>Of the lists that fit into the time each is as likely as it says.</summary>
    [Theory]
    [InlineData(8, "BROTH WOK")]
    [InlineData(5, "WOK")]
    [InlineData(4, "HAHA")]
    public void TheWordFitsIntoItsTime(int seconds, string words)
    {
        using var run = Start("1:0");
        var puzzle = run.World.Scenes.Find<TextGameController>()!;
        // Each entry is seconds needed, weight and words. For 8 seconds WOK and BROTH fit with
        // weights 30 and 10, NEVER has weight 0 and NOODLE needs too long. BROTH then comes about
        // once in four draws, so 60 draws without it are practically impossible. For 5 seconds an
        // exact fit is enough, and for 4 nothing fits and HAHA is used.
        puzzle.dataConfig = [new(5, 30, ["WOK"]), new(7.9f, 10, ["BROTH"]), new(8, 0, ["NEVER"]), new(12, 60, ["NOODLE"])];
        Assert.Equal(words, string.Join(' ', Enumerable.Range(0, 60).Select(_ => puzzle.RandomText(seconds)).Distinct().Order()));
    }

    private static PlayRun Start(string chart)
    {
        PlayRun run = new(chart, stage: static stage =>
        {
            stage.Object.Add<AnimationTool>();
            stage.Object.AddChild(Resources.Load<Template>(TextGameController.TemplatePath)!.Build());
        });
        // The note at second 1, with which the charts here begin, has gone by unplayed by now. It
        // is the one miss that the tests expect in their counts.
        run.Until(() => run.SongTime > 4);
        return run;
    }

    private static TextGameController Open(PlayRun run, double wait = 0.5)
    {
        // Without word lists the puzzle falls back on HAHA, so the tests know which letters to
        // press.
        TextGameController.ins!.dataConfig = [];
        Assert.True(run.World.Scenes.Find<AnimationTool>()!.Call("ShowTextGameController", 7));
        run.Seconds(wait);
        return TextGameController.ins;
    }

    private static List<string> Listen(TextGameController puzzle)
    {
        List<string> told = [];
        puzzle.onTrueText += () => told.Add("right");
        puzzle.onWrongText += () => told.Add("wrong");
        puzzle.onOutOfTime += () => told.Add("late");
        puzzle.onClose += () => told.Add("closed");
        puzzle.onCompleteText += () => told.Add("complete");
        return told;
    }

    private static void Press(PlayRun run, Text letter)
    {
        // Finds the pixel at which the letter's own coordinates are zero. If pixel 0 lies at -100
        // and one pixel is 0.5 units, the place is 100 / 0.5 = 200.
        var place = -letter.Rect.FromPixel(Vector2.Zero) / letter.Rect.ToUnits(Vector2.One);
        run.Input.Press(1, place);
        run.Frame();
        run.Input.Release(1, place);
        run.Frame();
    }
}
