/*
 * Turns the JSON text of a chart into the segments, rows, groups and notes of a LevelChartData.
 * One forward-only reader is handed down by reference from Read through ReadChart, ReadSegment,
 * ReadRows and ReadGroup to ReadNotes, and each level leaves it on the closing token of what it
 * read. Results are stored as the reading goes, so an exception from any depth ends the whole
 * reading in Read but keeps what was already attached to the chart. Small helpers at the end step
 * through members and elements and turn loosely typed values into numbers and texts.
 */
using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Bopster;

/// <summary>
/// Reads the text of a chart piece by piece, so that a damaged one can be played up to the place where it breaks.
/// Missing numbers are 0, missing flags false; numbers may be written as texts.
/// </summary>
internal static class ChartReader
{
    /// <summary>The members that are read, those of notes first: a name that is here is not made anew for each of thousands of notes.</summary>
    private static readonly (byte[] Bytes, string Text)[] names =
    [
        .. ((string[])
        [
            "note_id", "start_time", "length", "vol", "sub_size_y", "num", "mustHitSection", "size_y", "notes", "extra_notes", "note_tag", "midi",
            "bpm", "offset_time", "end_time", "speed", "segment_name", "songName", "singer", "min_length", "max_length", "num_note",
            "speed_offset", "score_star_1", "score_star_2", "score_star_3", "track_1",
        ]).Select(static name => (Encoding.UTF8.GetBytes(name), name)),
    ];

    /// <summary>Reads a chart of one note: the first reading of all also compiles and loads what it needs, which costs milliseconds.</summary>
    public static void WarmUp() => Read("""{"songName":"","track_1":[{"notes":[[{"note_id":0,"start_time":0.5,"notes":[{"vol":1}]}]]}]}""", new());

    /// <summary>Fills the chart. A damage ends the reading with one error line that tells where it is.</summary>
    public static void Read(string text, LevelChartData chart)
    {
        // Short keys become long ones before parsing, so byte positions, also the one in the error
        // line below, count in the expanded text and not in the chart as it was stored.
        var reader = new Utf8JsonReader(ChartText.Expand(text));
        try
        {
            // Steps onto the first token. An empty text throws here already, which leaves the
            // chart without segments.
            reader.Read();
            ReadChart(ref reader, chart);
        }
        catch (Exception e) when (e is JsonException or FormatException or InvalidOperationException)
        {
            // The filter covers broken JSON, the FormatException of Expect and ReadRows, and texts
            // that the reader can't decode; other exceptions go on to the caller.
            Log.Error($"The chart of \"{chart.songId}\" is damaged at byte {reader.BytesConsumed}; it is played up to there. {e.Message}");
            // A count that was read before the damage is kept. Otherwise the groups that were read
            // are counted, because the caller derives the star thresholds from this number: groups
            // with note_id 2, -1 and 5 give 2, as a negative one makes no note.
            if (chart.numNote == 0)
            {
                chart.numNote = chart.segments.Sum(s => s.notes.Sum(row => row.Count(g => g.note_id >= 0)));
            }
        }
    }

    /// <summary>
    /// Members may come in any order. One that is missing leaves its field as the caller set it.
    /// </summary>
    private static void ReadChart(ref Utf8JsonReader reader, LevelChartData chart)
    {
        Expect(ref reader, JsonTokenType.StartObject, "a chart");
        while (NextMember(ref reader, out string? name))
        {
            switch (name)
            {
                case "songName":
                    chart.songName = ReadText(ref reader);
                    break;
                case "singer":
                    chart.singer = ReadText(ref reader);
                    break;
                case "min_length":
                    chart.minLength = ReadInt(ref reader);
                    break;
                case "max_length":
                    chart.maxLength = ReadInt(ref reader);
                    break;
                case "num_note":
                    chart.numNote = ReadInt(ref reader);
                    break;
                case "bpm":
                    chart.bpm = ReadInt(ref reader);
                    break;
                case "speed_offset":
                    chart.speedOffset = ReadFloat(ref reader);
                    break;
                case "score_star_1":
                    // The caller has put the default score in this field beforehand; passing it on
                    // keeps it when the chart says null.
                    chart.scoreStar1 = ReadInt(ref reader, chart.scoreStar1);
                    break;
                case "score_star_2":
                    chart.scoreStar2 = ReadInt(ref reader, chart.scoreStar2);
                    break;
                case "score_star_3":
                    chart.scoreStar3 = ReadInt(ref reader, chart.scoreStar3);
                    break;
                // If the value is no list, the guard fails and the default case skips it, as if
                // the member were missing.
                case "track_1" when IsList(ref reader):
                    while (NextElement(ref reader))
                    {
                        ReadSegment(ref reader, chart.segments);
                    }

                    break;
                default:
                    // Moves to the end of a nested list or object; otherwise its inner tokens
                    // would be taken for members of the chart.
                    reader.Skip();
                    break;
            }
        }
    }

