namespace Bopster;

/// <summary>A part of a drawing that can move: what it hangs on, its sprite, and its joint's place from there in world units.</summary>
/// <param name="Parent">Index of the part that it hangs on, -1 for the figure itself. Parents come first.</param>
/// <param name="Order">Its turn when the figure is drawn, from back to front.</param>
public sealed record FigurePart(string Name, int Parent, string Sprite, float X, float Y, int Order);

/// <summary>A drawing that was cut into parts at its joints, as the content build describes it.</summary>
public sealed record Figure(string Name, float[] Size, float[] Pivot, IReadOnlyList<FigurePart> Parts)
{
    // Parts of one layer share their sorting order; what lies nearer to the camera is drawn later.
    private const float DepthOfPart = 0.001f;

    /// <summary>Makes an object for each part, under a root. Children stand where the drawing has them.</summary>
    /// <param name="orderOf">The sorting order for a part's name at the top of the figure; the parts below share it.</param>
    public SceneObject Build(Func<string, int> orderOf)
    {
        SceneObject root = new(Name);
        var made = new SceneObject[Parts.Count];
        int[] orders = new int[Parts.Count];
        float[] depths = new float[Parts.Count];
        for (int i = 0; i < Parts.Count; i++)
        {
            var part = Parts[i];
            depths[i] = -part.Order * DepthOfPart;
            orders[i] = part.Parent < 0 ? orderOf(part.Name) : orders[part.Parent];
            float depthAbove = part.Parent < 0 ? 0 : depths[part.Parent];
            made[i] = new SceneObject(part.Name) { Transform = { LocalPosition = new(part.X, part.Y, depths[i] - depthAbove) } };
            made[i].AddSprite(part.Sprite, orders[i]);
            (part.Parent < 0 ? root : made[part.Parent]).AddChild(made[i]);
        }

        return root;
    }
}
