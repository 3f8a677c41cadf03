using Engine.Drawing;

namespace Bopster.Skyrail;

/// <summary>What lies on the water all along the road and stays in its place, so that one sees how fast the ball goes by.</summary>
public abstract class WaterMarks : RunLight
{
    /// <summary>From the ball back to where they leave the picture.</summary>
    private const float Behind = 9;

    public Transform ball = null!;

    /// <summary>From the ball to the end of the water.</summary>
    public float sight;

    /// <summary>World units along the road from one row to the next.</summary>
    protected abstract float RowLength { get; }

    public override void Draw(DrawList list)
    {
        var color = LitColor;
        int last = (int)MathF.Floor((ball.Position.Z - Behind) / RowLength);
        for (int row = (int)MathF.Floor((ball.Position.Z + sight) / RowLength); row > last; row--)
        {
            DrawRow(list, row, color);
        }
    }

    protected abstract void DrawRow(DrawList list, int row, in Color color);
}

/// <summary>Little floats between the lanes.</summary>
public sealed class Floats : WaterMarks
{
    private const int Lines = 6;
    private const float LineDistance = 2;

    protected override float RowLength => 1.9f;

    protected override void DrawRow(DrawList list, int row, in Color color)
    {
        var matrix = Matrix4x4.Identity;
        for (int line = 0; line < Lines; line++)
        {
            matrix.Translation = new((line - ((Lines - 1) / 2f)) * LineDistance, Transform.Position.Y, row * RowLength);
            DrawSprite(list, Sprite!, matrix, color);
        }
    }
}

/// <summary>Light that the waves throw back, here and there.</summary>
public sealed class Glints : WaterMarks
{
    private const float HalfWidth = 14;

    protected override float RowLength => 0.8f;

    protected override void DrawRow(DrawList list, int row, in Color color)
    {
        // As if thrown, but the same whenever one looks.
        uint thrown = (uint)row * 2654435761;
        float x = ((thrown >> 8) % 1000 / 500f) - 1, length = 0.8f + ((thrown >> 20) % 100 / 100f);
        var matrix = Matrix4x4.CreateScale(length, 1, 1);
        matrix.Translation = new(x * HalfWidth, Transform.Position.Y, row * RowLength);
        DrawSprite(list, Sprite!, matrix, color);
    }
}
