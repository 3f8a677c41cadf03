using System.Collections.Concurrent;
using Band.Notation;

namespace Band.Sound;

/// <summary>Plays all parts of a song and mixes them to two tracks of the same length: the instruments and the voices.</summary>
internal sealed class Mixer
{
    /// <summary>The loudness of a singer before the master, in LUFS; everybody else is measured against it.</summary>
    private const double SingerAt = -20;

    /// <summary>Seconds in which a track that ducks comes back after a kick.</summary>
    private const double DuckSeconds = 0.2;

    /// <summary>The track goes down this quickly before the kick, in seconds: at once, but without a click.</summary>
    private const double DuckAhead = 0.003;

    /// <summary>
    /// While somebody sings, the tuned instruments step back by this share around the middle of speech. It takes them a quarter of a
    /// second, and after these seconds they have gone two thirds of the way: too slowly to be noticed.
    /// </summary>
    private const double StepBack = 0.8, SpeechHertz = 1700, StepBackSeconds = 0.08;

    /// <summary>How much further apart the sides of the band are moved, and from which tone on: a bass belongs to the middle.</summary>
    private const double Wider = 0.9, WideHertz = 300;

    /// <summary>The cutoff of a sweep moves in steps of so many samples, too short to be heard as steps.</summary>
    private const int SweepStep = 32;

    /// <summary>Tracks in the making at a time. Each takes 30 megabytes, and several songs are rendered side by side.</summary>
    private const int AtOnce = 2;

    private readonly Song song;
    private readonly int zero, length;
    private readonly float[] kicks;

    /// <summary>Tracks that are mixed already. To clear one is quicker than to get new memory.</summary>
    private readonly ConcurrentBag<Stereo> spare = [];

    private Mixer(Song song, double leadIn)
    {
        this.song = song;
        zero = Stereo.Samples(leadIn);
        length = Stereo.RoundUp(zero + Stereo.Samples(song.Length + song.Tail));
        kicks = KickShapes();
    }

    public static (Stereo Instruments, Stereo Voices) Mix(Song song, double leadIn)
    {
        foreach (Part part in song.Parts)
        {
            // Whoever reads a setting makes it known; only then can a misspelt one be told.
            Instruments.Make(part);
            Place.Of(part);
            part.Settings.RefuseUnknown();
        }
        return new Mixer(song, leadIn).Mix();
    }

    private (Stereo, Stereo) Mix()
    {
        Stereo voices = MixVoices(), instruments = MixInstruments();
        Widen(instruments);
        LevelVoices(instruments, voices);
        FadeEnd(instruments);
        FadeEnd(voices);
        return (instruments, voices);
    }

    private Stereo MixVoices()
    {
        Bus bus = new(length);
        Play(part => part.Sings, bus);
        return Ring(bus);
    }

    private Stereo MixInstruments()
    {
        Bus bus = new(length);
        Play(part => part is { Sings: false, IsDrum: false, IsBass: false }, bus);
        MakeRoom(bus.Dry);
        Play(part => part.IsDrum || part.IsBass, bus);
        return Ring(bus);
    }

    /// <summary>
    /// A few tracks are made side by side, those with much to play first, and then added in this order: the same song gives the
    /// same bytes.
    /// </summary>
    private void Play(Func<Part, bool> which, Bus bus)
    {
        foreach (Part[] some in song.Parts.Where(which).OrderByDescending(part => part.Notes.Sum(note => note.Length)).Chunk(AtOnce))
        {
            var tracks = new Stereo[some.Length];
            Parallel.For(0, some.Length, i => tracks[i] = Play(some[i]));
            for (int i = 0; i < some.Length; i++)
            {
                bus.Add(tracks[i], Place.Of(some[i]));
                spare.Add(tracks[i]);
            }
        }
    }

    private Stereo Play(Part part)
    {
        if (spare.TryTake(out Stereo? track))
        {
            track.Clear();
        }
        else
        {
            track = new Stereo(length);
        }

        Instruments.Make(part).Play(part.Notes, track, zero);
        Place place = Place.Of(part);
        foreach (Sweep sweep in part.Sweeps)
        {
            Run(sweep, track);
        }

        if (part.IsBass)
        {
            Effects.Overtones(track);
        }

        if (place.Chorus > 0)
        {
            Effects.Chorus(track, place.Chorus);
        }

        if (place.Spring > 0)
        {
            Effects.Spring(track, place.Spring);
        }

        track.Scale((float)Level.FromDecibels(SingerAt + Stand.Of(part.Instrument).Level - Loudness.WhenPlayedOut(track)));
        if (place.Duck > 0)
        {
            float depth = (float)(1 - Level.FromDecibels(-place.Duck));
            for (int i = 0; i < length; i++)
            {
                track.Left[i] *= 1 - depth * kicks[i];
                track.Right[i] *= 1 - depth * kicks[i];
            }
        }
        return track;
    }

