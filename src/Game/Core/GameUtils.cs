using System.Globalization;
using System.Reflection;
using DescriptionAttribute = System.ComponentModel.DescriptionAttribute;

namespace Bopster;

/// <summary>Small helpers that menus, filters, banners and web services share.</summary>
public static partial class GameUtils
{
    private const string DateTimePattern = "MM/dd/yyyy HH:mm";

    public static bool Compare(CompareMode mode, int value, int threshold) => mode switch
    {
        CompareMode.MORE_THAN => value > threshold,
        CompareMode.LESS_THAN => value < threshold,
        _ => value == threshold,
    };

    public static bool Compare(CompareMode mode, float value, float threshold) => mode switch
    {
        CompareMode.MORE_THAN => value > threshold,
        CompareMode.LESS_THAN => value < threshold,
        _ => value == threshold,
    };

    /// <summary>"=", "&lt;" or "&gt;", inside a colour tag when a colour such as "#FF0000" is given.</summary>
    public static string CompareSymbol(CompareMode mode, string? color = null)
    {
        string symbol = mode switch
        {
            CompareMode.MORE_THAN => ">",
            CompareMode.LESS_THAN => "<",
            _ => "=",
        };
        return string.IsNullOrEmpty(color) ? symbol : $"<color={color}>{symbol}</color>";
    }

    /// <summary>1st, 2nd, 3rd, 4th, 11th, 21st.</summary>
    public static string ToOrdinal(int number)
    {
        if (number <= 0)
        {
            throw new ArgumentException($"number {number} is invalid order");
        }

        string suffix = (number % 100) is 11 or 12 or 13 ? "th" : (number % 10) switch
        {
            1 => "st",
            2 => "nd",
            3 => "rd",
            _ => "th",
        };
        return number.ToString(CultureInfo.InvariantCulture) + suffix;
    }

    /// <summary>A local date and time to the minute; <see cref="TryParseDateTime"/> reads it back.</summary>
    public static string FormatDateTime(DateTime time) => time.ToString(DateTimePattern, CultureInfo.InvariantCulture);

    public static bool TryParseDateTime(string text, out DateTime time) =>
        DateTime.TryParseExact(text, DateTimePattern, CultureInfo.InvariantCulture, DateTimeStyles.None, out time);

    /// <summary>The text of the value's <see cref="DescriptionAttribute"/>, or the empty text.</summary>
    public static string GetEnumDescription(Enum value) =>
        value.GetType().GetField(value.ToString())?.GetCustomAttribute<DescriptionAttribute>()?.Description ?? "";

    /// <summary>The record as compact JSON; see <see cref="JsonRecords"/>.</summary>
    public static string ToJson(IJsonRecord? record) => record is null ? "" : JsonRecords.Write(record);

    /// <summary>Destroys every active object at or below the parent that carries a T, the parent itself included; hidden ones on request.</summary>
    public static void DestroyChildren<T>(SceneObject parent, bool hidden = false)
        where T : Component
    {
        foreach (var item in parent.GetAllInChildren<T>(hidden))
        {
            item.Object.Destroy();
        }
    }

    /// <summary>Hangs an object under another, in its place in the world and with the parent's scale.</summary>
    public static void SetParentResetScale(Transform child, Transform parent)
    {
        child.Object.SetParent(parent.Object);
        child.LocalScale = Vector3.One;
    }

    /// <summary>Leaves the button without anything to do when it is clicked.</summary>
    public static void RemoveAllListeners(Button button)
    {
        button.Bound.Clear();
        button.Added.Clear();
    }

    public static void SetImageAlpha(Image image, float alpha) => image.Color = image.Color with { A = alpha };
}
