using System.Text;
using System.Text.RegularExpressions;

namespace Bopster;

// What the game's design names in this room and nothing needs.

public static partial class StringUtils
{
    /// <summary>Any Latin letter without its accents, by taking it apart.</summary>
    public static string convertToUnSign3(string text) =>
        CombiningMarks().Replace(text.Normalize(NormalizationForm.FormD), "").Replace('đ', 'd').Replace('Đ', 'D');

    [GeneratedRegex(@"\p{IsCombiningDiacriticalMarks}+")]
    private static partial Regex CombiningMarks();
}

public static partial class GameUtils
{
    /// <summary>"01:02:03", or "02d - 03:00:00" from one whole day on.</summary>
    public static string FormatRemainingTime(TimeSpan time) =>
        time.Days >= 1
            ? $"{time.Days:00}d - {time.Hours:00}:{time.Minutes:00}:{time.Seconds:00}"
            : $"{time.Hours:00}:{time.Minutes:00}:{time.Seconds:00}";

    public static void DestroyChildren(SceneObject parent)
    {
        foreach (var child in parent.Children.ToArray())
        {
            child.Destroy();
        }
    }

    /// <summary>Takes one component off its object at once, not at the end of the frame.</summary>
    public static void DestroyComponentImmediate<T>(SceneObject carrier)
        where T : Component => carrier.Get<T>()?.DestroyNow();

    /// <summary>Scales a sprite so that it fits into a box and keeps its shape; returns the scale.</summary>
    public static float FitSpriteScale(SpriteRenderer renderer, float width, float height)
    {
        var size = renderer.Sprite?.UnitSize ?? Vector2.One;
        float factor = Math.Min(width / size.X, height / size.Y);
        renderer.Transform.LocalScale = new(factor, factor, 1);
        return factor;
    }

    public static void ShowInsideMask(SpriteRenderer renderer) => renderer.Mask = MaskUse.Inside;

    public static string CompareText(CompareMode mode) => mode switch
    {
        CompareMode.MORE_THAN => "more than",
        CompareMode.LESS_THAN => "less than",
        _ => "equal",
    };
}

public static partial class MiscUtils
{
    /// <summary>Whether the animator has a parameter of exactly this name; false without an animator.</summary>
    public static bool HasParameter(string name, Animator? animator) => animator.Live()?.Has(name) ?? false;

    public static bool ContainsIgnoreCase(IEnumerable<string> list, string value) =>
        list.Contains(value, StringComparer.OrdinalIgnoreCase);
}
