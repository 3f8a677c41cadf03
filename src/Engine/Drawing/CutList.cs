using System.Numerics;

namespace Engine.Drawing;

/// <summary>Cuts what is drawn along the edges of shapes, keeps what lies inside or outside of them, and hands it on.</summary>
internal sealed class CutList : DrawList
{
    // An edge by which a shape is cut gives it at most one corner more.
    private const int QuadCorners = 4;

    private readonly List<Vector2> corners = [];

    // The lines around each shape as (a, b, c): a x + b y + c is positive on the inner side.
    private readonly List<Vector3> edges = [];
    private readonly List<Range> shapes = [];
    private DrawList target = null!;
    private bool keepsInside;

    public void Begin(DrawList list, MaskUse use, List<SpriteMask> masks)
    {
        Begin(list, use == MaskUse.Inside);
        foreach (var mask in masks)
        {
            corners.Clear();
            mask.AddCorners(corners);
            AddShape();
        }
    }

    /// <summary>Leaves out what lies inside a box: left, bottom, right, top.</summary>
    public void Begin(DrawList list, in Vector4 cover)
    {
        Begin(list, keepsInside: false);
        corners.Clear();
        corners.AddRange([new(cover.X, cover.Y), new(cover.Z, cover.Y), new(cover.Z, cover.W), new(cover.X, cover.W)]);
        AddShape();
    }

    public override void Quad(Texture texture, in Corner a, in Corner b, in Corner c, in Corner d, Blend blend = Blend.Normal) =>
        Draw(texture, [a, b, c, d], blend, 0);

    public override void SetView(in Matrix4x4 view) => target.SetView(view);

    public override void SetClip(Vector4? leftBottomRightTop) => target.SetClip(leftBottomRightTop);

    public override void Text(TextRun run, in Matrix4x4 place) => target.Text(run, place);

    private void Begin(DrawList list, bool keepsInside)
    {
        (target, this.keepsInside) = (list, keepsInside);
        edges.Clear();
        shapes.Clear();
    }

    private void AddShape()
    {
        float area = 0;
        for (int i = 0; i < corners.Count; i++)
        {
            area += Cross(corners[i], corners[(i + 1) % corners.Count]);
        }

        // A shape that is pressed flat covers nothing.
        if (area == 0)
        {
            return;
        }

        int first = edges.Count;
        for (int i = 0; i < corners.Count; i++)
        {
            var from = corners[i];
            var way = (corners[(i + 1) % corners.Count] - from) * MathF.Sign(area);
            edges.Add(new(-way.Y, way.X, -Cross(way, from)));
        }

        shapes.Add(first..edges.Count);
    }

    // What lies beyond an edge of the shape is left to the shapes after it, so that nothing is drawn twice where two overlap.
    private void Draw(Texture texture, ReadOnlySpan<Corner> piece, Blend blend, int shape)
    {
        if (shape == shapes.Count)
        {
            if (!keepsInside)
            {
                DrawFan(texture, piece, blend);
            }

            return;
        }

        Span<Corner> rest = stackalloc Corner[QuadCorners + edges.Count];
        Span<Corner> part = stackalloc Corner[rest.Length];
        piece.CopyTo(rest);
        int count = piece.Length;
        for (int edge = shapes[shape].Start.Value; edge < shapes[shape].End.Value; edge++)
        {
            int beyond = Cut(rest[..count], -edges[edge], part);
            if (beyond > 2)
            {
                Draw(texture, part[..beyond], blend, shape + 1);
            }

            count = Cut(rest[..count], edges[edge], part);
            if (count < 3)
            {
                return;
            }

            part[..count].CopyTo(rest);
        }

        if (keepsInside)
        {
            DrawFan(texture, rest[..count], blend);
        }
    }

    private void DrawFan(Texture texture, ReadOnlySpan<Corner> piece, Blend blend)
    {
        for (int i = 1; i + 1 < piece.Length; i += 2)
        {
            target.Quad(texture, piece[0], piece[i], piece[i + 1], piece[Math.Min(i + 2, piece.Length - 1)], blend);
        }
    }

    /// <summary>Writes what lies on the inner side of an edge and returns its number of corners.</summary>
    private static int Cut(ReadOnlySpan<Corner> piece, in Vector3 edge, Span<Corner> part)
    {
        int kept = 0;
        for (int i = 0; i < piece.Length; i++)
        {
            ref readonly var corner = ref piece[i];
            ref readonly var next = ref piece[(i + 1) % piece.Length];
            float inside = Inside(corner.Position, edge);
            float nextInside = Inside(next.Position, edge);
            if (inside >= 0)
            {
                part[kept++] = corner;
            }

            if (inside >= 0 != nextInside >= 0)
            {
                part[kept++] = Between(corner, next, inside / (inside - nextInside));
            }
        }

        return kept;
    }

    private static float Cross(Vector2 a, Vector2 b) => (a.X * b.Y) - (a.Y * b.X);

    private static float Inside(in Vector3 place, in Vector3 edge) => (edge.X * place.X) + (edge.Y * place.Y) + edge.Z;

    private static Corner Between(in Corner a, in Corner b, float share) => new(
        Vector3.Lerp(a.Position, b.Position, share), Vector2.Lerp(a.Texture, b.Texture, share), Color.Lerp(a.Color, b.Color, share));
}
