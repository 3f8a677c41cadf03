namespace Bopster.Skyrail;

/// <summary>Gives every run on the water a colour of its own.</summary>
public sealed class GameTheme : Singleton<GameTheme>
{
    private const string RoadColor = "_TintColor";

    /// <summary>Single things that take the colour.</summary>
    public SceneObject?[] bgList = [];
    public Material[] roadShaderList = [];
    public Material[] platformShaderList = [];

    public float roadAlpha = 0.4f;
    public float platformColorFactor = 1.3f;

    /// <summary>Seconds.</summary>
    public float tweenTime = 2;

    public int currentThemeIndex;
    public Color currentGameColor;

    /// <summary>The colour, with another alpha unless that is below 0.</summary>
    public static Color GetColor(GameColor color, float alpha) => new(color.r, color.g, color.b, alpha >= 0 ? alpha : color.a);

    /// <summary>Another colour than the last.</summary>
    public void RandomTheme()
    {
        int next;
        do
        {
            next = Chance.Shared.Range(0, SkyrailTuning.themeColors.Count);
        }
        while (next == currentThemeIndex);
        SetTheme(next);
    }

    public void SetTheme(int index)
    {
        var color = SkyrailTuning.themeColors[index];
        currentThemeIndex = index;
        currentGameColor = GetColor(color, -1);
        foreach (var part in bgList)
        {
            if (part.IsAlive())
            {
                SetColor(part, currentGameColor);
            }
        }

        foreach (var material in roadShaderList)
        {
            Tween.To(material, static m => m[RoadColor], static (m, v) => m[RoadColor] = v, GetColor(color, roadAlpha), tweenTime).On(material);
        }

        foreach (var material in platformShaderList)
        {
            material.ColorTo(GetColor(color.ScaleRgb(platformColorFactor), -1), tweenTime);
        }
    }

    /// <summary>Fades pictures, words and sprites of an object to a colour; new particles have it at once, some more and some less.</summary>
    public void SetColor(SceneObject part, Color color)
    {
        part.Get<Image>()?.ColorTo(color, tweenTime);
        part.Get<Text>()?.ColorTo(color, tweenTime);
        part.Get<SpriteRenderer>()?.ColorTo(color, tweenTime);
        if (part.Get<ParticleSystem>() is { } particles)
        {
            (particles.StartColor, particles.OtherStartColor) = (color, Color.White);
        }
    }
}
