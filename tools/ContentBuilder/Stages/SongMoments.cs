using System.Globalization;
using System.Text.RegularExpressions;
using Band.Notation;

namespace ContentBuilder.Stages;

/// <summary>
/// Moments of a song named by their place in the score, so that they move along when the score changes: "heave" is where that
/// section begins, "heave 3" its third bar, and "heave 3:2.5" lies halfway through the second beat of that bar.
/// </summary>
internal sealed partial class SongMoments(Song song)
{
    /// <summary>The text of a data file with seconds in place of every such moment.</summary>
    public string InSeconds(string json) => Moment().Replace(json, match => match.Groups["key"].Value
        + Seconds(match.Groups["section"].Value, match.Groups["place"].Value).ToString("0.###", CultureInfo.InvariantCulture));

    private double Seconds(string section, string place)
    {
        Bar[] bars = [.. song.Bars.Where(bar => bar.Section == section)];
        if (bars.Length == 0)
        {
            throw new FormatException($"the song plays no section '{section}'; there are {string.Join(", ", song.Bars.Select(bar => bar.Section).Distinct())}");
        }

        string[] numbers = place.Length == 0 ? ["1"] : place.Trim().Split(':');
        if (!int.TryParse(numbers[0], out int bar) || bar < 1 || bar > bars.Length)
        {
            throw new FormatException($"'{section}' has the bars 1 to {bars.Length}, not '{numbers[0]}'");
        }

        double from = bars[bar - 1].Start, to = song.Bars.Select(next => next.Start).FirstOrDefault(start => start > from, song.Length);
        Beat[] beats = [.. song.Beats.Where(beat => beat.Start >= from && beat.Start < to)];
        double count = 1;
        if (numbers.Length > 2 || (numbers.Length == 2 && !double.TryParse(numbers[1], NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out count))
            || count < 1 || count >= beats.Length + 1)
        {
            throw new FormatException($"a place in this bar is a beat from 1 to {beats.Length}, or between them such as 1.5, not '{string.Join(':', numbers[1..])}'");
        }

        Beat beat = beats[(int)count - 1];
        return beat.Start + count % 1 * 60 / beat.PerMinute;
    }

    [GeneratedRegex("""(?<key>"at":\s*)["](?<section>[^\s"]+)(?<place>[^"]*)["]""")]
    private static partial Regex Moment();
}
