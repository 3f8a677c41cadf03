/*
 * Plays two songs in a simulated game and checks, for a list of window sizes, that the stage
 * scenery leaves no gap at either side of the picture. At each size the camera looks at nobody,
 * then at the opponent, then at the player, and the picture's edges are compared with those that
 * Background measures. Failures are gathered as texts and asserted once at the end, so one run
 * names every bad pair of size and singer.
 */
namespace Bopster.Game.Tests.Stage;

/// <summary>What a window of any shape shows of a stage.</summary>
public class WindowShapeTests
{
    private static readonly (int Width, int Height)[] Shapes = [(720, 1280), (1000, 1000), (1024, 768), (1080, 720), (1280, 720), (3440, 1440), (3440, 968)];

    [Theory]
    [InlineData("rain-check", GameMode.FreePlay)]
    [InlineData("round-the-bay", GameMode.TwoBopster)]
    public void AStageReachesFromEdgeToEdgeWhoeverTheCameraLooksAt(string song, GameMode mode)
    {
        using GameRun run = new();
        run.Frame();
        LevelController.ins!.StartGame(mode, song, false);
        run.World.Scenes.Load(LevelController.GetSceneGameName());
        run.Until(() => GameController.THIS is { isGameReady: true });
        var play = run.Game;
        List<string> wrong = [];
        foreach (var (width, height) in Shapes)
        {
            (run.Window.Width, run.Window.Height) = (width, height);
            run.Frames(2);
            var picture = (Left: play.mainCamera.ToWorld(default).X, Right: play.mainCamera.ToWorld(new(width, 0)).X);
            // In a wide layout the stage need only reach the strip beside the lanes; otherwise it
            // must reach the picture's right edge.
            float end = PlayLayout.IsWide ? -PlayLayout.HalfLanesWidth - play.StripBesideLanes : picture.Right;
            foreach (var singer in (Character?[])[null, play.mapData.opPlayer, play.mapData.myPlayer])
            {
                play.FocusCharacter(singer);
                run.Seconds(0.6);
                var (left, right) = Background(play.background);
                if (left > picture.Left || right < end)
                {
                    wrong.Add($"{width}x{height}, {singer?.Object.Name}: the stage reaches from {left} to {right}, the picture from {picture.Left} to {end}");
                }
            }
        }

        Assert.Empty(wrong);
    }

    // The narrowest of the drawings that are as wide as the scenery.
    private static (float Left, float Right) Background(SceneObject stage)
    {
        const float SceneryWidth = 18.9f;
        var edges = stage.GetAllInChildren<SpriteRenderer>()
            .Where(static part => part.Sprite is { } sprite && sprite.Name.StartsWith("stages/", StringComparison.Ordinal) && sprite.UnitSize.X > SceneryWidth)
            .Select(static part =>
            {
                float width = part.Sprite!.UnitSize.X * part.Transform.Scale.X;
                // The pivot is a share of the width: a drawing 20 wide at 0 with pivot 0.5 starts
                // at -10.
                float left = part.Transform.Position.X - (part.Sprite.Pivot.X * width);
                return (Left: left, Right: left + width);
            })
            .ToList();
        // The span that all these drawings share: -10 to 10 and -9 to 12 give -9 to 10. Max and
        // Min throw if no drawing passed the filter.
        return (edges.Max(static edge => edge.Left), edges.Min(static edge => edge.Right));
    }
}
