/*
 * Plays the whole game at random for three minutes of its own clock and checks that it reports no
 * error and never leaves the player stuck. Every pass lifts or presses one finger, perhaps presses
 * a key, lets a few frames go by and now and then changes the window. It then notes whether there
 * was a way on and fails if the last one is too long ago.
 */
using Bopster.Game.Tests.Menus;

namespace Bopster.Game.Tests;

/// <summary>Somebody who presses anything at any time, with two fingers and a keyboard, and changes the window as well.</summary>
public sealed class RestlessPlayerTests
{
    private const double Minutes = 3;

    /// <summary>The longest that may pass without a song, a new screen or a button in reach: a card and a change of scene.</summary>
    private const double LongestWait = 20;

    private static readonly Key[] Keys = [Key.Escape, Key.Enter, Key.Tab, Key.Up, Key.Down, Key.Left, Key.Right, Key.D, Key.F, Key.J, Key.K];
    private static readonly (int Width, int Height)[] Windows = [(720, 1280), (1600, 900), (1000, 1000)];

    [Theory]
    [InlineData(19)]
    [InlineData(22)]
    [InlineData(30)]
    public void BreaksNothingAndAlwaysFindsAWayOn(int seed)
    {
        // The seed fixes the order of all draws below, so adding or removing one changes what the
        // later ones do.
        Random random = new(seed);
        using GameRun run = new(SceneController.SCENE_HOME, remote: RemoteTable.Read(new LogBook(), "remote.json", Folders.Content()));
        PlayerStats.SetNumberTimePlayGame(2);
        // An empty entry is a finger that is up. A finger down is lifted where it was pressed,
        // even if the button there has gone.
        var fingers = new Vector2?[2];
        double wayOn = 0;
        string scene = "";
        while (run.Clock.Seconds < Minutes * 60)
        {
            int finger = random.Next(fingers.Length);
            if (fingers[finger] is { } place)
            {
                run.Input.Release(finger, place);
                fingers[finger] = null;
            }
            else if (run.InReach() is { Count: > 0 } buttons)
            {
                fingers[finger] = buttons[random.Next(buttons.Count)].Middle;
                run.Input.Press(finger, fingers[finger]!.Value);
            }

            var key = Keys[random.Next(Keys.Length)];
            // The key goes down in about one pass of three but is let go in each, so the game also
            // gets releases without a press.
            if (random.Next(3) == 0)
            {
                run.Input.KeyDown(key);
            }

            // The upper bound is exclusive, so this is 1 to 11 frames.
            run.Frames(random.Next(1, 12));
            run.Input.KeyUp(key);
            if (random.Next(200) == 0)
            {
                (run.Window.Width, run.Window.Height) = Windows[random.Next(Windows.Length)];
            }

            // The time is renewed before it is checked, so a wait that ends in this very pass is
            // not held against the game.
            if (run.Scene() != scene || GameController.THIS is { gameState: GameState.PLAYING } || run.InReach().Count > 0)
            {
                (scene, wayOn) = (run.Scene(), run.Clock.Seconds);
            }

            Assert.True(run.Clock.Seconds < wayOn + LongestWait, $"No way on in {scene} since second {wayOn:0}.");
            Assert.Empty(run.Errors);
        }
    }
}
