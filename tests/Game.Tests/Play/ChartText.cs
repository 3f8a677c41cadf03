/*
 * Turns the short chart notation of the tests into the JSON that the game reads as a song. Rows
 * are split at spaces, each row into a time and its notes, and each note into lane, owner, length
 * and tag. All rows end up in a single track.
 */
using System.Globalization;
using System.Text.Json;

namespace Bopster.Game.Tests.Play;

/// <summary>Writes the text of a chart from a line such as "2:0 2.5:1+1.2,2 3:3o 4:1#boss"; lane -1 is a row without a note.</summary>
internal static class ChartText
{
    public static string Write(string rows)
    {
        int count = 0;
        // The count is raised inside these selections, which run only when ToArray asks for them.
        // Without it, num_note would be written while count is still 0.
        var track = rows.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(row =>
        {
            string[] parts = row.Split(':');
            float time = Number(parts[0]);
            return parts[1].Split(',').Select(note =>
            {
                // The tag is cut off before the search for "o", or "1#boss" would be taken for a
                // note of the opponent.
                string tag = note.Contains('#') ? note[(note.IndexOf('#') + 1)..] : "";
                note = note.Split('#')[0];
                bool isOpponent = note.Contains('o');
                // "2o+1.6" becomes "2" and "1.6"; without a plus the length is 0.
                string[] lane = note.Replace("o", "").Split('+');
                float length = lane.Length > 1 ? Number(lane[1]) : 0;
                int id = (int)Number(lane[0]);
                count += id < 0 ? 0 : 1;
                return new Dictionary<string, object>
                {
                    ["num"] = 1, ["note_id"] = id, ["mustHitSection"] = !isOpponent, ["note_tag"] = tag, ["length"] = length, ["size_y"] = 0,
                    ["start_time"] = time, ["extra_notes"] = Array.Empty<int>(),
                    ["notes"] = new[] { new Dictionary<string, object> { ["note_id"] = id, ["start_time"] = time, ["vol"] = 1, ["length"] = length, ["sub_size_y"] = 0 } },
                };
            }).ToArray();
        }).ToArray();
        return JsonSerializer.Serialize(new Dictionary<string, object>
        {
            ["min_length"] = 0, ["num_note"] = count, ["bpm"] = 120, ["speed_offset"] = 0,
            ["track_1"] = new[] { new Dictionary<string, object> { ["start_time"] = 0, ["end_time"] = 0, ["speed"] = 1, ["offset_time"] = 0, ["notes"] = track } },
        });
    }

    /// <summary>
    /// The invariant culture reads "2.5" alike on machines that write decimals with a comma.
    /// </summary>
    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
