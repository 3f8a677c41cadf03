using System.Numerics;
using Engine.Drawing;

namespace Engine.UI;

/// <summary>How an image that is shown in part appears.</summary>
public enum FillWay
{
    None,
    LeftToRight,
    RightToLeft,
    BottomToTop,
    TopToBottom,

    /// <summary>Like the hand of a clock, from the top.</summary>
    Clockwise,
}

/// <summary>Shows a sprite stretched to the rectangle; borders of the sprite don't stretch. Without a sprite it is a plain colour.</summary>
public class Image : Graphic
{
    // A middle wider than this, in canvas units, is meant to be stretched.
    private const float DrawnMiddle = 24;

    public Sprite? Sprite { get; set; }

    public FillWay Fill { get; set; }

    /// <summary>The share that is shown, 0 to 1.</summary>
    public float FillAmount { get; set; } = 1;

    /// <summary>Keeps the sprite's proportions inside the rectangle.</summary>
    public bool KeepsAspect { get; set; }

    public Blend Blend { get; set; }

    /// <summary>What the state of a button shows in place of the sprite.</summary>
    internal Sprite? StateSprite { get; set; }

    /// <summary>Gives the rectangle the size of the sprite.</summary>
    public void UseSpriteSize()
    {
        if (Sprite is not null)
        {
            Rect.SizeDelta = Sprite.Size;
        }
    }

    public override void Draw(DrawList list)
    {
        var color = DrawnColor;
        float shown = Fill == FillWay.None ? 1 : Math.Clamp(FillAmount, 0, 1);
        if (color.A <= 0 || shown <= 0)
        {
            return;
        }

        var matrix = Transform.WorldMatrix;
        var box = Rect.Box;
        if ((StateSprite ?? Sprite) is not { } sprite)
        {
            DrawFilled(list, Texture.White, box, box, Vector4.Zero, shown, matrix, color);
            return;
        }

        if (KeepsAspect)
        {
            box = Fit(box, sprite.Size);
        }

        var page = sprite.Page.Value;
        var part = sprite.PagePart;
        if (sprite.Border != Vector4.Zero)
        {
            DrawSliced(list, page, sprite, box, part, shown, matrix, color);
        }
        else
        {
            DrawFilled(list, page, box, Trimmed(sprite, box), part, shown, matrix, color);
        }
    }

    private static Vector4 Fit(Vector4 box, Vector2 size)
    {
        float width = box.Z - box.X;
        float height = box.W - box.Y;
        float scale = Math.Min(width / size.X, height / size.Y);
        float x = (width - (size.X * scale)) / 2;
        float y = (height - (size.Y * scale)) / 2;
        return new(box.X + x, box.Y + y, box.Z - x, box.W - y);
    }

    // The box stands for the whole drawing; its empty borders were cut off.
    private static Vector4 Trimmed(Sprite sprite, Vector4 box)
    {
        var scale = new Vector2(box.Z - box.X, box.W - box.Y) / sprite.Size;
        float left = box.X + (sprite.Trim.X * scale.X);
        float top = box.W - (sprite.Trim.Y * scale.Y);
        return new(left, top - (sprite.TrimmedSize.Y * scale.Y), left + (sprite.TrimmedSize.X * scale.X), top);
    }

    private static Vector4 Cut(FillWay way, Vector4 box, float share)
    {
        switch (way)
        {
            case FillWay.LeftToRight:
                box.Z = box.X + ((box.Z - box.X) * share);
                break;
            case FillWay.RightToLeft:
                box.X = box.Z - ((box.Z - box.X) * share);
                break;
            case FillWay.BottomToTop:
                box.W = box.Y + ((box.W - box.Y) * share);
                break;
            case FillWay.TopToBottom:
                box.Y = box.W - ((box.W - box.Y) * share);
                break;
        }

        return box;
    }

    // The share counts over the whole box; what is drawn of it lies in the inner one.
    private void DrawFilled(DrawList list, Texture page, Vector4 box, Vector4 inner, Vector4 part, float shown, in Matrix4x4 matrix, Color color)
    {
        if (Fill == FillWay.Clockwise && shown < 1)
        {
            DrawSector(list, page, box, inner, part, shown, matrix, color);
            return;
        }

        if (shown < 1)
        {
            var cut = Cut(Fill, box, shown);
            var size = new Vector2(inner.Z - inner.X, inner.W - inner.Y);
            Vector4 seen = new(Math.Max(inner.X, cut.X), Math.Max(inner.Y, cut.Y), Math.Min(inner.Z, cut.Z), Math.Min(inner.W, cut.W));
            if (seen.X >= seen.Z || seen.Y >= seen.W)
            {
                return;
            }

            part = new(
                part.X + ((part.Z - part.X) * (seen.X - inner.X) / size.X),
                part.Y + ((part.W - part.Y) * (seen.Y - inner.Y) / size.Y),
                part.X + ((part.Z - part.X) * (seen.Z - inner.X) / size.X),
                part.Y + ((part.W - part.Y) * (seen.W - inner.Y) / size.Y));
            inner = seen;
        }

        list.Box(page, inner, part, matrix, color, Blend);
    }

