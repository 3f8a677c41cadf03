using Engine.Drawing;

namespace Bopster;

/// <summary>A soft light at the outer edge of each player's half, in the player's colour.</summary>
public sealed class EdgeLight : Renderer
{
    private const float Height = 1.9f;
    private const float Brightness = 0.42f;

    /// <summary>It goes with the lanes.</summary>
    public LaneFloor floor = null!;

    public override void Draw(DrawList list)
    {
        float half = GameController.THIS?.baseCameraSize ?? 0;
        Light(half, half - Height, Palette.Coral);
        Light(-half, Height - half, Palette.Lantern);

        void Light(float edge, float end, Color color)
        {
            float right = PlayLayout.FloorX + PlayLayout.HalfFloorWidth;
            float left = PlayLayout.IsWide ? -PlayLayout.HalfLanesWidth : PlayLayout.FloorX - PlayLayout.HalfFloorWidth;
            var (bright, dark) = (color with { A = Brightness * floor.Light }, color with { A = 0 });
            list.Quad(
                Texture.White,
                new(new(left, edge, 0), default, bright),
                new(new(right, edge, 0), default, bright),
                new(new(right, end, 0), default, dark),
                new(new(left, end, 0), default, dark));
        }
    }
}