    private static void ReadSegment(ref Utf8JsonReader reader, List<ChartSegment> segments)
    {
        Expect(ref reader, JsonTokenType.StartObject, "a segment");
        ChartSegment segment = new();
        // Added while still empty, so that the rows read before a damage stay in the chart.
        segments.Add(segment);
        // The finally block also runs when the reading breaks off inside this segment, so the rows
        // that are kept get the speed too, as far as it was read by then; else it is 0.
        try
        {
            while (NextMember(ref reader, out string? name))
            {
                switch (name)
                {
                    case "start_time":
                        segment.start_time = ReadInt(ref reader);
                        break;
                    case "end_time":
                        segment.end_time = ReadInt(ref reader);
                        break;
                    case "speed":
                        segment.speed = ReadFloat(ref reader);
                        break;
                    case "offset_time":
                        segment.offset_time = ReadInt(ref reader);
                        break;
                    case "segment_name":
                        segment.segment_name = ReadRaw(ref reader);
                        break;
                    case "notes" when IsList(ref reader):
                        ReadRows(ref reader, segment.notes);

                        break;
                    default:
                        reader.Skip();
                        break;
                }
            }
        }
        finally
        {
            // The speed belongs to the segment, and may stand behind the notes.
            foreach (var row in segment.notes)
            {
                foreach (var group in row)
                {
                    group.speed = segment.speed;
                }
            }
        }
    }

    /// <summary>
    /// Fills the segment's own list. A row joins it only when complete, so a damage within a row
    /// loses that row but none before it.
    /// </summary>
    private static void ReadRows(ref Utf8JsonReader reader, List<List<NoteGroup>> rows)
    {
        while (NextElement(ref reader))
        {
            if (!IsList(ref reader))
            {
                throw new FormatException($"Here should be a row of notes, not {reader.TokenType}.");
            }

            List<NoteGroup> row = new(1);
            while (NextElement(ref reader))
            {
                row.Add(ReadGroup(ref reader));
            }

            // A row takes its time from its first group.
            if (row.Count > 0)
            {
                rows.Add(row);
            }
        }
    }

    private static NoteGroup ReadGroup(ref Utf8JsonReader reader)
    {
        Expect(ref reader, JsonTokenType.StartObject, "a group of notes");
        NoteGroup group = new();
        while (NextMember(ref reader, out string? name))
        {
            switch (name)
            {
                case "num":
                    group.num = ReadInt(ref reader);
                    break;
                case "note_id":
                    group.note_id = ReadInt(ref reader);
                    break;
                case "mustHitSection":
                    // Only a bare true counts; 1 or "true" in quotes gives false. Skip then passes
                    // the value if it is a list or an object.
                    group.mustHitSection = reader.TokenType == JsonTokenType.True;
                    reader.Skip();
                    break;
                case "note_tag":
                    // Kept with its quotes: an empty text in the chart becomes two quote
                    // characters, not an empty string. Whoever tests for a plain note has to trim
                    // them, as GetSongDetail does.
                    group.note_tag = ReadRaw(ref reader);
                    break;
                case "length":
                    group.length = ReadFloat(ref reader);
                    break;
                case "size_y":
                    group.size_y = ReadFloat(ref reader);
                    break;
                case "start_time":
                    group.start_time = ReadFloat(ref reader);
                    break;
                case "notes" when IsList(ref reader):
                    ReadNotes(ref reader, group.notes, isExtra: false);
                    break;
                case "extra_notes" when IsList(ref reader):
                    ReadNotes(ref reader, group.extra_notes, isExtra: true);
                    break;
                case "bpm":
                    // Null gives -1, which like 0 means no change of tempo, since PassRow only
                    // heeds values above 0.
                    group.bpm = ReadInt(ref reader, otherwise: -1);
                    break;
                case "midi":
                    group.midi = ReadInt(ref reader);
                    break;
                default:
                    reader.Skip();
                    break;
            }
        }

        // Checked behind the last member, because note_id, start_time and length may stand
        // anywhere in the object. A group with note_id 2 and start_time 1.5 but no notes gets one
        // note with id 2, time 1.5 and volume 0.
        if (group.notes.Count == 0)
        {
            // The first note remembers that its row was handed out, so there has to be one.
            group.notes.Add(new NoteInfo(group.note_id, 0, group.start_time, group.length, 0, 0));
        }

        return group;
    }

