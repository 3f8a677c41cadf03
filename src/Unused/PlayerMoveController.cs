namespace Bopster;

/// <summary>Moves an object inside a rectangle where a stick leans to, always at full speed on the axis that leans more.</summary>
public sealed class PlayerMoveController : Component
{
    public Stick? inputControl;
    public Transform? target;

    /// <summary>World units a frame; the game shows 60 frames a second.</summary>
    public float moveSpeed = 5;
    public bool canMove = true;

    /// <summary>The lower left and the upper right corner.</summary>
    public Transform? boundaryTransform1;
    public Transform? boundaryTransform2;

    protected override void Update()
    {
        if (!canMove || inputControl is not { } stick || target is null || boundaryTransform1 is null || boundaryTransform2 is null)
        {
            return;
        }

        var way = stick.Value;
        float most = MathF.Max(MathF.Abs(way.X), MathF.Abs(way.Y));
        way = most == 0 ? way : way / most;
        var (low, high) = (boundaryTransform1.Position, boundaryTransform2.Position);
        var at = target.Position;
        target.Position = new(Within(at.X + (way.X * moveSpeed), low.X, high.X), Within(at.Y + (way.Y * moveSpeed), low.Y, high.Y), at.Z);
    }

    private static float Within(float value, float low, float high) => MathF.Min(MathF.Max(value, low), high);
}
