using System.Numerics;

namespace Engine.Drawing;

/// <summary>Leaves a share of its colour to all that is drawn and hands it on.</summary>
internal sealed class FadedList : DrawList
{
    private DrawList target = null!;
    private float alpha;

    public void Begin(DrawList list, float share) => (target, alpha) = (list, share);

    public override void Quad(Texture texture, in Corner a, in Corner b, in Corner c, in Corner d, Blend blend = Blend.Normal) =>
        target.Quad(texture, Fade(a), Fade(b), Fade(c), Fade(d), blend);

    public override void SetView(in Matrix4x4 view) => target.SetView(view);

    public override void SetClip(Vector4? leftBottomRightTop) => target.SetClip(leftBottomRightTop);

    public override void Text(TextRun run, in Matrix4x4 place) => target.Text(run with { Color = Fade(run.Color) }, place);

    private Corner Fade(in Corner corner) => corner with { Color = Fade(corner.Color) };

    private Color Fade(in Color color) => color with { A = color.A * alpha };
}
