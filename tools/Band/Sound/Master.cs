using Band.Notation;

namespace Band.Sound;

/// <summary>
/// Brings a song to its loudness without clipping. The game plays instruments and voices as two files at once, so both get
/// one and the same gain, and it is their sum that must fit.
/// </summary>
internal static class Master
{
    /// <summary>
    /// The highest sample, in decibels. The curve that a loudspeaker draws between the samples rises up to 1.8 higher, and it
    /// has to stay below -1.
    /// </summary>
    private const double Ceiling = -2.9;

    /// <summary>
    /// The game plays menu music, films and cards at this volume (its AudioManager2), so their files are louder by as much.
    /// </summary>
    private const double MenuVolume = 0.3;

    /// <summary>The highest sample of menu music, in decibels. The encoder adds up to 3 to a sound as dense as this, and the file must not clip.</summary>
    private const double MenuCeiling = -3.3;

    /// <summary>Decibels above the ceiling that the hardest stroke of menu music still has when it comes to the limiter.</summary>
    private const double BentTo = 1.5;

    /// <summary>The gain is worked out for every so many samples and moves evenly in between.</summary>
    private const int Block = Loudness.Block;

    /// <summary>Blocks that one thread reads at a time.</summary>
    private const int Slice = 4096;

    /// <summary>Blocks in which the limiter gets out of the way before a peak: 4 milliseconds.</summary>
    private const int Ahead = 11;

    /// <summary>Seconds in which it comes back after it.</summary>
    private const double Back = 0.09;

    /// <summary>Softer than this, in decibels, is the end of an effect.</summary>
    private const double Silence = -60;

    /// <summary>Decibels by which a song may miss its loudness, which nobody hears, and how often the master tries to come so close.</summary>
    private const double CloseEnough = 0.05;
    private const int Rounds = 6;

    /// <summary>The finished files of a song: the instruments and the voices, or both in one where the song wants it so.</summary>
    public static Stereo[] FinishSong(Song song)
    {
        (Stereo instruments, Stereo voices) = Mixer.Mix(song, Song.LeadIn);
        Finish(song, instruments, voices);
        return song.HasVocalTrack ? [instruments, voices] : [Sum(instruments, voices)];
    }

    /// <summary>A sound of the menus or of play: one file that begins with beat 0.</summary>
    public static Stereo FinishSound(Song song)
    {
        (Stereo instruments, Stereo voices) = Mixer.Mix(song, Song.LeadIn);
        Stereo sound = Sum(instruments, voices);
        if (song.Loops)
        {
            Stereo round = sound.Wrap(Stereo.Samples(Song.LeadIn), Stereo.Samples(song.Length));
            Finish(song, round);
            return round.First(Stereo.Samples(song.Length));
        }

        if (song.IsMenuMusic)
        {
            Finish(song, sound);
            return sound.Cut(Stereo.Samples(Song.LeadIn), Silence);
        }

        // An effect ends when nothing is heard any more. What counts is its loudest moment.
        Apply(sound, Limit(Peaks(sound), Level.FromDecibels(song.Loudness - Loudness.Loudest(sound)), Ceiling));
        return sound.Cut(Stereo.Samples(Song.LeadIn), Silence);
    }

    /// <summary>Brings tracks that are heard together to the song's loudness.</summary>
    private static void Finish(Song song, params Stereo[] tracks)
    {
        double wanted = song.Loudness, ceiling = Ceiling;
        if (song.IsMenuMusic)
        {
            (wanted, ceiling) = (wanted - Level.ToDecibels(MenuVolume), MenuCeiling);
            Array.ForEach(tracks, track => Bend(track, (float)Level.FromDecibels(ceiling - wanted + Loudness.Integrated(track))));
        }

        Stereo sum = tracks.Length == 1 ? tracks[0] : Sum(tracks);
        double[] energies = Loudness.Energies(sum);
        float[] peaks = Peaks([.. tracks, sum]);

        // Limiting costs a little loudness, which the next round gives back.
        double gain = Level.FromDecibels(wanted - Loudness.Integrated(energies)), missing = 1;
        float[] gains = [];
        for (int round = 0; round < Rounds && Math.Abs(missing) > CloseEnough; round++)
        {
            gains = Limit(peaks, gain, ceiling);
            missing = wanted - Loudness.Integrated(energies.Select((energy, i) => energy * gains[i] * gains[i]).ToArray());
            gain *= Level.FromDecibels(missing);
        }
        Parallel.ForEach(tracks, track => Apply(track, gains));
    }