    private void DrawSliced(DrawList list, Texture page, Sprite sprite, Vector4 box, Vector4 part, float shown, in Matrix4x4 matrix, Color color)
    {
        // When the box is too small for the borders they shrink together, and with them so much of the middle as may hold
        // a part of the drawing, like the tip of a ribbon.
        var border = sprite.Border;
        var rigid = new Vector2(border.X + border.Z, border.Y + border.W);
        rigid += Vector2.Min(sprite.Size - rigid, new Vector2(DrawnMiddle));
        float shrink = Math.Min(1, Math.Min((box.Z - box.X) / rigid.X, (box.W - box.Y) / rigid.Y));
        Vector4 trim = new(
            sprite.Trim.X,
            sprite.Size.Y - sprite.Trim.Y - sprite.TrimmedSize.Y,
            sprite.Size.X - sprite.Trim.X - sprite.TrimmedSize.X,
            sprite.Trim.Y);
        var outer = box + (new Vector4(trim.X, trim.Y, -trim.Z, -trim.W) * shrink);
        var inset = Vector4.Max(Vector4.Zero, border - trim);
        var cut = Cut(Fill, box, shown);
        Span<float> xs = [outer.X, outer.X + (inset.X * shrink), outer.Z - (inset.Z * shrink), outer.Z];
        Span<float> ys = [outer.Y, outer.Y + (inset.Y * shrink), outer.W - (inset.W * shrink), outer.W];
        var unit = new Vector2(part.Z - part.X, part.W - part.Y) / sprite.TrimmedSize;
        Span<float> us = [part.X, part.X + (inset.X * unit.X), part.Z - (inset.Z * unit.X), part.Z];
        Span<float> vs = [part.Y, part.Y + (inset.Y * unit.Y), part.W - (inset.W * unit.Y), part.W];
        for (int row = 0; row < 3; row++)
        {
            for (int column = 0; column < 3; column++)
            {
                Vector4 cell = new(xs[column], ys[row], xs[column + 1], ys[row + 1]);
                Vector4 seen = new(Math.Max(cell.X, cut.X), Math.Max(cell.Y, cut.Y), Math.Min(cell.Z, cut.Z), Math.Min(cell.W, cut.W));
                if (seen.X >= seen.Z || seen.Y >= seen.W)
                {
                    continue;
                }

                float u = (us[column + 1] - us[column]) / (cell.Z - cell.X);
                float v = (vs[row + 1] - vs[row]) / (cell.W - cell.Y);
                Vector4 texture = new(
                    us[column] + ((seen.X - cell.X) * u),
                    vs[row] + ((seen.Y - cell.Y) * v),
                    us[column] + ((seen.Z - cell.X) * u),
                    vs[row] + ((seen.W - cell.Y) * v));
                list.Box(page, seen, texture, matrix, color, Blend);
            }
        }
    }

    // A fan about the middle of the box, cut at its corners. Each piece is a quad whose last two corners fall together.
    private void DrawSector(DrawList list, Texture page, Vector4 box, Vector4 inner, Vector4 part, float shown, in Matrix4x4 matrix, Color color)
    {
        Vector2 middle = new((box.X + box.Z) / 2, (box.Y + box.W) / 2);
        Vector2 half = new((box.Z - box.X) / 2, (box.W - box.Y) / 2);
        var scale = new Vector2(part.Z - part.X, part.W - part.Y) / new Vector2(inner.Z - inner.X, inner.W - inner.Y);
        ReadOnlySpan<float> corners = [0, 0.125f, 0.375f, 0.625f, 0.875f, 1];
        for (int i = 0; i + 1 < corners.Length && corners[i] < shown; i++)
        {
            var a = At(corners[i], matrix);
            var b = At(Math.Min(shown, corners[i + 1]), matrix);
            var c = Place(middle, matrix);
            list.Quad(page, a, b, c, c, Blend);
        }

        Corner At(float share, in Matrix4x4 m)
        {
            // On the edge of a square, so that the pieces end at the corners whatever the proportions are.
            var (sin, cos) = MathF.SinCos(share * 2 * MathF.PI);
            float reach = 1 / Math.Max(Math.Abs(sin), Math.Abs(cos));
            return Place(middle + (new Vector2(sin, cos) * reach * half), m);
        }

        Corner Place(Vector2 point, in Matrix4x4 m)
        {
            point = Vector2.Clamp(point, new(inner.X, inner.Y), new(inner.Z, inner.W));
            var texture = new Vector2(part.X, part.Y) + ((point - new Vector2(inner.X, inner.Y)) * scale);
            return new(Vector3.Transform(new Vector3(point, 0), m), texture, color);
        }
    }
}
