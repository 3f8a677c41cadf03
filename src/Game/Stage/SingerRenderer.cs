namespace Bopster;

/// <summary>
/// Draws a singer in one pose. In the idle pose it draws the parts of the figure in its place, so that a tail or a pair
/// of wings is never still. A wet ground mirrors both.
/// </summary>
public sealed class SingerRenderer : SpriteRenderer
{
    /// <summary>A mirrored singer is shorter, as the ground is seen at an angle.</summary>
    private const float ReflectionHeight = -0.62f;

    private Sprite[] sprites = [];
    private SwayData?[] sways = [];
    private int[] drawingOrder = [];
    private Matrix4x4[] places = [];
    private Figure? figure;
    private Sprite? idle;

    /// <summary>How strongly the ground mirrors the singer, from 0 to 1.</summary>
    public float Reflection { get; set; }

    /// <summary>Beats per minute for the parts that sway.</summary>
    public float Tempo { get; set; } = 100;

    internal void SetFigure(Figure value, Sprite? idlePose, IReadOnlyDictionary<string, SwayData> swaysByPart)
    {
        figure = value;
        idle = idlePose;
        sprites = [.. value.Parts.Select(p => Resources.Sprite(p.Sprite)!)];
        sways = [.. value.Parts.Select(p => swaysByPart.GetValueOrDefault(p.Name))];
        drawingOrder = [.. Enumerable.Range(0, value.Parts.Count).OrderBy(i => value.Parts[i].Order)];
        places = new Matrix4x4[value.Parts.Count];
    }

    public override void Draw(Engine.Drawing.DrawList list)
    {
        var matrix = Transform.WorldMatrix;
        if (Reflection > 0)
        {
            DrawAt(list, Matrix4x4.CreateScale(1, ReflectionHeight, 1) * matrix, Color with { A = Color.A * Reflection });
        }

        DrawAt(list, matrix, Color);
    }

    private void DrawAt(Engine.Drawing.DrawList list, in Matrix4x4 matrix, in Color color)
    {
        if (Sprite is null)
        {
            return;
        }

        if (figure is null || Sprite != idle)
        {
            DrawSprite(list, Sprite, matrix, color);
            return;
        }

        double beat = Time.Now * Tempo / 60;
        for (int i = 0; i < places.Length; i++)
        {
            var part = figure.Parts[i];
            float angle = sways[i] is { } sway ? sway.Degrees * MathF.Sin((float)((beat / sway.Beats) + sway.Phase) * MathF.Tau) : 0;
            places[i] = Matrix4x4.CreateRotationZ(angle * MathF.PI / 180) * Matrix4x4.CreateTranslation(part.X, part.Y, 0)
                * (part.Parent < 0 ? matrix : places[part.Parent]);
        }

        foreach (int i in drawingOrder)
        {
            DrawSprite(list, sprites[i], places[i], color);
        }
    }
}
