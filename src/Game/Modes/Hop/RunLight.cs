namespace Bopster.Skyrail;

/// <summary>
/// A sprite in the colour of the run. Those colours are dark ones, and differ; here all of them are as light as it takes to be seen on the
/// water.
/// </summary>
public class RunLight : SpriteRenderer
{
    /// <summary>From 0 for black to 1 for white.</summary>
    public float lightness = 0.8f;

    /// <summary>How much of it is seen: the colours of the runs know nothing of that.</summary>
    public float strength = 1;

    /// <summary>Gives the colour of the run; without it this sprite's own colour does.</summary>
    public Material? run;

    protected Color LitColor => Lit(lightness);

    public override void Draw(Engine.Drawing.DrawList list)
    {
        if (Sprite is not null)
        {
            DrawSprite(list, Sprite, Transform.WorldMatrix, LitColor);
        }
    }

    /// <summary>The colour of the run, with the same hue and as pure as before, in a lightness.</summary>
    protected Color Lit(float light)
    {
        var color = run is null ? Color : Color * run.Tint;
        float high = Math.Max(color.R, Math.Max(color.G, color.B)), low = Math.Min(color.R, Math.Min(color.G, color.B));
        float middle = (high + low) / 2;
        float purity = (1 - MathF.Abs((2 * light) - 1)) / Math.Max(0.01f, 1 - MathF.Abs((2 * Math.Min(middle, 1)) - 1));
        return new(Lift(color.R), Lift(color.G), Lift(color.B), color.A * strength);

        float Lift(float channel) => Math.Clamp(light + ((channel - middle) * purity), 0, 1);
    }
}
