/*
 * Plays a short chart in two free-play modes and follows the light of the hint hand through it:
 * dark during the opponent's note, lit at the player's first note, and dark for good once that one
 * is hit.
 */
using Bopster.Game.Tests.Play;

namespace Bopster.Game.Tests.Modes;

/// <summary>Whoever opens a way to play is shown how it goes, until a first note is hit.</summary>
public class FirstNoteTests
{
    [Theory]
    [InlineData(GameMode.FreePlayShottingGame)]
    [InlineData(GameMode.FreePlayNoteUp)]
    public void TheHandComesWithTheFirstNoteOfThePlayerAndGoesWithTheFirstHit(GameMode mode)
    {
        using PlayRun run = new("1:1o 6:0 8:3", mode: mode);
        run.Until(() => run.SongTime > 2);
        var hand = run.World.Scenes.Find<HintHand>()!;
        // The opponent's note at 1 has passed by now and must not have lit the hand.
        Assert.Equal(0, hand.Light);
        run.Until(() => run.SongTime >= 6 + GameRun.HitDelay);
        Assert.Equal(1, hand.Light);
        Assert.Equal(mode == GameMode.FreePlayNoteUp ? HandMove.Press : HandMove.Rest, hand.Move);

        run.Input.KeyDown(Key.D);
        run.Input.KeyUp(Key.D);
        run.Seconds(0.25);
        Assert.Equal((0, 0), (run.Game.missCount, hand.Light));
        run.Until(() => run.SongTime > 8);
        // The player's second note at 8 has come, and the hand stays dark.
        Assert.Equal(0, hand.Light);
        Assert.Empty(run.Errors);
    }
}
