using System.Numerics;

namespace Engine;

/// <summary>
/// A drawing, or a part of a page that holds many. Sizes are in design pixels: 100 of them are one world unit,
/// and one of them is one unit of a canvas.
/// </summary>
public sealed class Sprite
{
    public const float PixelsPerUnit = 100;

    /// <summary>The full name, such as "singers/pip/sing-0".</summary>
    public required string Name { get; init; }

    /// <summary>Opened when the sprite is first drawn, or soon may be.</summary>
    public required Lazy<Texture> Page { get; init; }

    /// <summary>Where the trimmed drawing lies in the page: left, top, width, height in texture pixels.</summary>
    public required Vector4 Source { get; init; }

    /// <summary>The size before empty borders were cut off.</summary>
    public required Vector2 Size { get; init; }

    /// <summary>Left and top of the trimmed drawing inside the full one.</summary>
    public Vector2 Trim { get; init; }

    /// <summary>Size of the trimmed drawing.</summary>
    public required Vector2 TrimmedSize { get; init; }

    /// <summary>The point that stands at the object's place, from 0 to 1 from the bottom left.</summary>
    public Vector2 Pivot { get; init; } = new(0.5f, 0.5f);

    /// <summary>Insets that don't stretch: left, bottom, right, top. Zero for an ordinary sprite.</summary>
    public Vector4 Border { get; init; }

    public Vector2 UnitSize => Size / PixelsPerUnit;

    /// <summary>The trimmed box relative to the pivot, in world units with y up: left, bottom, right, top.</summary>
    public Vector4 Box
    {
        get
        {
            float left = Trim.X - (Pivot.X * Size.X);
            float top = ((1 - Pivot.Y) * Size.Y) - Trim.Y;
            return new Vector4(left, top - TrimmedSize.Y, left + TrimmedSize.X, top) / PixelsPerUnit;
        }
    }

    /// <summary>Where the drawing lies in its page, as shares of it: left, bottom, right, top; the page counts from its top.</summary>
    public Vector4 PagePart
    {
        get
        {
            var page = Page.Value;
            return new Vector4(Source.X, Source.Y + Source.W, Source.X + Source.Z, Source.Y)
                / new Vector4(page.Width, page.Height, page.Width, page.Height);
        }
    }

    /// <summary>A sprite that shows a whole texture.</summary>
    public static Sprite Of(Texture texture, Vector2? pivot = null) => new()
    {
        Name = texture.Name,
        Page = new Lazy<Texture>(texture),
        Source = new(0, 0, texture.Width, texture.Height),
        Size = new(texture.Width, texture.Height),
        TrimmedSize = new(texture.Width, texture.Height),
        Pivot = pivot ?? new(0.5f, 0.5f),
    };

    /// <summary>The uppermost part of the drawing, for what is made shorter and must not be squeezed.</summary>
    public Sprite TopPart(float share) => new()
    {
        Name = Name,
        Page = Page,
        Source = Source with { W = Source.W * share },
        Size = Size with { Y = Size.Y * share },
        TrimmedSize = TrimmedSize with { Y = TrimmedSize.Y * share },
        Trim = Trim,
        Pivot = Pivot,
    };

    public override string ToString() => Name;
}
