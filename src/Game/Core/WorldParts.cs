namespace Bopster;

/// <summary>Makes what can be seen in the world: sprites, and words that stand there like them.</summary>
internal static class WorldParts
{
    public static SpriteRenderer AddSprite(this SceneObject host, string sprite, int order) => host.AddSprite(Resources.Sprite(sprite), order);

    public static SpriteRenderer AddSprite(this SceneObject host, Sprite? sprite, int order) =>
        host.Add<SpriteRenderer>(r => (r.Sprite, r.SortingOrder) = (sprite, order));

    /// <summary>A canvas for words; a hundred of its units are one of the world.</summary>
    public static SceneObject AddCanvas(this SceneObject parent, string name, Vector2 place, int order)
    {
        var canvas = parent.AddChild(name);
        canvas.Transform.LocalPosition = new(place, 0);
        canvas.Transform.LocalScale = new(0.01f, 0.01f, 1);
        canvas.Add<Canvas>(c => (c.Space, c.SortingOrder) = (CanvasSpace.Camera, order));
        return canvas;
    }
}
