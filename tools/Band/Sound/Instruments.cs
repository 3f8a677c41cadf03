using Band.Notation;

namespace Band.Sound;

/// <summary>Something that can play a part.</summary>
internal interface IInstrument
{
    /// <summary>Adds the notes to a track. <paramref name="zero"/> is the sample at which beat 0 lies.</summary>
    public void Play(IReadOnlyList<Note> notes, Stereo track, int zero);
}

/// <summary>All sounds by the name under which a song asks for them.</summary>
internal static class Instruments
{
    public static IEnumerable<string> Names => Drum.Names.Concat(Analog.Names).Concat(Bells.Names).Concat(Strings.Names).Concat(Singers.Names);

    public static bool Exists(string name) => Names.Contains(name);
    public static bool IsDrum(string name) => Drum.Names.Contains(name);
    public static bool IsSinger(string name) => Singers.Names.Contains(name);

    public static IInstrument Make(Part part)
    {
        string name = part.Instrument;
        if (Drum.Names.Contains(name))
        {
            return new Drum(name, part.Settings);
        }

        if (Analog.Names.Contains(name))
        {
            return new Analog(name, part.Settings);
        }

        if (Bells.Names.Contains(name))
        {
            return new Bells(name, part.Settings);
        }

        if (Strings.Names.Contains(name))
        {
            return new Strings(name, part.Settings);
        }

        return new Voice(Singers.Named(name), part.Settings);
    }
}
