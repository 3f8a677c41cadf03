using Engine.Drawing;

namespace Bopster;

/// <summary>Light along both edges of the lanes, in which sparks climb as long as a lucky star helps.</summary>
public sealed class StarLight : SpriteRenderer
{
    private const float Width = 0.5f;
    private const float Brightness = 0.55f;
    private const float SparkSize = 0.5f;
    private const float SparkStep = 0.26f;
    private const float SparkSpeed = 1.6f;
    private const float FadeSeconds = 0.3f;

    /// <summary>From the edge of the lanes.</summary>
    private const float SparkX = 0.12f;

    public LuckyItemManager stars = null!;

    private float light;

    public override void Draw(DrawList list)
    {
        if (light <= 0 || GameController.THIS is not { perfectArea.Position.Y: var line } play)
        {
            return;
        }

        // Upright the lanes end where the stage floor does; notes that rise come from below.
        float half = play.baseCameraSize;
        var (low, high) = play.isNoteDownToUp ? (-half, line) : (line, PlayLayout.IsWide ? half : play.FloorY);
        for (int side = -1; side <= 1; side += 2)
        {
            DrawEdge(list, side, low, high);
        }
    }

    protected override void Update()
    {
        float step = Time.FrameSeconds / FadeSeconds;
        light = Math.Clamp(light + (stars.IsAnyActivating ? step : -step), 0, 1);
    }

    private void DrawEdge(DrawList list, int side, float low, float high)
    {
        var (bright, dark) = (Palette.Lantern with { A = Brightness * light }, Palette.Lantern with { A = 0 });
        float edge = side * PlayLayout.HalfLanesWidth, inner = edge - (side * Width);
        list.Quad(
            Texture.White,
            new(new(edge, high, 0), default, dark),
            new(new(inner, high, 0), default, dark),
            new(new(inner, low, 0), default, dark),
            new(new(edge, low, 0), default, bright));
        for (float y = low + (float)(Time.Now * SparkSpeed % SparkStep); y < high; y += SparkStep)
        {
            float left = (high - y) / (high - low);
            DrawSprite(list, Sprite!, Matrix4x4.CreateScale(SparkSize) * Matrix4x4.CreateTranslation(edge - (side * SparkX), y, 0), Color with { A = light * left });
        }
    }
}
