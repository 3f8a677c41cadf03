/*
 * Plays TwoBopster songs with robots or single touches and checks who is charged with which hit or
 * miss, who wins, and what the result screen says. Most tests share one chart, in which "o" marks
 * the notes of the upper half, and begin with Start, which sets the sides before the song runs.
 * SingToEnd then waits for the result screen and hands back the match. The balance itself is also
 * tested on BattleMatch alone, without a running game.
 */
using Bopster.Game.Tests.Menus;

namespace Bopster.Game.Tests.Play;

/// <summary>Two people, one song, one keyboard.</summary>
public class BattleTests
{
    /// <summary>Taps, rows with notes of both players, holds of both, one that begins while the other's is held, and a chord of one player.</summary>
    private const string Chart = "2:0,3o 2.5:1o 3:2+1.2,2o+1.6 4:0o 5:1,1o,3 5.5:3o+1 6:0+0.9 7.5:2o 8:3,0o 9:0o,1o,3";

    [Theory]
    [InlineData(true, false, false)]
    [InlineData(false, false, false)]
    [InlineData(true, true, false)]
    [InlineData(false, true, false)]
    [InlineData(true, false, true)]
    [InlineData(false, true, true)]
    public void TwoPerfectPlayersDraw(bool isFirstBelow, bool isSwapped, bool isDataSwap)
    {
        using var run = Start(isFirstBelow, isSwapped, isDataSwap);
        Assert.False(run.World.Scenes.Find<GameUI>()!.textInfo!.Object.ActiveSelf);
        Robot lower = new(run), upper = new(run, isUpper: true);
        // Both robots write into the same input in each step, so their presses can fall together
        // as they would on one keyboard.
        run.Player = input =>
        {
            lower.Play(input);
            upper.Play(input);
        };

        // In the middle of a row of both players the window grows wide.
        run.Until(() => run.SongTime >= 3.2f);
        (run.Window.Width, run.Window.Height) = (1600, 900);
        var match = SingToEnd(run);
        foreach (var player in (IBattlePlayerStats[])[match.FirstPlayer, match.SecondPlayer])
        {
            Assert.True(player.NoteCount > 0);
            // Hits are compared with TotalNotes and perfect judgements with NoteCount, because a
            // hold adds more to the hits than the single note it is judged as.
            Assert.Equal((player.TotalNotes, player.NoteCount, 0), (player.HitCount, player.PerfectCount, player.MissCount));
        }

        // The name shows which side FirstPlayer has: "Player 1" is below and "Player 2" above.
        // Neither swap may change this or the even balance.
        Assert.Equal((isFirstBelow ? "Player 1" : "Player 2", BattleResult.Draw, 0.5f), (match.FirstPlayer.Name, match.Result, match.GetBalance()));
        // A battle must leave no stars for the song, even when it is played perfectly.
        Assert.Equal(0, GameStatic.getHighScoreStar("test-song"));
        Assert.Empty(run.Errors);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoStopsHalfwayLoses(bool isFirstBelow)
    {
        using var run = Start(isFirstBelow);
        Robot lower = new(run), upper = new(run, isUpper: true);
        run.Player = input =>
        {
            upper.Play(input);
            // From second 5 on only the upper robot plays, so the lower side misses its remaining
            // notes.
            if (run.SongTime < 5)
            {
                lower.Play(input);
            }
        };
        var match = SingToEnd(run);
        Assert.Equal(isFirstBelow ? BattleResult.SecondPlayerWin : BattleResult.FirstPlayerWin, match.Result);
        // The upper side wins in both cases and is called "Player 2" in both. Only its place in
        // the match differs: it is SecondPlayer when the first is below, and FirstPlayer
        // otherwise.
        Assert.Equal("Win: Player 2", run.World.Scenes.Find<TwoBopsterGameResult>()!.gameResult.Content);

        // One Enter is enough for another try.
        var before = run.Game;
        run.Player = null;
        run.Seconds(3);
        run.Strike(Key.Enter);
        // A different controller that is already playing proves a restart; the old one alone would
        // not.
        run.Until(() => GameController.THIS is { } now && now != before && now.isPlaying());
    }

    /// <summary>Each finger plays the half that it touches, at any height in it, and pays for it alone.</summary>
    [Fact]
    public void AWrongPressCostsThePlayerOfTheHalf()
    {
        using var run = Start();
        run.Until(() => run.SongTime > 0.5f);
        // The first note comes at 2, so these touches at 0.5 hit nothing. Heights above 0 belong
        // to the upper half and those below to the lower: two misses above, one below.
        run.Touch(1, 0, y: 0.01f);
        run.Touch(2, 3, y: 5);
        run.Touch(1, 2, y: -0.1f);
        var match = ((TwoBopsterGameController)run.Game).battleMatch!;
        Assert.Equal((1, 2), (match.FirstPlayer.MissCount, match.SecondPlayer.MissCount));

        // Both have a note in this row: one below and one above.
        run.Until(() => run.SongTime >= 2 + GameRun.HitDelay);
        run.Press(1, 3, y: 1);
        // A miss takes one from HitCount. The upper side stood at -2 and rises to -1 with this
        // hit, while the lower stays at -1 until its own press brings it to 0.
        Assert.Equal((-1, -1), (match.FirstPlayer.HitCount, match.SecondPlayer.HitCount));
        run.Press(2, 0, y: -1);
        Assert.Equal((0, -1), (match.FirstPlayer.HitCount, match.SecondPlayer.HitCount));
        // Neither the misses nor the hits of a battle have moved the health bar from its middle.
        Assert.Equal(run.Game.healthBar.MAX_HEALTH / 2, run.Game.healthBar.currentHealth);
    }

    /// <summary>All notes of a row come at once, and one hand can't be in two lanes.</summary>
    [Fact]
    public void AClickTakesARowButNothingOfTheOtherPlayers()
    {
        // Pointer 0 is the mouse; the other tests use 1 and 2 for fingers.
        const int Mouse = 0;
        using PlayRun run = new("2:0,3,1o,2o 4:0", mode: LevelController.GameMode.TwoBopster);
        run.Until(() => run.SongTime >= 2 + GameRun.HitDelay);
        run.Press(Mouse, 3, y: -2);
        // Pressing lane 3 below also takes lane 0 of the same player, while the upper notes in
        // lanes 1 and 2 stay untouched.
        Assert.Equal([0, 3], run.Notes.Where(static n => n.isTouched).Select(static n => n.lane).Order());
    }

    /// <summary>What a hold counts is settled when the song begins; a note with a tag is felt and not counted.</summary>
    [Fact]
    public void AChangeOfSpeedChangesNoTotals()
    {
        using PlayRun run = new("2:0+1.5 4:1#boss 5:2o", musicSeconds: 8, mode: LevelController.GameMode.TwoBopster);
        run.Until(() => run.SongTime > 1);
        // The change comes after the start and before the hold at 2. If the total were worked out
        // again from the new speed, it would no longer match the hits.
        run.Game.ChangeSpeed(run.Game.boxSpeed * 1.7f);
        run.Player = new Robot(run).Play;
        var first = SingToEnd(run).FirstPlayer;
        // One note is counted, not two: the hold counts once and the one tagged "boss" not at all.
        // The upper note at 5 is nobody's here, and only the first player is checked.
        Assert.Equal((first.TotalNotes, 1, 1), (first.HitCount, first.NoteCount, first.PerfectCount));
    }

    /// <summary>Both sides have 100 notes. The share of the first one, as it is told.</summary>
    [Theory]
    [InlineData(0, 0, 0, 0, 0.5f, BattleResult.Draw)]
    [InlineData(10, 0, 0, 5, 0.62f, BattleResult.FirstPlayerWin)] // 0.625: a half goes to the even digit
    [InlineData(0, 5, 10, 0, 0.38f, BattleResult.SecondPlayerWin)]
    [InlineData(0, 0, 60, 0, 0, BattleResult.SecondPlayerWin)]
    [InlineData(60, 0, 0, 0, 1, BattleResult.FirstPlayerWin)]
    public void TheBalanceWeighsHitsAndJudgements(int perfect, int good, int otherPerfect, int otherGood, float balance, BattleResult result)
    {
        BattleMatch match = new(Player(perfect, good), Player(otherPerfect, otherGood));
        // Tuple elements are evaluated from left to right, so ComputeResult has run before Result
        // is read.
        Assert.Equal((balance, result, result), (match.GetBalance(), match.ComputeResult(), match.Result));

        static BattlePlayerStats Player(int perfect, int good)
        {
            BattlePlayerStats player = new("", "", 100, 100, null);
            for (int i = 0; i < perfect + good; i++)
            {
                // The first hits are the perfect ones and the rest are good: (0, 5) makes five
                // good hits.
                player.Hit(1, i < perfect ? BoxState.PERFECT : BoxState.GOOD);
            }

            return player;
        }
    }

    [Fact]
    public void ASideWithoutNotesDraws()
    {
        // One side has no notes to divide by. Nine perfect hits of the other and a miss here must
        // still leave an even balance, and accuracy and perfect rate must be 0.
        BattleMatch match = new(new BattlePlayerStats("", "", 0, 0, null), new BattlePlayerStats("", "", 9, 9, null));
        match.SecondPlayerHit(9, BoxState.PERFECT);
        match.FirstPlayerMiss();
        Assert.Equal((0.5f, BattleResult.Draw, 0, 0), (match.GetBalance(), match.ComputeResult(), match.FirstPlayer.Accuracy, match.FirstPlayer.PerfectRate));
    }

    [Fact]
    public void AChordIsMarkedOnTheLanesOfItsPlayer()
    {
        using var run = Start();
        run.Until(() => run.SongTime >= 9);
        // The row at 9 has lanes 0 and 1 above, a chord on the left, and only lane 3 below. A
        // single note gets no mark, so the lower half shows none.
        Assert.Equal("upper left", string.Join(", ", Marks("lower", TapAreaGroupButton.ins!).Concat(Marks("upper", TapAreaGroupButton.upper!))));

        static IEnumerable<string> Marks(string half, TapAreaGroupButton marks) =>
            new[] { ("left", marks.groupButtonLeft!), ("right", marks.groupButtonRight!) }.Where(m => m.Item2.ActiveSelf).Select(m => $"{half} {m.Item1}");
    }

    [Fact]
    public void ThePauseLeadsToANewBattle()
    {
        using var run = Start(isFirstBelow: false);
        run.Until(() => run.SongTime >= 2);
        var before = run.Game;
        // The old game is changed before it is left, and its controller is kept to tell the new
        // one from it.
        before.healthBar.Decrease(100);
        run.Input.KeyDown(Key.Escape);
        run.Until(() => before.IsPauseOpen);
        run.World.Scenes.FindAll<Button>().Find(static b => b.Object.Name == "again")!.Click();
        run.Until(() => GameController.THIS is { } now && now != before && now.isPlaying());
        // The new battle keeps the choice of sides and begins with a score of 0.
        Assert.Equal(("Player 2", 0), (((TwoBopsterGameController)run.Game).battleMatch!.FirstPlayer.Name, run.Game.score));
    }

    /// <summary>
    /// The music outlasts the last row at 9. Swapping is unlocked in every case, so isSwapped alone
    /// decides whether it is used.
    /// </summary>
    private static PlayRun Start(bool isFirstBelow = true, bool isSwapped = false, bool isDataSwap = false) =>
        new(Chart, musicSeconds: 12, mode: LevelController.GameMode.TwoBopster, song: song =>
        {
            song.isDataSwap = isDataSwap;
            song.UnlockSwapCharacter();
            (LevelController.ins!.isSelectPlayer1, LevelController.ins.isSwapCharacter) = (isFirstBelow, isSwapped);
        });

    /// <summary>
    /// The result screen must be active, not merely present, before the match is read.
    /// </summary>
    private static BattleMatch SingToEnd(PlayRun run)
    {
        run.Until(() => run.World.Scenes.Find<TwoBopsterGameResult>() is { Object.IsActive: true });
        return ((TwoBopsterGameController)run.Game).battleMatch!;
    }
}
