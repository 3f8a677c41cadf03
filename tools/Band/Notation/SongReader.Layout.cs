using System.Text.RegularExpressions;

namespace Band.Notation;

internal sealed partial class SongReader
{
    /// <summary>One step of a bar; the beats count from the start of the section.</summary>
    private readonly record struct Step(string Text, double From, double To);

    /// <summary>Notes that began together and still sound.</summary>
    private sealed record Sounding(List<Note> Notes, double From);

    /// <summary>Against 1, which is a normal stroke.</summary>
    private const double Strong = 1.25, Soft = 0.5;

    private Song LayOut()
    {
        if (order.Count == 0)
        {
            throw Wrong("the song ends and nothing was played; end it with: play SECTION SECTION ...");
        }

        var bars = new List<Bar>();
        var beats = new List<Beat>();
        double now = 0;
        foreach ((string name, Place place) in order)
        {
            here = place;
            now = LayOut(sections[name], now, bars, beats);
        }
        return new Song
        {
            Title = title,
            Place = new Place(file, 1),
            HasVocalTrack = !choices.Contains(MixedVocals),
            SidesSwapped = choices.Contains(SwappedSides),
            Loops = choices.Contains(LoopedEnd),
            IsMenuMusic = choices.Contains(MenuMusic),
            Length = now,
            Bars = bars,
            Beats = beats,
            Parts = parts.Values.Where(part => part.Notes.Count > 0).ToList(),
            Room = numbers["room"],
            Echo = numbers["echo"] * 60 / numbers["tempo"],
            Tail = numbers["tail"],
            Loudness = numbers["loudness"],
            Voices = numbers["voices"],
        };
    }

    /// <summary>Plays a section from the given second on and returns its end.</summary>
    private double LayOut(Section section, double start, List<Bar> barStarts, List<Beat> beats)
    {
        if (section.Rows.Count == 0)
        {
            throw section.Place.Wrong($"section '{section.Name}' has no rows");
        }

        int bars = section.Rows.Values.Max(row => row.Bars.Count);
        var clock = new Clock(start, bars * section.Beats, section.TempoFrom, section.TempoTo, numbers["swing"]);
        for (int bar = 0; bar < bars; bar++)
        {
            barStarts.Add(new Bar(clock.At(bar * section.Beats), section.Name));
        }

        for (int beat = 0; beat < bars * section.Beats; beat++)
        {
            beats.Add(new Beat(clock.At(beat), 60 / (clock.At(beat + 1) - clock.At(beat))));
        }

        foreach ((string name, Row row) in section.Rows)
        {
            here = row.Bars[0].Place;
            bool sung = name != ChordRow && parts[name].Sings;
            if (sung && row.Bars.Count != bars)
            {
                throw Wrong($"{name} sings {row.Bars.Count} of the {bars} bars of '{section.Name}'; write the silent ones too, as .");
            }

            if (bars % row.Bars.Count != 0)
            {
                throw Wrong($"{name} has {row.Bars.Count} bars, which don't go evenly into the {bars} of '{section.Name}'");
            }
        }

        List<(double Beat, Chord Chord)> chords = ReadChords(section, bars);
        foreach ((string name, Row row) in section.Rows)
        {
            if (name == ChordRow)
            {
                continue;
            }
            else if (parts[name].IsDrum)
            {
                LayOutDrum(parts[name], row, bars, section.Beats, clock);
            }
            else
            {
                LayOutNotes(parts[name], row, bars, section, clock, chords);
            }
        }

        foreach (WrittenSweep sweep in section.Sweeps)
        {
            parts[sweep.Row].Sweeps.Add(new Sweep(start, clock.End, sweep.From, sweep.To));
        }

        return clock.End;
    }

    private List<(double, Chord)> ReadChords(Section section, int bars)
    {
        var chords = new List<(double, Chord)>();
        if (section.Rows.TryGetValue(ChordRow, out Row? row))
        {
            for (int bar = 0; bar < bars; bar++)
            {
                foreach (Step step in Steps(row, bar, section.Beats))
                {
                    if (Chord.TryRead(step.Text, out Chord chord))
                    {
                        chords.Add((step.From, chord.Up(section.Up)));
                    }
                    else if (step.Text is not ("." or "-"))
                    {
                        throw Wrong($"'{step.Text}' is no chord");
                    }
                }
            }
        }

        return chords;
    }

