namespace Bopster;

/// <summary>Makes the world of a menu as large as its canvas: one unit of the world is 100 canvas units.</summary>
internal sealed class MenuCamera : Component
{
    public required Canvas Canvas { get; set; }

    public static void Add(Scene scene, Canvas canvas) =>
        scene.Add("Main Camera").Add(new MenuCamera { Canvas = canvas });

    protected override void OnWake()
    {
        Object.GetOrAdd<Camera>();
        Screen.Shared.Resized += Fit;
        Fit();
    }

    protected override void OnDestroy() => Screen.Shared.Resized -= Fit;

    private void Fit() => Get<Camera>()!.Size = Canvas.Size.Y / 2 / Sprite.PixelsPerUnit;
}
