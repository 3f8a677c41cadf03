namespace Bopster;

/// <summary>The road of challenges as a menu of its own.</summary>
internal static class ChallengeScene
{
    private const int SheetOrder = MenuParts.CanvasOrder + 10;

    /// <summary>Reads the road beside the frames.</summary>
    public static void Read() => Resources.Load<ChallengeRoadMap>(ChallengeRoadMap.Name);

    public static void Build(Scene scene)
    {
        var canvas = Ui.Canvas("Road", MenuParts.CanvasOrder);
        MenuCamera.Add(scene, canvas);
        scene.Add("GameStatic").Add<GameStatic>();
        var sheet = Ui.Canvas("Sheet", SheetOrder);
        var road = ChallengeRoad.Add(canvas, sheet);
        MenuParts.KeepAboveStrip(canvas, road.Object);
        scene.Add(canvas.Object);
        scene.Add(sheet.Object);
        Notices.Add(scene);
    }
}