    /// <summary>A bar is cut into as many equal steps as are written; [ ] cuts one step further.</summary>
    private IEnumerable<Step> Steps(Row row, int bar, double beats)
    {
        WrittenBar written = row.Bars[bar % row.Bars.Count];
        here = written.Place;
        string[] texts = StepText().Matches(written.Text).Select(match => match.Value).ToArray();
        RefuseUneven(texts.Length, beats);
        double length = beats / texts.Length;
        for (int i = 0; i < texts.Length; i++)
        {
            double from = bar * beats + i * length;
            if (texts[i].StartsWith('[') != texts[i].EndsWith(']'))
            {
                throw Wrong($"a bracket in '{texts[i]}' has no partner");
            }

            string[] inner = Words(texts[i].Trim('[', ']'));
            if (inner.Length == 0)
            {
                throw Wrong("there is nothing between [ and ]");
            }

            for (int j = 0; j < inner.Length; j++)
            {
                yield return new Step(inner[j], from + j * length / inner.Length, from + (j + 1) * length / inner.Length);
            }
        }
    }

    /// <summary>Steps are a part of a beat, some beats, or triplets over two of them. Any other number has one too few or too many.</summary>
    private void RefuseUneven(int steps, double beats)
    {
        if (steps % beats != 0 && beats % steps != 0 && steps * 2 != beats * 3)
        {
            throw Wrong($"a bar here has {steps} steps, which don't fit into {beats} beats; one may be missing, or too many");
        }
    }

    /// <summary>Drums are written letter by letter: x a stroke, X a strong one, o a soft one, . silence; blanks only please the eye.</summary>
    private void LayOutDrum(Part part, Row row, int bars, double beats, Clock clock)
    {
        for (int bar = 0; bar < bars; bar++)
        {
            WrittenBar written = row.Bars[bar % row.Bars.Count];
            here = written.Place;
            string letters = string.Concat(written.Text.Where(letter => !char.IsWhiteSpace(letter)));
            RefuseUneven(letters.Length, beats);
            for (int i = 0; i < letters.Length; i++)
            {
                if (letters[i] == '.')
                {
                    continue;
                }

                double strength = letters[i] switch
                {
                    'X' => Strong,
                    'x' => 1,
                    'o' => Soft,
                    _ => throw Wrong($"'{letters[i]}' is no stroke of {part.Name}; there are x, X, o and ."),
                };
                double start = clock.At(beats * (bar + (double)i / letters.Length));
                double end = clock.At(beats * (bar + (i + 1.0) / letters.Length));
                part.Notes.Add(new Note { Start = start, Length = end - start, Strength = strength });
            }
        }
    }

    private void LayOutNotes(Part part, Row row, int bars, Section section, Clock clock, List<(double Beat, Chord Chord)> chords)
    {
        int low = (int)part.Settings.Pitch("low", 48);
        var begun = new List<Sounding>[bars];
        Sounding? sounding = null;
        int? before = null;
        for (int bar = 0; bar < bars; bar++)
        {
            begun[bar] = [];
            foreach (Step step in Steps(row, bar, section.Beats))
            {
                double start = clock.At(step.From), end = clock.At(step.To);
                if (step.Text == ".")
                {
                    sounding = null;
                    continue;
                }
                if (step.Text[0] is '-' or '~')
                {
                    if (sounding is null)
                    {
                        throw Wrong($"nothing sounds here that '{step.Text}' could go on with");
                    }

                    if (step.Text != "-")
                    {
                        SlideTo(sounding, step.Text[1..], start, section.Up, ref before);
                    }
                }
                else
                {
                    sounding = new Sounding([], step.From);
                    begun[bar].Add(sounding);
                    Chord? chord = chords.LastOrDefault(entry => entry.Beat <= step.From + 0.001).Chord;
                    foreach (string tone in step.Text.Split('+'))
                    {
                        sounding.Notes.AddRange(ReadTone(tone, chord, low, section.Up, start, sounding.Notes.Count, ref before));
                    }
                }
                foreach (Note note in sounding.Notes)
                {
                    note.Length = end - note.Start;
                    // The charts call a note held when it lasts longer than a beat.
                    note.Held = part.Sings && step.To - sounding.From > 1.001;
                }
            }
            if (part.Sings)
            {
                begun[bar].ForEach(CheckLanes);
                GiveWords(part, row, bar, begun[bar]);
            }
        }
        List<Note> notes = begun.SelectMany(bar => bar).SelectMany(chord => chord.Notes).ToList();
        if (part.Sings)
        {
            foreach (List<Note> phrase in Phrases(notes, clock.At(1) - clock.At(0)))
            {
                Lanes.Choose(phrase);
            }
        }

        part.Notes.AddRange(notes);
    }

