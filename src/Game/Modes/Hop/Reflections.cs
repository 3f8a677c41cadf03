using Engine.Drawing;

namespace Bopster.Skyrail;

/// <summary>The lanterns of the quay in the water before it: bars of light that tremble, and are lost farther out.</summary>
public sealed class Reflections : SpriteRenderer
{
    private const int Bars = 7;
    private const float BarDistance = 0.1f;
    private const float Brightness = 0.7f;

    /// <summary>In which the bars swing from side to side, as long as they are apart.</summary>
    private const float Tremble = 0.05f;
    private const float TrembleSpeed = 2.6f;

    /// <summary>Where the lanterns hang, and how wide they shine.</summary>
    private static readonly (float X, float Width)[] Lanterns = [(-2.3f, 0.75f), (-0.95f, 1), (0.5f, 1.1f), (2.35f, 0.75f)];

    public override void Draw(DrawList list)
    {
        foreach (var (x, width) in Lanterns)
        {
            for (int bar = 0; bar < Bars; bar++)
            {
                float left = 1 - ((float)bar / Bars);
                var matrix = Matrix4x4.CreateScale(width * (0.35f + (0.4f * left)), 0.8f, 1);
                matrix.Translation = new(x + (MathF.Sin((float)(Time.Now * TrembleSpeed) + (bar * 2) + x) * Tremble), -BarDistance * (bar + 1), 0);
                DrawSprite(list, Sprite!, matrix * Transform.WorldMatrix, Color with { A = Brightness * left });
            }
        }
    }
}
