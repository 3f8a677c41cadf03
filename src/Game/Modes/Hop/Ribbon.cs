using Engine.Drawing;

namespace Bopster.Skyrail;

/// <summary>A ribbon of light on the last of the ball's way through the air, thin where that was longest ago.</summary>
public sealed class Ribbon : Renderer
{
    private const float Seconds = 0.25f;
    private const float Brightness = 0.85f;
    private const float HalfWidth = 0.55f;
    private const int MostPoints = 64;

    public Player player = null!;
    public Transform eye = null!;

    /// <summary>From the ball's place to its middle.</summary>
    public Vector3 middle;

    private readonly Point[] points = new Point[MostPoints];
    private int count;

    public override void Draw(DrawList list)
    {
        for (int i = Math.Max(1, count - MostPoints + 1); i < count; i++)
        {
            var (from, to) = (points[(i - 1) % MostPoints], points[i % MostPoints]);
            float start = Left(from), end = Left(to);
            if (end <= 0)
            {
                continue;
            }

            var (faint, bright) = (Palette.Lantern with { A = Brightness * start }, Palette.Lantern with { A = Brightness * end });
            list.Quad(
                Texture.White,
                new(from.Place - (from.Side * start), default, faint),
                new(to.Place - (to.Side * end), default, bright),
                new(to.Place + (to.Side * end), default, bright),
                new(from.Place + (from.Side * start), default, faint));
        }
    }

    protected override void LateUpdate()
    {
        var place = player.jumpingPart.Position + middle;
        var last = count == 0 ? default : points[(count - 1) % MostPoints];
        var side = Vector3.Cross(place - last.Place, place - eye.Position);
        side = side == Vector3.Zero ? last.Side : Vector3.Normalize(side) * HalfWidth;

        // Where the ball turns back, the ribbon must not twist; and a ball that drifts leaves none.
        bool isHopping = player.hopProgress > 0;
        points[count++ % MostPoints] = new(place, Vector3.Dot(side, last.Side) < 0 ? -side : side, isHopping ? Time.Now : double.MinValue);
    }

    private static float Left(in Point point) => Math.Max(0, 1 - ((float)(Time.Now - point.At) / Seconds));

    private readonly record struct Point(Vector3 Place, Vector3 Side, double At);
}
