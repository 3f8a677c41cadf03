using System.Globalization;
using System.Text;

namespace Bopster;

/// <summary>Formats of numbers and durations, and two small tests.</summary>
public static partial class MiscUtils
{
    private const int Minute = 60;
    private const int Hour = 60 * Minute;
    private const int Day = 24 * Hour;

    /// <summary>A whole number with a comma after every third digit.</summary>
    public static string FormatThousands(double value) => StringUtils.getNumberDot(value);

    /// <summary>"07", "01:05", "1:00:00", "1:00:00:00": parts that would stand in front as zero are left out.</summary>
    public static string FormatDurationColon(int seconds)
    {
        seconds = Math.Max(0, seconds);
        string text = $"{seconds % Minute:00}";
        if (seconds >= Minute)
        {
            text = $"{seconds / Minute % 60:00}:{text}";
        }

        if (seconds >= Day)
        {
            text = $"{seconds / Day}:{seconds / Hour % 24:00}:{text}";
        }
        else if (seconds >= Hour)
        {
            text = $"{seconds / Hour}:{text}";
        }

        return text;
    }

    /// <summary>"45sec", "1m 0sec", "1d 1h 1m 1sec": parts that are zero are left out, the seconds never.</summary>
    public static string FormatDurationUnits(int seconds)
    {
        seconds = Math.Max(0, seconds);
        StringBuilder text = new();
        Append(seconds / Day, "d ");
        Append(seconds / Hour % 24, "h ");
        Append(seconds / Minute % 60, "m ");
        return text.Append(CultureInfo.InvariantCulture, $"{seconds % Minute}sec").ToString();

        void Append(int count, string unit)
        {
            if (count > 0)
            {
                text.Append(CultureInfo.InvariantCulture, $"{count}{unit}");
            }
        }
    }
}
