namespace Engine;

/// <summary>
/// Colours that tint all sprites which share it. A sprite shows the product of them; channels above 1 make it glow. A sprite
/// that is to change alone gets one of its own.
/// </summary>
public sealed class Material(string name) : IColored
{
    /// <summary>The property that <see cref="Color"/> stands for.</summary>
    public const string MainColor = "_Color";

    private readonly Dictionary<string, Color> colors = [];
    private Color product = Color.White;

    public string Name { get; } = name;

    public Color Color
    {
        get => this[MainColor];
        set => this[MainColor] = value;
    }

    /// <summary>All colours together.</summary>
    public Color Tint => product;

    /// <summary>A colour by the name of its property, such as "_TintColor"; white until it is set.</summary>
    public Color this[string property]
    {
        get => colors.GetValueOrDefault(property, Color.White);
        set
        {
            colors[property] = value;
            product = Color.White;
            foreach (var color in colors.Values)
            {
                product *= color;
            }
        }
    }

    public override string ToString() => Name;
}
