using System.Numerics;
using Engine.Drawing;

namespace Engine.UI;

/// <summary>A control that is drawn in its rectangle.</summary>
public abstract class Graphic : Component, IColored
{
    public virtual Color Color { get; set; } = Color.White;

    /// <summary>When false, presses go through to what lies below.</summary>
    public bool IsTouchable { get; set; } = true;

    public RectTransform Rect => (RectTransform)Transform;

    /// <summary>What the groups above leave of the colour's alpha; the canvas sets it right before it draws.</summary>
    internal float TreeAlpha { get; set; } = 1;

    /// <summary>The colour that the state of a button gives to its picture.</summary>
    internal Color StateColor { get; set; } = Color.White;

    /// <summary>The colour to draw with: the own one, faded and tinted by what stands above.</summary>
    protected Color DrawnColor
    {
        get
        {
            var color = Color * StateColor;
            return color with { A = color.A * TreeAlpha };
        }
    }

    public abstract void Draw(DrawList list);
}

/// <summary>Shows any texture.</summary>
public sealed class RawImage : Graphic
{
    public Texture? Texture { get; set; }

    /// <summary>Keeps the shape of the picture, and leaves out what doesn't fit into the rectangle.</summary>
    public bool IsCutToFit { get; set; }

    public override void Draw(DrawList list)
    {
        var color = DrawnColor;
        if (color.A > 0)
        {
            var shown = Texture ?? Texture.White;
            list.Box(shown, Rect.Box, IsCutToFit ? Middle(shown) : new(0, 1, 1, 0), Transform.WorldMatrix, color);
        }
    }

    private Vector4 Middle(Texture picture)
    {
        float wider = picture.Width * Rect.Size.Y / (picture.Height * Rect.Size.X);
        Vector2 left = new(Math.Max(0, 1 - (1 / wider)) / 2, Math.Max(0, 1 - wider) / 2);
        return new(left.X, 1 - left.Y, 1 - left.X, left.Y);
    }
}