    /// <summary>
    /// The values are gathered in locals that start at 0 for each note, so nothing carries over
    /// from the note before, and a note joins the list only when its object is complete.
    /// </summary>
    private static void ReadNotes(ref Utf8JsonReader reader, List<NoteInfo> notes, bool isExtra)
    {
        while (NextElement(ref reader))
        {
            Expect(ref reader, JsonTokenType.StartObject, "a note");
            int id = 0;
            int offset = 0;
            float time = 0;
            float volume = 0;
            float length = 0;
            float size = 0;
            while (NextMember(ref reader, out string? name))
            {
                switch (name)
                {
                    case "note_id":
                        id = ReadInt(ref reader);
                        break;
                    case "start_time":
                        time = ReadFloat(ref reader);
                        break;
                    case "vol":
                        volume = ReadFloat(ref reader);
                        break;
                    case "length":
                        length = ReadFloat(ref reader);
                        break;
                    case "sub_size_y":
                        size = ReadFloat(ref reader);
                        break;
                    // In plain notes this member falls to the default case and the offset stays 0.
                    case "offset_time" when isExtra:
                        offset = ReadInt(ref reader);
                        break;
                    default:
                        reader.Skip();
                        break;
                }
            }

            notes.Add(new NoteInfo(id, volume, time, length, offset, size));
        }
    }

    // The methods below begin on a value and end on its last token.

    /// <summary>Goes to the value of the next member of an object; false behind the last one. An unknown name is null.</summary>
    private static bool NextMember(ref Utf8JsonReader reader, out string? name)
    {
        name = null;
        reader.Read();
        // Behind a whole value only another name or the end of the object can follow; anything
        // else makes the reader throw.
        if (reader.TokenType != JsonTokenType.PropertyName)
        {
            return false;
        }

        foreach (var (bytes, text) in names)
        {
            // Compares the bytes in place, without making a string. All levels share the one list,
            // so a name known elsewhere may come back here; the caller's default case skips it.
            if (reader.ValueTextEquals(bytes))
            {
                name = text;
                break;
            }
        }

        // Steps from the name to its value. The caller must use up that value, nested parts
        // included, before it asks for the next member.
        return reader.Read();
    }

    /// <summary>Goes to the next value of a list; false behind the last one. An object counts as the list of its values.</summary>
    private static bool NextElement(ref Utf8JsonReader reader)
    {
        reader.Read();
        // Steps over the name when the list is written as an object: {"0":x,"1":y} is read like
        // [x,y].
        if (reader.TokenType == JsonTokenType.PropertyName)
        {
            reader.Read();
        }

        // An end token seen here closes this list itself, provided the caller has read each
        // element to its last token.
        return reader.TokenType is not (JsonTokenType.EndArray or JsonTokenType.EndObject);
    }

    /// <summary>
    /// Objects pass too, as NextElement can walk through their values.
    /// </summary>
    private static bool IsList(ref Utf8JsonReader reader) => reader.TokenType is JsonTokenType.StartArray or JsonTokenType.StartObject;

    private static void Expect(ref Utf8JsonReader reader, JsonTokenType type, string what)
    {
        // Checks only and does not move the reader. The exception ends the reading of the chart in
        // Read.
        if (reader.TokenType != type)
        {
            throw new FormatException($"Here should be {what}, not {reader.TokenType}.");
        }
    }

    /// <summary>
    /// The fallback replaces null alone; a text that is no number gives 0. Fractions are cut off
    /// towards zero, so 2.9 becomes 2.
    /// </summary>
    private static int ReadInt(ref Utf8JsonReader reader, int otherwise = 0) => (int)(ReadNumber(ref reader) ?? otherwise);

    private static float ReadFloat(ref Utf8JsonReader reader) => (float)(ReadNumber(ref reader) ?? 0);

    /// <summary>Null stands for null; any other value that is no number is 0.</summary>
    private static double? ReadNumber(ref Utf8JsonReader reader)
    {
        switch (reader.TokenType)
        {
            case JsonTokenType.Number:
                return reader.GetDouble();
            case JsonTokenType.String:
                // The invariant culture makes "0.5" mean the same on devices that write a decimal
                // comma. Group separators are not accepted, so "1,5" gives 0.
                return double.TryParse(reader.GetString(), NumberStyles.Float, CultureInfo.InvariantCulture, out double number) ? number : 0;
            case JsonTokenType.Null:
                return null;
            default:
                // Passes a whole list or object, so that the next read finds the following member.
                reader.Skip();
                return 0;
        }
    }

    /// <summary>The value as it is written, texts with their quotes; "" for null.</summary>
    private static string ReadRaw(ref Utf8JsonReader reader)
    {
        if (reader.TokenType == JsonTokenType.Null)
        {
            return "";
        }

        // Parsing leaves the reader on the last token of the value. The raw text is a string of
        // its own and outlives the document, which is disposed on return.
        using var value = JsonDocument.ParseValue(ref reader);
        return value.RootElement.GetRawText();
    }

    /// <summary>
    /// A text comes back without quotes and with its escapes resolved, other values as they are
    /// written: 12 gives "12", and null stays null.
    /// </summary>
    private static string? ReadText(ref Utf8JsonReader reader)
    {
        if (reader.TokenType == JsonTokenType.String)
        {
            return reader.GetString();
        }

        string text = ReadRaw(ref reader);
        return text.Length == 0 ? null : text;
    }
}
