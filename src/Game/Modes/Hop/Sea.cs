using Engine.Drawing;

namespace Bopster.Skyrail;

/// <summary>
/// The water below the quay: deep, with the light of the run on it, less and less towards the player. Nothing of the stage is seen through
/// it. It is one layer, because it is large.
/// </summary>
public sealed class Sea : RunLight
{
    /// <summary>The light along its far edge.</summary>
    private const float Rim = 0.035f;
    private const float RimLightness = 0.8f;
    private const float RimStrength = 0.8f;

    private static readonly Color Far = Color.Hex("#2B2A5E");
    private static readonly Color Near = Color.Hex("#1B1633");

    /// <summary>How much light lies on it, by shares of the way to the player.</summary>
    private static readonly (float Share, float Light)[] Lights = [(0, 0.6f), (0.4f, 0.36f), (1, 0.1f)];

    /// <summary>The part of the picture behind which nothing is seen, as shares: left, bottom, right, top.</summary>
    public Vector4 part;

    // The stage has another camera, and that may be tilted for a moment.
    public override Vector4? Cover => part != default && Camera.Main is { Transform.Angle: 0 } stage
        ? Box(InWorld(stage, part.X, part.Y), InWorld(stage, part.Z, part.W))
        : null;

    public override void Draw(DrawList list)
    {
        var (matrix, size, light) = (Transform.WorldMatrix, Size!.Value, LitColor);
        for (int i = 1; i < Lights.Length; i++)
        {
            Band(Lights[i - 1].Share * size.Y, Lights[i].Share * size.Y, ColorAt(i - 1), ColorAt(i));
        }

        var rim = Lit(RimLightness) with { A = RimStrength };
        Band(0, Rim, rim, rim);

        Color ColorAt(int i) => Color.Lerp(Color.Lerp(Far, Near, Lights[i].Share), light with { A = 1 }, Lights[i].Light * light.A);

        void Band(float from, float to, Color upper, Color lower) => list.Quad(
            Texture.White, new(At(0, from), default, upper), new(At(size.X, from), default, upper), new(At(size.X, to), default, lower), new(At(0, to), default, lower));

        Vector3 At(float x, float y) => Vector3.Transform(new Vector3(x, -y, 0), matrix);
    }

    private static Vector4 Box(Vector3 low, Vector3 high) => new(low.X, low.Y, high.X, high.Y);

    private static Vector3 InWorld(Camera stage, float x, float y) => stage.ToWorld(new(x * Screen.Shared.Width, y * Screen.Shared.Height));
}