    /// <summary>
    /// Menu music is so loud in its file that its hardest strokes reach far above the ceiling. Were it all left to the limiter, every clap
    /// would push the tune down; so what is over in some milliseconds is bent first, which the ear takes for a fuller stroke.
    /// </summary>
    /// <param name="from">The sample that will reach the ceiling.</param>
    private static void Bend(Stereo sound, float from)
    {
        float room = from * (float)(Level.FromDecibels(BentTo) - 1);
        foreach (float[] channel in sound.Channels)
        {
            foreach (ref float sample in channel.AsSpan())
            {
                float over = Math.Abs(sample) - from;
                sample = over > 0 ? Math.Sign(sample) * (from + (room * MathF.Tanh(over / room))) : sample;
            }
        }
    }

    public static Stereo Sum(params Stereo[] tracks)
    {
        var sum = new Stereo(tracks[0].Length);
        foreach (Stereo track in tracks)
        {
            sum.Add(track, 0, 1, 1);
        }

        return sum;
    }

    /// <summary>The highest sample of each block, in either file or in both together.</summary>
    private static float[] Peaks(params Stereo[] sounds)
    {
        var peaks = new float[sounds[0].Length / Block];
        Parallel.For(0, peaks.Length / Slice + 1, slice =>
        {
            foreach (Stereo sound in sounds)
            {
                foreach (float[] channel in sound.Channels)
                {
                    for (int i = slice * Slice; i < Math.Min(peaks.Length, (slice + 1) * Slice); i++)
                    {
                        foreach (float sample in channel.AsSpan(i * Block, Block))
                        {
                            peaks[i] = Math.Max(peaks[i], Math.Abs(sample));
                        }
                    }
                }
            }
        });
        return peaks;
    }

    /// <summary>The gain at the start of every block: the wanted one, and less around the peaks, with soft flanks.</summary>
    private static float[] Limit(float[] peaks, double gain, double ceiling)
    {
        int count = peaks.Length;
        double top = Level.FromDecibels(ceiling), back = Math.Exp(-Block / (Back * Stereo.Rate)), held = 1;
        // How much of the gain each block has room for. Behind the end there is room for all of it.
        var room = new double[count + Ahead + 1];
        Array.Fill(room, 1);
        // The start of a block is the end of the one before, so it has to suit both.
        for (int i = 0; i < count; i++)
        {
            room[i] = Math.Min(1, top / (gain * Math.Max(peaks[i], peaks[Math.Max(0, i - 1)]) + 1e-9));
        }

        // It goes down at once, as soon as a peak comes in sight, and back up slowly.
        var lowered = new double[count];
        for (int i = 0; i < count; i++)
        {
            held = 1 - (1 - held) * back;
            for (int j = i; j <= i + Ahead; j++)
            {
                held = Math.Min(held, room[j]);
            }

            lowered[i] = held;
        }
        // A mean over the same span rounds the step off and still arrives before the peak.
        var gains = new float[count];
        for (int i = 0; i < count; i++)
        {
            double sum = 0;
            for (int j = i - Ahead; j <= i; j++)
            {
                sum += lowered[Math.Max(0, j)];
            }

            gains[i] = (float)(gain * sum / (Ahead + 1));
        }
        return gains;
    }

    private static void Apply(Stereo sound, float[] gains)
    {
        for (int block = 0; block < gains.Length; block++)
        {
            float gain = gains[block], step = (gains[Math.Min(block + 1, gains.Length - 1)] - gain) / Block;
            for (int i = block * Block; i < (block + 1) * Block; i++, gain += step)
            {
                sound.Left[i] *= gain;
                sound.Right[i] *= gain;
            }
        }
    }
}