    /// <summary>1 where a kick has just come, falling to 0: the breathing of dance music.</summary>
    private float[] KickShapes()
    {
        var shapes = new float[length];
        int after = Stereo.Samples(DuckSeconds), before = Stereo.Samples(DuckAhead);
        foreach (Note kick in song.Parts.Where(part => part.Instrument == "kick").SelectMany(part => part.Notes))
        {
            for (int i = -before; i < after; i++)
            {
                int at = zero + Stereo.Samples(kick.Start) + i;
                float gone = (float)i / after, shape = i < 0 ? 1 + (float)i / before : 1 - gone * gone * (3 - 2 * gone);
                if (at >= 0 && at < length)
                {
                    shapes[at] = Math.Max(shapes[at], shape);
                }
            }
        }

        return shapes;
    }

    private void Run(Sweep sweep, Stereo track)
    {
        var filter = new StereoFilter();
        int from = zero + Stereo.Samples(sweep.Start), end = Math.Min(length, zero + Stereo.Samples(sweep.End));
        for (int i = from; i < end; i++)
        {
            if ((i - from) % SweepStep == 0)
            {
                filter.Set(sweep.From * Math.Pow(sweep.To / sweep.From, (double)(i - from) / (end - from)), 0.35);
            }

            filter.Run(track.Left[i], track.Right[i]);
            (track.Left[i], track.Right[i]) = ((float)filter.Low[0], (float)filter.Low[1]);
        }
    }

    /// <summary>Lets the tuned instruments step back for the singers, but only where words lie.</summary>
    private void MakeRoom(Stereo tune)
    {
        var sung = new bool[length];
        foreach (Note note in song.Parts.Where(part => part.Sings).SelectMany(part => part.Notes))
        {
            sung.AsSpan(zero + Stereo.Samples(note.Start), Stereo.Samples(note.Length)).Fill(true);
        }

        var filter = new StereoFilter();
        filter.Set(SpeechHertz, 0.1);
        double amount = 0, ease = 1 - Math.Exp(-1 / (StepBackSeconds * Stereo.Rate));
        for (int i = 0; i < length; i++)
        {
            amount += ease * ((sung[i] ? StepBack : 0) - amount);
            filter.Run(tune.Left[i], tune.Right[i]);
            tune.Left[i] -= (float)(amount * filter.Band[0]);
            tune.Right[i] -= (float)(amount * filter.Band[1]);
        }
    }

    /// <summary>Lifts what the two sides don't have in common, so that the band stands around the singers and leaves them the middle.</summary>
    private static void Widen(Stereo band)
    {
        var floor = new Smoother();
        floor.Set(WideHertz);
        for (int i = 0; i < band.Length; i++)
        {
            double difference = 0.5 * (band.Left[i] - band.Right[i]);
            float more = (float)(Wider * floor.High(difference));
            band.Left[i] += more;
            band.Right[i] -= more;
        }
    }

    private Stereo Ring(Bus bus)
    {
        Effects.Echo(bus.Echo, song.Echo, bus.Dry, bus.Room);
        Effects.Room(bus.Room, song.Room, bus.Dry);
        return bus.Dry;
    }

    /// <summary>The voices come out as loud as the band, however a song is scored, plus what the song asks for.</summary>
    private void LevelVoices(Stereo instruments, Stereo voices)
    {
        double band = -70, sung = -70;
        Parallel.Invoke(() => band = Loudness.Integrated(instruments), () => sung = Loudness.Integrated(voices));
        if (band > -70 && sung > -70)
        {
            voices.Scale((float)Level.FromDecibels(band + song.Voices - sung));
        }
    }

    private void FadeEnd(Stereo sound)
    {
        int fade = Stereo.Samples(song.Tail / 2);
        for (int i = 0; i < fade; i++)
        {
            int at = sound.Length - fade + i;
            float gain = 1 - (float)i / fade;
            sound.Left[at] *= gain;
            sound.Right[at] *= gain;
        }
    }
}
