namespace Band.Notation;

/// <summary>A song read from its text and laid out in time. All times are seconds from beat 0.</summary>
internal sealed class Song
{
    /// <summary>Every rendered song file starts this long before beat 0.</summary>
    public const double LeadIn = 0.225;

    /// <summary>Empty for a sound, which needs none.</summary>
    public required string Title { get; init; }

    /// <summary>The song's first line, for mistakes that concern the whole of it.</summary>
    public required Place Place { get; init; }

    /// <summary>The voices are a file of their own, which the game turns down while the player misses notes.</summary>
    public required bool HasVocalTrack { get; init; }

    /// <summary>The charts say of every note that it is the other side's; the game's catalogue knows it and turns it back.</summary>
    public required bool SidesSwapped { get; init; }

    /// <summary>The end runs into the beginning: what rings on after the last bar is heard under the first.</summary>
    public required bool Loops { get; init; }

    /// <summary>The game plays it softly, as it does with all music outside of a song; its loudness is that which is then heard.</summary>
    public required bool IsMenuMusic { get; init; }

    public required IReadOnlyList<Part> Parts { get; init; }

    /// <summary>The end of the last bar; the sound may ring on a little.</summary>
    public required double Length { get; init; }

    /// <summary>The start of every bar, for pictures, and for the moments of a stage.</summary>
    public required IReadOnlyList<Bar> Bars { get; init; }

    /// <summary>Every beat, with the tempo up to the next one.</summary>
    public required IReadOnlyList<Beat> Beats { get; init; }

    /// <summary>How long the room rings, in seconds.</summary>
    public required double Room { get; init; }

    /// <summary>The time between two echoes, in seconds.</summary>
    public required double Echo { get; init; }

    /// <summary>What may ring on after the last bar, in seconds; the second half of it is faded out.</summary>
    public required double Tail { get; init; }

    /// <summary>What the master brings the song to, in LUFS. For an effect it is the loudest 0.4 seconds that count.</summary>
    public required double Loudness { get; init; }

    /// <summary>How far the voices stand above the instruments, in decibels.</summary>
    public required double Voices { get; init; }
}

/// <summary>A bar's start and the section it belongs to.</summary>
internal readonly record struct Bar(double Start, string Section);

internal readonly record struct Beat(double Start, double PerMinute);

/// <summary>Everything one instrument or singer does in a song.</summary>
internal sealed class Part(string name, string instrument, Settings settings)
{
    /// <summary>What the song calls it.</summary>
    public string Name => name;

    /// <summary>The sound or the singer that it gets.</summary>
    public string Instrument => instrument;

    public Settings Settings => settings;
    public bool Sings { get; } = Sound.Instruments.IsSinger(instrument);
    public bool IsDrum { get; } = Sound.Instruments.IsDrum(instrument);
    public bool IsBass { get; } = instrument.EndsWith("bass");

    /// <summary>What the notes of this line are called in the charts; a stage may react to it in its own way.</summary>
    public string Tag { get; } = Sound.Instruments.IsSinger(instrument) ? settings.Text("tag", "") : "";

    public List<Note> Notes { get; } = [];
    public List<Sweep> Sweeps { get; } = [];
}

/// <summary>A low-pass filter that opens or closes over a section; the frequencies are in hertz.</summary>
internal readonly record struct Sweep(double Start, double End, double From, double To);

/// <summary>The pitch a sounding note slides to, and when.</summary>
internal readonly record struct Slide(double Time, double Pitch);

/// <summary>The charts a sung note stands in.</summary>
internal enum Charts { All, NormalAndHard, HardOnly, None }

/// <summary>One note, hit or syllable.</summary>
internal sealed class Note
{
    public required double Start { get; init; }
    public double Length { get; set; }
    public double End => Start + Length;

    /// <summary>In semitones, 69 is a4 at 440 Hz. A drum has none.</summary>
    public double Pitch { get; init; }

    /// <summary>1 is a normal stroke.</summary>
    public double Strength { get; init; } = 1;

    /// <summary>Its place in a chord, counted from the lowest tone.</summary>
    public int Tone { get; init; }

    public List<Slide> Slides { get; } = [];

    /// <summary>The pitch at its end.</summary>
    public double LastPitch => Slides.Count > 0 ? Slides[^1].Pitch : Pitch;

    /// <summary>The pitch some seconds after the start, when every slide takes <paramref name="glide"/> seconds.</summary>
    public double PitchAt(double time, double glide)
    {
        double pitch = Pitch;
        foreach (Slide slide in Slides)
        {
            pitch += (slide.Pitch - pitch) * Math.Clamp((Start + time - slide.Time) / glide, 0, 1);
        }

        return pitch;
    }

    // The rest is for sung notes.

    /// <summary>0 wave, 1 drop, 2 flame, 3 star; below 0 while the tune has not chosen one.</summary>
    public int Lane { get; set; } = -1;

    public string Syllable { get; set; } = "";
    public Charts Charts { get; init; }

    /// <summary>A held note wants the finger to stay down until its end.</summary>
    public bool Held { get; set; }
}
