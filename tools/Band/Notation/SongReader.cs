using System.Globalization;
using System.Text.RegularExpressions;

namespace Band.Notation;

/// <summary>Reads the notation that NOTATION.md describes. This half takes the text apart; the other lays it out in time.</summary>
internal sealed partial class SongReader
{
    /// <summary>One bar of one row as it was written.</summary>
    private readonly record struct WrittenBar(string Text, Place Place);

    private sealed class Row
    {
        public List<WrittenBar> Bars { get; } = [];

        /// <summary>The syllables of each bar, where the song gives them.</summary>
        public Dictionary<int, WrittenBar> Words { get; } = [];
    }

    private readonly record struct WrittenSweep(string Row, double From, double To);

    private sealed class Section
    {
        public required string Name { get; init; }
        public required Place Place { get; init; }
        public int Up { get; set; }
        public double Beats { get; set; }
        public double TempoFrom { get; set; }
        public double TempoTo { get; set; }
        public Dictionary<string, Row> Rows { get; } = [];
        public List<WrittenSweep> Sweeps { get; } = [];

        /// <summary>Rows taken over from another section: writing such a row anew replaces it.</summary>
        public HashSet<string> Inherited { get; } = [];
    }

    private const string ChordRow = "chords", WordRow = "say";

    private readonly string file;
    private readonly Dictionary<string, Part> parts = [];
    private readonly Dictionary<string, Section> sections = [];
    private readonly List<(string Name, Place Place)> order = [];
    private readonly Dictionary<string, double> numbers = new()
    {
        ["tempo"] = 120,
        ["beats"] = 4,
        ["swing"] = 0,
        ["room"] = 1.4,
        ["echo"] = 0.75,
        ["loudness"] = -14,
        ["voices"] = -1,
        ["tail"] = 2.2,
    };

    /// <summary>What a song may say of itself beside its numbers.</summary>
    private const string MixedVocals = "vocals mixed", SwappedSides = "sides swapped", LoopedEnd = "end loops", MenuMusic = "menu music";

    private readonly HashSet<string> choices = [];
    private string title = "";
    private Place here;
    private Section? section;
    private string? openRow;
    private int lineStart;

    private SongReader(string path)
    {
        file = Path.Combine(Path.GetFileName(Path.GetDirectoryName(path)) ?? "", Path.GetFileName(path));
        here = new Place(file, 1);
    }

    public static Song Read(string path) => Read(path, File.ReadLines(path));

    /// <summary>Reads a song that stands in no file; the name is for messages.</summary>
    public static Song Read(string name, IEnumerable<string> lines)
    {
        var reader = new SongReader(name);
        int number = 0;
        foreach (string line in lines)
        {
            reader.here = new Place(reader.file, ++number);
            // A # opens a comment only at the start of a word: f#4 is a note.
            string text = Comment().Replace(line, "").Trim();
            if (text != "")
            {
                reader.ReadLine(text);
            }
        }

        return reader.LayOut();
    }

