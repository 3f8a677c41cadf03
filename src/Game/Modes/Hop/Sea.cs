using Engine.Drawing;

namespace Bopster.Skyrail;

/// <summary>The water below the quay: deep, with the light of the run on it. Nothing of the stage is seen through it.</summary>
public sealed class Sea : RunLight
{
    /// <summary>The light along its far edge.</summary>
    private const float Rim = 0.035f;
    private const float RimLightness = 0.8f;
    private const float RimStrength = 0.8f;

    private static readonly Color Far = Color.Hex("#2B2A5E");
    private static readonly Color Near = Color.Hex("#1B1633");

    /// <summary>The part of the picture behind which nothing is seen, as shares: left, bottom, right, top.</summary>
    public Vector4 part;

    // The stage has another camera, and that may be tilted for a moment.
    public override Vector4? Cover => part != default && Camera.Main is { Transform.Angle: 0 } stage
        ? Box(InWorld(stage, part.X, part.Y), InWorld(stage, part.Z, part.W))
        : null;

    public override void Draw(DrawList list)
    {
        var matrix = Transform.WorldMatrix;
        var size = Size!.Value;
        list.Quad(
            Texture.White, new(At(0, 0), default, Far), new(At(size.X, 0), default, Far), new(At(size.X, -size.Y), default, Near), new(At(0, -size.Y), default, Near));
        base.Draw(list);
        var rim = Lit(RimLightness) with { A = RimStrength };
        list.Quad(Texture.White, new(At(0, 0), default, rim), new(At(size.X, 0), default, rim), new(At(size.X, -Rim), default, rim), new(At(0, -Rim), default, rim));

        Vector3 At(float x, float y) => Vector3.Transform(new Vector3(x, y, 0), matrix);
    }

    private static Vector4 Box(Vector3 low, Vector3 high) => new(low.X, low.Y, high.X, high.Y);

    private static Vector3 InWorld(Camera stage, float x, float y) => stage.ToWorld(new(x * Screen.Shared.Width, y * Screen.Shared.Height));
}
