using Engine.Drawing;

namespace Bopster.Skyrail;

/// <summary>A sprite of which the lower part is under water.</summary>
public sealed class BallSprite : SpriteRenderer
{
    /// <summary>The share of its height that isn't seen.</summary>
    public float Sunk { get; set; }

    public override void Draw(DrawList list)
    {
        if (Sprite is not { } sprite)
        {
            return;
        }

        var (box, part) = (sprite.Box, sprite.PagePart);
        box.Y += (box.W - box.Y) * Sunk;
        part.Y += (part.W - part.Y) * Sunk;
        list.Box(sprite.Page.Value, box, part, Transform.WorldMatrix, Color);
    }
}
