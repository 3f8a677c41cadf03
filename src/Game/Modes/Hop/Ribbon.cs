using Engine.Drawing;

namespace Bopster.Skyrail;

/// <summary>A ribbon of light on the last of the ball's way, thin where that was longest ago.</summary>
public sealed class Ribbon : Renderer
{
    private const float Seconds = 0.25f;
    private const float Brightness = 0.85f;
    private const float HalfWidth = 0.55f;
    private const int MostPoints = 64;

    public Transform ball = null!;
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
        var place = ball.Position + middle;
        var way = count == 0 ? Vector3.Zero : place - points[(count - 1) % MostPoints].Place;
        var side = Vector3.Cross(way, place - eye.Position);
        points[count++ % MostPoints] = new(place, side == Vector3.Zero ? side : Vector3.Normalize(side) * HalfWidth, Time.Now);
    }

    private static float Left(in Point point) => Math.Max(0, 1 - ((float)(Time.Now - point.At) / Seconds));

    private readonly record struct Point(Vector3 Place, Vector3 Side, double At);
}