    private static string[] Words(string text) => text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);

    private ContentException Wrong(string what) => here.Wrong(what);

    private void ReadLine(string text)
    {
        if (text.Contains('|'))
        {
            ReadRow(text);
            return;
        }
        string[] words = Words(text);
        if (words.Length > 1 && words[1] == "=")
        {
            Define(words);
        }
        else if (words[0] == "title")
        {
            title = text["title".Length..].Trim();
        }
        else if (string.Join(' ', words) is MixedVocals or SwappedSides or LoopedEnd or MenuMusic)
        {
            choices.Add(string.Join(' ', words));
        }
        else if (words[0] == "section")
        {
            BeginSection(words);
        }
        else if (words[0] == "play")
        {
            Play(words);
        }
        else if (words[0] == "sweep")
        {
            ReadSweep(words);
        }
        else if (numbers.ContainsKey(words[0]))
        {
            SetNumber(words);
        }
        else
        {
            throw Wrong($"'{words[0]}' is unknown; a line begins with title, section, play, sweep, {string.Join(", ", numbers.Keys)}, "
                + $"is '{MixedVocals}', '{SwappedSides}', '{LoopedEnd}' or '{MenuMusic}', "
                + "or is a row with bars between |");
        }
    }

    private void Define(string[] words)
    {
        if (words.Length < 3 || words.Length % 2 == 0)
        {
            throw Wrong("an instrument is written: name = sound setting value setting value ...");
        }

        if (!Sound.Instruments.Exists(words[2]))
        {
            throw Wrong($"there is no sound '{words[2]}'; there are {string.Join(", ", Sound.Instruments.Names)}");
        }

        if (words[0] is ChordRow or WordRow || parts.ContainsKey(words[0]))
        {
            throw Wrong($"the name '{words[0]}' is taken");
        }

        var values = new Dictionary<string, string>();
        for (int i = 3; i < words.Length; i += 2)
        {
            if (!values.TryAdd(words[i], words[i + 1]))
            {
                throw Wrong($"'{words[i]}' is set twice");
            }
        }

        parts[words[0]] = new Part(words[0], words[2], new Settings(here, words[0], values));
    }

    private void SetNumber(string[] words)
    {
        bool moves = words.Length == 4 && words[2] == ">" && words[0] == "tempo" && section != null;
        if (words.Length != 2 && !moves)
        {
            throw Wrong($"write: {words[0]} NUMBER" + (words[0] == "tempo" ? ", or in a section: tempo NUMBER > NUMBER" : ""));
        }

        double value = Number(words[1]);
        if (words[0] is "tempo" or "beats" && value <= 0)
        {
            throw Wrong($"{words[0]} must be more than 0");
        }

        if (words[0] == "swing" && value is < 0 or >= 1)
        {
            throw Wrong("swing is a share of a sixteenth, from 0 to less than 1");
        }

        if (section is null)
        {
            numbers[words[0]] = value;
        }
        else if (words[0] == "tempo")
        {
            (section.TempoFrom, section.TempoTo) = (value, moves ? Number(words[3]) : value);
        }
        else if (words[0] == "beats")
        {
            section.Beats = value;
        }
        else
        {
            throw Wrong($"'{words[0]}' holds for the whole song and stands before the first section");
        }
    }

    private double Number(string text) => double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out double number)
        ? number
        : throw Wrong($"'{text}' is no number");

    /// <summary>section NAME [like OTHER] [up SEMITONES]</summary>
    private void BeginSection(string[] words)
    {
        if (words.Length < 2 || words.Length % 2 != 0)
        {
            throw Wrong("a section is written: section NAME, perhaps with: like OTHER, up SEMITONES");
        }

        section = new Section
        {
            Name = words[1],
            Place = here,
            Beats = numbers["beats"],
            TempoFrom = numbers["tempo"],
            TempoTo = numbers["tempo"],
        };
        openRow = null;
        for (int i = 2; i < words.Length; i += 2)
        {
            if (words[i] == "up")
            {
                section.Up += (int)Number(words[i + 1]);
            }
            else if (words[i] == "like")
            {
                TakeOver(sections.GetValueOrDefault(words[i + 1]) ?? throw Wrong($"there is no section '{words[i + 1]}' above this line"));
            }
            else
            {
                throw Wrong($"'{words[i]}' is unknown here; a section knows like and up");
            }
        }

        if (!sections.TryAdd(section.Name, section))
        {
            throw Wrong($"there are two sections '{section.Name}'");
        }
    }

    private void TakeOver(Section other)
    {
        (section!.Beats, section.TempoFrom, section.TempoTo) = (other.Beats, other.TempoFrom, other.TempoTo);
        section.Up += other.Up;
        foreach ((string name, Row row) in other.Rows)
        {
            section.Rows[name] = row;
            section.Inherited.Add(name);
        }
    }

    /// <summary>sweep ROW FROM > TO</summary>
    private void ReadSweep(string[] words)
    {
        if (section is null || words.Length != 5 || words[3] != ">")
        {
            throw Wrong("a sweep stands in a section and is written: sweep ROW HERTZ > HERTZ");
        }

        section.Sweeps.Add(new WrittenSweep(PartOf(words[1]).Name, Number(words[2]), Number(words[4])));
    }

    /// <summary>name | bar | bar | ...; a line without a name goes on with the row above.</summary>
    private void ReadRow(string text)
    {
        if (section is null)
        {
            throw Wrong("a row stands in a section; write section NAME above it");
        }

        string[] cells = text.TrimEnd('|').Split('|');
        string name = cells[0].Trim();
        WrittenBar[] bars = cells[1..].Select(cell => new WrittenBar(cell.Trim(), here)).ToArray();
        if (name == WordRow)
        {
            ReadWords(bars);
            return;
        }
        if (name == "")
        {
            name = openRow ?? throw Wrong("there is no row above to go on with");
        }
        else if (name != ChordRow)
        {
            name = PartOf(name).Name;
        }

        if (section.Inherited.Remove(name) || !section.Rows.TryGetValue(name, out Row? row))
        {
            section.Rows[name] = row = new Row();
        }

        (openRow, lineStart) = (name, row.Bars.Count);
        foreach (WrittenBar bar in bars)
        {
            row.Bars.Add(bar.Text switch
            {
                "" => throw Wrong($"a bar of {name} is empty; silence is written ."),
                "%" => row.Bars.Count > 0 ? row.Bars[^1] : throw Wrong("there is no bar before this % to repeat"),
                _ => bar,
            });
        }
    }

    /// <summary>The words belong, bar by bar, to the line of sung notes above them.</summary>
    private void ReadWords(WrittenBar[] bars)
    {
        if (openRow is null || !section!.Rows.TryGetValue(openRow, out Row? row) || openRow == ChordRow || !parts[openRow].Sings)
        {
            throw Wrong("words stand right below the notes of a singer");
        }

        if (lineStart + bars.Length > row.Bars.Count)
        {
            throw Wrong($"there are {bars.Length} bars of words for {row.Bars.Count - lineStart} bars of notes");
        }

        for (int i = 0; i < bars.Length; i++)
        {
            row.Words[lineStart + i] = bars[i];
        }
    }

    /// <summary>A row may also bear the plain name of a sound, which then sounds as it comes.</summary>
    private Part PartOf(string name)
    {
        if (parts.TryGetValue(name, out Part? part))
        {
            return part;
        }

        if (!Sound.Instruments.Exists(name))
        {
            throw Wrong($"'{name}' is neither an instrument of this song nor a sound");
        }

        return parts[name] = new Part(name, name, new Settings(here, name, new Dictionary<string, string>()));
    }

    /// <summary>play NAME NAME*TIMES ...</summary>
    private void Play(string[] words)
    {
        foreach (string word in words[1..])
        {
            string[] halves = word.Split('*');
            int times = halves.Length == 2 ? (int)Number(halves[1]) : 1;
            if (!sections.ContainsKey(halves[0]))
            {
                throw Wrong($"there is no section '{halves[0]}' above this line");
            }

            for (int i = 0; i < times; i++)
            {
                order.Add((halves[0], here));
            }
        }
    }

    [GeneratedRegex(@"(^|\s)#.*$")]
    private static partial Regex Comment();
}
