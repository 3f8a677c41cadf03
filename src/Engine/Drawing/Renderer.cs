using System.Numerics;

namespace Engine;

/// <summary>
/// A component that draws. All renderers and canvases of a picture share one order: lower first; for equal orders
/// those with the larger z first, then by their place in the hierarchy.
/// </summary>
public abstract class Renderer : Component
{
    /// <summary>The place in the common order.</summary>
    public int SortingOrder { get; set; }

    /// <summary>Whether the masks of the scene show or hide this.</summary>
    public MaskUse Mask { get; set; }

    /// <summary>
    /// The box in the world (left, bottom, right, top) behind which nothing can be seen, or null. What is beneath is not
    /// drawn there: without a graphics card every pixel costs.
    /// </summary>
    public virtual Vector4? Cover => null;

    public abstract void Draw(Drawing.DrawList list);
}

/// <summary>Shows one sprite at the object's place.</summary>
public class SpriteRenderer : Renderer, IColored
{
    public Sprite? Sprite { get; set; }

    public Color Color { get; set; } = Color.White;

    /// <summary>Tints the sprite together with all others that share it.</summary>
    public Material? Material { get; set; }

    public Drawing.Blend Blend { get; set; }

    public bool FlipX { get; set; }

    /// <summary>Stretches the sprite to this size in world units; null shows it as it is.</summary>
    public Vector2? Size { get; set; }

    /// <summary>The box of the drawing now shown, in the world: left, bottom, right, top. Empty without a sprite.</summary>
    public Vector4 WorldBox
    {
        get
        {
            if (Sprite is null)
            {
                var at = Transform.Position;
                return new(at.X, at.Y, at.X, at.Y);
            }

            var box = LocalBox(Sprite);
            var matrix = Transform.WorldMatrix;
            var a = Vector3.Transform(new(box.X, box.Y, 0), matrix);
            var b = Vector3.Transform(new(box.Z, box.Y, 0), matrix);
            var c = Vector3.Transform(new(box.Z, box.W, 0), matrix);
            var d = Vector3.Transform(new(box.X, box.W, 0), matrix);
            var low = Vector3.Min(Vector3.Min(a, b), Vector3.Min(c, d));
            var high = Vector3.Max(Vector3.Max(a, b), Vector3.Max(c, d));
            return new(low.X, low.Y, high.X, high.Y);
        }
    }

    public override void Draw(Drawing.DrawList list)
    {
        if (Sprite is not null)
        {
            DrawSprite(list, Sprite, Transform.WorldMatrix, Color);
        }
    }

    /// <summary>Draws a sprite as this renderer does, at any place.</summary>
    protected void DrawSprite(Drawing.DrawList list, Sprite sprite, in Matrix4x4 matrix, in Color color)
    {
        var tinted = Material is null ? color : color * Material.Tint;
        if (tinted.A <= 0)
        {
            return;
        }

        var box = LocalBox(sprite);
        var part = sprite.PagePart;
        if (FlipX)
        {
            part = new(part.Z, part.Y, part.X, part.W);
        }

        list.Box(sprite.Page.Value, box, part, matrix, tinted, Blend);
        if (tinted.R > 1 || tinted.G > 1 || tinted.B > 1)
        {
            // What is brighter than the drawing itself is added as light.
            Color light = new(Math.Max(0, tinted.R - 1), Math.Max(0, tinted.G - 1), Math.Max(0, tinted.B - 1), tinted.A);
            list.Box(sprite.Page.Value, box, part, matrix, light, Drawing.Blend.Glow);
        }
    }

    private Vector4 LocalBox(Sprite sprite)
    {
        var box = sprite.Box;
        if (FlipX)
        {
            box = new(-box.Z, box.Y, -box.X, box.W);
        }

        if (Size is { } size)
        {
            var unit = sprite.UnitSize;
            float x = unit.X > 0 ? size.X / unit.X : 1;
            float y = unit.Y > 0 ? size.Y / unit.Y : 1;
            box *= new Vector4(x, y, x, y);
        }

        return box;
    }
}