    /// <summary>A rest of more than a beat ends a phrase.</summary>
    private static IEnumerable<List<Note>> Phrases(List<Note> notes, double beat)
    {
        int first = 0;
        for (int i = 1; i <= notes.Count; i++)
        {
            if (i == notes.Count || notes[i].Start - notes[i - 1].End > 1.01 * beat)
            {
                yield return notes[first..i];
                first = i;
            }
        }
    }

    /// <summary>
    /// One tone: x or X for the whole chord, a number for a step of the chord, or a note's name; behind it perhaps
    /// ' or " for the charts, ! or ? for the strength, @ and a lane.
    /// </summary>
    private List<Note> ReadTone(string text, Chord? chord, int low, int up, double start, int tonesBelow, ref int? before)
    {
        Match match = Tone().Match(text);
        if (!match.Success)
        {
            throw Wrong($"'{text}' is no note");
        }

        string name = match.Groups["name"].Value, marks = match.Groups["marks"].Value;
        List<int> pitches = [];
        if (name is "x" or "X")
        {
            pitches.AddRange((chord ?? throw Wrong($"'{name}' needs a chord; write a row chords")).Voicing(low));
        }
        else if (int.TryParse(name, out int step))
        {
            pitches.Add((chord ?? throw Wrong($"'{name}' needs a chord; write a row chords")).Step(Math.Max(1, step), low));
        }
        else
        {
            pitches.Add(ReadPitch(name, ref before) + up);
        }

        return pitches.Select((pitch, tone) => new Note
        {
            Start = start,
            Pitch = pitch,
            Tone = tonesBelow + tone,
            Strength = name == "X" || marks.Contains('!') ? Strong : marks.Contains('?') ? Soft : 1,
            Charts = (Charts)Math.Min((int)Charts.None, marks.Count(mark => mark == '\'') + (2 * marks.Count(mark => mark == '"'))),
            Lane = match.Groups["lane"].Success ? match.Groups["lane"].Value[0] - '0' : -1,
        }).ToList();
    }

    private int ReadPitch(string name, ref int? before)
    {
        if (!Pitch.TryRead(name, before, out int pitch))
        {
            throw Wrong(before is null && Pitch.TryRead(name, 60, out _)
                ? $"the first note of a row needs its octave: {name}4"
                : $"'{name}' is no note");
        }

        before = pitch;
        return pitch;
    }

    private void SlideTo(Sounding sounding, string name, double time, int up, ref int? before)
    {
        int pitch = ReadPitch(name, ref before) + up;
        double by = pitch - sounding.Notes[0].LastPitch;
        foreach (Note note in sounding.Notes)
        {
            note.Slides.Add(new Slide(time, note.LastPitch + by));
        }
    }

    /// <summary>Notes that are sung at once lie in different lanes, the higher one further right.</summary>
    private void CheckLanes(Sounding chord)
    {
        Note[] notes = chord.Notes.OrderBy(note => note.Pitch).ToArray();
        if (notes.Length > Lanes.Count)
        {
            throw Wrong($"nobody can sing {notes.Length} notes at once; there are {Lanes.Count} lanes");
        }

        for (int i = 0; i < notes.Length; i++)
        {
            int lane = notes[i].Lane, above = notes.Length - 1 - i;
            if (lane >= 0 && (lane < i || lane + above >= Lanes.Count || notes[..i].Any(lower => lower.Lane >= lane)))
            {
                throw Wrong($"lane {lane} doesn't fit here: of notes sung at once the higher one lies further right");
            }
        }
    }

    private void GiveWords(Part part, Row row, int bar, List<Sounding> begun)
    {
        if (!row.Words.TryGetValue(bar, out WrittenBar written))
        {
            return;
        }

        here = written.Place;
        string[] words = [.. Words(written.Text).Where(word => word is not ("." or "-"))];
        if (words.Length > 0 && words.Length != begun.Count)
        {
            throw Wrong($"bar {bar + 1} of {part.Name} in this section has {begun.Count} notes and {words.Length} syllables");
        }

        for (int i = 0; i < words.Length; i++)
        {
            foreach (Note note in begun[i].Notes)
            {
                note.Syllable = Sound.Syllable.IsSingable(words[i]) ? words[i] : throw Wrong($"'{words[i]}' is no syllable that can be sung");
            }
        }
    }

    [GeneratedRegex(@"\[[^\]]*\]|\S+")]
    private static partial Regex StepText();

    [GeneratedRegex("""^(?<name>[xX]|\d+|[a-g](#|b)?\d?)(?<marks>['"!?]*)(@(?<lane>[0-3]))?$""")]
    private static partial Regex Tone();
}
