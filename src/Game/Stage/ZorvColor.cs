namespace Bopster;

/// <summary>A colour that several singers may share, and how long the change to it takes.</summary>
public sealed class ZorvColor
{
    public float r = 1;
    public float g = 1;
    public float b = 1;
    public float a = 1;

    /// <summary>Seconds.</summary>
    public float time;

    public Color ToColor() => new(r, g, b, a);
}
