namespace Bopster;

/// <summary>Lets the canvas on its object fit the width of a slender window and the height of every other.</summary>
[Requires(typeof(Canvas))]
public sealed class CanvasScaleMatchModifier : Component
{
    private Vector2 lastSize;

    public static Vector2 GetScreenSize() => new(Screen.Shared.Width, Screen.Shared.Height);

    public void UpdateMatch()
    {
        var size = GetScreenSize();
        if (size != lastSize)
        {
            lastSize = size;
            Get<Canvas>()!.Match = Canvas.MatchFor(size.X, size.Y);
        }
    }

    protected override void OnWake() => UpdateMatch();

    protected override void Update() => UpdateMatch();
}
