using Bopster.Game.Tests.Menus;
using Engine.Drawing;

namespace Bopster.Game.Tests.Hud;

public class PanelTests
{
    /// <summary>
    /// What can be opened in a song is held ready all the time, and a song leaves little memory. So a drawing that its panels need
    /// says data-pages="play"; one that doesn't brings all other drawings of the menus with it.
    /// </summary>
    [Fact]
    public void ThePanelsOfASongAreSmall()
    {
        using GameRun run = new();
        run.Open(SceneController.SCENE_GAME);

        // Which pictures the loading overlay has with it is left to chance.
        var pages = new Picture(run.World).PagesToCome(all: false).Select(static p => p.Value).Where(static p => !p.Name.Contains("loading")).ToList();
        Assert.Contains(pages, static p => p.Name.Contains("menus"));
        int bytes = pages.Sum(static p => p.Bytes);
        Assert.True(bytes < 11_000_000, $"{bytes} bytes: {string.Join(", ", pages.Select(static p => p.Name))}");
    }
}
