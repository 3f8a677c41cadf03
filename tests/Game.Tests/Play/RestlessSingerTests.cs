namespace Bopster.Game.Tests.Play;

/// <summary>
/// Somebody who sings well, but pauses, looks elsewhere, pulls at the window and runs out of breath at any moment. Whatever comes
/// together, notes and music stay one, and the song always goes on, with no panel over it.
/// </summary>
public sealed class RestlessSingerTests
{
    private const float AudibleGap = 0.002f;

    /// <summary>Frames of a countdown, of the notes' way to the line, and of a loss that comes right then.</summary>
    private const int LongestSilence = 8 * 60;

    /// <summary>Each act comes once in so many frames; what keeps the song waiting ends sooner.</summary>
    private const int ActEvery = 700;
    private const int BackEvery = 50;

    private static readonly (int Width, int Height)[] Windows = [(720, 1280), (1600, 900), (1000, 1000)];

    [Theory]
    [InlineData(2)]
    [InlineData(17)]
    [InlineData(31)]
    public void TheSongComesThrough(int seed)
    {
        Random random = new(seed);
        using PlayRun run = new(string.Join(' ', Enumerable.Range(2, 50).Select(s => $"{s}:{s % 4}{(s % 5 == 0 ? "+0.8" : "")}")), musicSeconds: 56);
        GameSettings.ADS_MIN_SONGS = int.MaxValue;
        Robot robot = new(run);
        bool hasFocus = true, isCovered = false, isEscapeDown = false;
        int silent = 0;
        float before = 0;
        run.Player = input =>
        {
            robot.Play(input);
            (isEscapeDown ? input.KeyDown : (Action<Key, float>)input.KeyUp)(Key.Escape, 0);
        };
        while (run.World.Scenes.Active.Name == SceneController.SCENE_GAME)
        {
            int act = random.Next(ActEvery);
            bool isTimeToReturn = random.Next(BackEvery) == 0;
            isEscapeDown = act == 0 || (isCovered && isTimeToReturn);
            if (act == 1 || (!hasFocus && isTimeToReturn))
            {
                run.Input.HasFocus = hasFocus = !hasFocus;
            }
            else if (act == 2)
            {
                (run.Window.Width, run.Window.Height) = Windows[random.Next(Windows.Length)];
            }
            else if (act == 3)
            {
                run.Game.healthBar.Decrease(run.Game.healthBar.MAX_HEALTH);
            }

            run.Frame(act == 4 ? random.NextSingle() * 2 : PlayRun.FrameSeconds);
            if (GameController.THIS is not { } game || game.gameState == GameState.PRE_GAME_OVER)
            {
                continue;
            }

            bool isHeard = run.SongTime > before;
            isCovered = run.World.Scenes.Find<MenuKeys>() is not null;
            silent = isHeard || isCovered || !hasFocus ? 0 : silent + 1;
            Assert.True(silent < LongestSilence, $"The song stands still at {run.SongTime}, {game.gameState}.");
            Assert.False(game.isPlaying() && isCovered, $"A panel lies over the song at {run.SongTime}.");
            if (game.isPlaying() && isHeard)
            {
                Assert.InRange(Robot.Gap(run), 0, AudibleGap);
            }

            run.World.Scenes.Find<ReplayGame>()?.FreeRevival();
            before = run.SongTime;
        }

        Assert.Empty(run.Errors);
        Assert.Equal(SceneController.SCENE_GAME_RESULT, run.World.Scenes.Active.Name);
    }
}
