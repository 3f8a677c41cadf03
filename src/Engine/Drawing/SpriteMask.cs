using System.Numerics;

namespace Engine;

public enum MaskUse
{
    /// <summary>Masks change nothing.</summary>
    None,

    /// <summary>Only what lies inside a mask is seen.</summary>
    Inside,

    /// <summary>Only what lies outside all masks is seen.</summary>
    Outside,
}

/// <summary>A flat shape that shows or hides the sprites that ask for it. It moves, turns and grows with its object.</summary>
public sealed class SpriteMask : Component
{
    public static readonly IReadOnlyList<Vector2> Box = [new(-0.5f, -0.5f), new(0.5f, -0.5f), new(0.5f, 0.5f), new(-0.5f, 0.5f)];

    /// <summary>The corners, one after another around a shape without dents; the object's place is at 0, 0.</summary>
    public IReadOnlyList<Vector2> Shape { get; set; } = Box;

    /// <summary>What the shape is multiplied by.</summary>
    public Vector2 Size { get; set; } = Vector2.One;

    /// <summary>Where the corners stand in the world.</summary>
    internal void AddCorners(List<Vector2> corners)
    {
        var matrix = Transform.WorldMatrix;
        for (int i = 0; i < Shape.Count; i++)
        {
            corners.Add(Vector2.Transform(Shape[i] * Size, matrix));
        }
    }
}
