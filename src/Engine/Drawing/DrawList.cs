using System.Numerics;

namespace Engine.Drawing;

public enum Blend
{
    Normal,

    /// <summary>Adds light; black changes nothing.</summary>
    Glow,
}

/// <summary>One corner of what is drawn: place in the picture, place in the texture (0 to 1), colour with straight alpha.</summary>
public readonly record struct Corner(Vector3 Position, Vector2 Texture, Color Color);

/// <summary>
/// Takes quads in the order in which they cover each other. The platform draws them; a test can record them.
/// </summary>
public abstract class DrawList
{
    /// <summary>The corners lie around the quad: top left, top right, bottom right, bottom left.</summary>
    public abstract void Quad(Texture texture, in Corner a, in Corner b, in Corner c, in Corner d, Blend blend = Blend.Normal);

    /// <summary>
    /// Draws a part of a texture in a box, in the space that the matrix leads out of. Both are left, bottom, right, top;
    /// the part counts from the top of the texture, so its bottom is the larger.
    /// </summary>
    public void Box(Texture texture, in Vector4 box, in Vector4 part, in Matrix4x4 matrix, in Color color, Blend blend = Blend.Normal) =>
        Quad(
            texture,
            new(Vector3.Transform(new Vector3(box.X, box.W, 0), matrix), new(part.X, part.W), color),
            new(Vector3.Transform(new Vector3(box.Z, box.W, 0), matrix), new(part.Z, part.W), color),
            new(Vector3.Transform(new Vector3(box.Z, box.Y, 0), matrix), new(part.Z, part.Y), color),
            new(Vector3.Transform(new Vector3(box.X, box.Y, 0), matrix), new(part.X, part.Y), color),
            blend);

    /// <summary>From here on positions are points seen by this matrix (world or canvas space to the -1..1 of the picture).</summary>
    public abstract void SetView(in Matrix4x4 view);

    /// <summary>Nothing is drawn outside this box, in pixels from the bottom left; null draws everywhere.</summary>
    public abstract void SetClip(Vector4? leftBottomRightTop);

    /// <summary>
    /// Text at any size. The matrix leads from text space (design pixels, y down, origin at the top left of the line) into the view.
    /// </summary>
    public abstract void Text(TextRun run, in Matrix4x4 place);
}

/// <summary>A piece of text in one font, size and colour.</summary>
public readonly record struct TextRun(string Text, string Font, float Size, Color Color, Color Outline, float OutlineWidth);
