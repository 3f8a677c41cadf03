namespace Bopster;

/// <summary>The developer's console over whatever the game shows. It exists only where it was asked for.</summary>
public static class ConsolePanel
{
    /// <summary>Above the loading overlays too; only the house cards are higher.</summary>
    private const int Order = 20000;

    /// <summary>Adds the console to a running game; it stays through all scenes.</summary>
    public static void Add(World world)
    {
        var canvas = Ui.Canvas("Console", Order).Object;
        var panel = Ui.Holder(canvas, "Panel");
        Ui.Fill(panel, Palette.Night with { A = 0.92f }).Place(Anchor.Top, 0, 0, 4000, 430);
        DebugConsole console = new()
        {
            panel = panel,
            told = Ui.Text(panel, "\"help\" lists the commands.", 24, Palette.Lilac).Aligned(Align.Start, Align.Start).Place(Anchor.Top, 0, -20, 600, 320),
            line = Ui.Input(panel, "support/field", "", 26).Place(Anchor.Top, 0, -352, 620, 66),
        };
        console.told.Wraps = true;
        panel.SetActive(false);
        canvas.Add(console);
        canvas.Add(new DebugList { console = console });
        world.Scenes.Kept.Add(canvas);
    }
}
