using Band.Notation;

namespace Band.Sound;

/// <summary>
/// Drums and small percussion. Each strength is struck a few times, never twice quite alike, and those strokes
/// are then laid in wherever the score wants one.
/// </summary>
internal sealed class Drum : IInstrument
{
    /// <summary>With fewer, a row of sixteenths begins to sound like a machine gun.</summary>
    private const int Variants = 6;

    /// <summary>No hand strikes twice with the same force: by this share it is stronger or softer. Only the time has to be exact.</summary>
    private const double Uneven = 0.07;

    /// <summary>Nothing in the world is as bright as a computer's noise, so every stroke grows soft above this frequency.</summary>
    private const double Brightest = 9500;

    /// <summary>What is nearly all noise, wires and palms, grows soft sooner: it would lie over the whole song as a hiss.</summary>
    private const double BrightestNoise = 7000;

    /// <summary>Samples in which the end of a stroke is closed.</summary>
    private const int Close = 400;

    private static readonly Dictionary<string, Func<Stroke, Stereo>> Recipes = new()
    {
        ["kick"] = Kick,
        ["snare"] = Snare,
        ["clap"] = Clap,
        ["snap"] = Snap,
        ["hat"] = stroke => Hat(stroke, 0.03, 0.23),
        ["openhat"] = stroke => Hat(stroke, 0.16, 0.2),
        ["ride"] = Ride,
        ["crash"] = Crash,
        ["shaker"] = Shaker,
        ["tambourine"] = Tambourine,
        ["tom"] = Tom,
        ["conga"] = Conga,
        ["rim"] = Rim,
        ["block"] = Block,
        ["clank"] = Clank,
        ["drop"] = Drop,
    };

    public static IEnumerable<string> Names => Recipes.Keys;

    private readonly Func<double, int, Stereo> strike;

    public Drum(string name, Settings settings)
    {
        double tune = Math.Pow(2, settings.Number("tune", 0) / 12), length = settings.Number("length", 1), tone = settings.Number("tone", 0.5);
        strike = (strength, variant) => Recipes[name](new Stroke(tune, length, tone, strength, variant));
    }

    public void Play(IReadOnlyList<Note> notes, Stereo track, int zero)
    {
        var struck = new Dictionary<(double Strength, int Variant), Stereo>();
        var hand = new Noise(17);
        int variant = 0;
        foreach (Note note in notes)
        {
            // Any but the last one: taken in turn, they would come back with every bar, and the ear learns that.
            variant = (variant + 1 + (int)((Variants - 1) * (0.5 + (0.5 * hand.Next())))) % Variants;
            if (!struck.TryGetValue((note.Strength, variant), out Stereo? sound))
            {
                struck[(note.Strength, variant)] = sound = strike(note.Strength, variant);
            }

            float strength = (float)(note.Strength * (1 + Uneven * hand.Next()));
            track.Add(sound, zero + Stereo.Samples(note.Start), strength, strength);
        }
    }

    /// <summary>
    /// One stroke in the making. Tune is a factor on all frequencies, length one on all decays, tone runs from 0 dull to
    /// 1 bright. Left and right get noise of their own, which is what makes a small drum wide.
    /// </summary>
    private sealed class Stroke(double tune, double length, double tone, double strength, int variant)
    {
        private Noise left = new((uint)variant * 2 + 11), right = new((uint)variant * 2 + 12), chance = new((uint)variant + 101);

        // Strokes differ by a hair in pitch, and a soft one is duller.
        public double Tune { get; } = tune * (1 + 0.003 * (variant - 0.5 * (Variants - 1)));
        public double Length => length;
        public double Tone { get; } = tone * (0.5 + 0.5 * Math.Min(1, strength));

        /// <summary>A number of this stroke's own, for noise that no other stroke has.</summary>
        public uint Seed => (uint)variant + 1;

        /// <summary>What no hand has under control: another value between -1 and 1 each time.</summary>
        public double Chance() => chance.Next();

        /// <summary>Renders the stroke: from the seconds since it fell, and fresh noise for both sides, the function makes a sample of each.</summary>
        public Stereo Make(double seconds, Func<double, (double Left, double Right), (double Left, double Right)> at)
        {
            var sound = new Stereo(Stereo.Samples(seconds * Math.Max(1, length)));
            int fade = Math.Min(Close, sound.Length);
            Smoother airLeft = new(), airRight = new();
            airLeft.Set(Brightest);
            airRight.Set(Brightest);
            for (int i = 0; i < sound.Length; i++)
            {
                (double l, double r) = at((double)i / Stereo.Rate, (left.Next(), right.Next()));
                double end = Math.Min(1, (double)(sound.Length - i) / fade);
                (sound.Left[i], sound.Right[i]) = ((float)(end * airLeft.Low(l)), (float)(end * airRight.Low(r)));
            }
            return sound;
        }
    }

    /// <summary>A filter for each side. They lie a little apart, or the drum would be a point between the loudspeakers.</summary>
    private sealed class Sides
    {
        private Filter left, right;

        public Sides(double leftHertz, double rightHertz, double resonance)
        {
            left.Set(leftHertz, resonance);
            right.Set(rightHertz, resonance);
        }

        /// <summary>Gives so much of what lies around their frequency, and so much of what lies above it.</summary>
        public (double Left, double Right) Run(double leftInput, double rightInput, double band, double high)
        {
            left.Run(leftInput);
            right.Run(rightInput);
            return (band * left.Band + high * left.High, band * right.Band + high * right.High);
        }
    }

    /// <summary>Has fallen to a third after the given seconds.</summary>
    private static double Fade(double time, double seconds) => time < 0 ? 1 : Math.Exp(-time / seconds);

    private static (double, double) Middle(double value) => (value, value);

    private static Stereo WithoutHiss(Stereo stroke)
    {
        foreach (float[] channel in stroke.Channels)
        {
            var top = new Filter();
            top.Set(BrightestNoise);
            foreach (ref float sample in channel.AsSpan())
            {
                top.Run(sample);
                sample = (float)top.Low;
            }
        }

        return stroke;
    }

    private static Stereo Kick(Stroke s)
    {
        double phase = 0, knock = 0;
        Filter felt = new(), shell = new();
        felt.Set(2600 + 1800 * s.Tone, 0.35);
        shell.Set(118 * s.Tune, 0.75);
        return s.Make(0.5, (t, noise) =>
        {
            // Two falls of pitch: the beater's knock within milliseconds, then the skin that settles.
            phase += s.Tune * (53 + 170 * Fade(t, 0.02) + 1300 * s.Tone * Fade(t, 0.003)) / Stereo.Rate;
            double skin = Wave.Sine(phase) * (1 - Fade(t, 0.002)) * Fade(t - 0.035, 0.075 * s.Length);
            // The shell answers an octave higher: that is the body of a kick, and all of it that a laptop has.
            shell.Run(skin * Fade(t, 0.03));
            // Small loudspeakers play nothing but the beater, so the skin must not swallow it: wood first, then felt.
            knock += 1150 * s.Tune / Stereo.Rate;
            felt.Run(noise.Left * Fade(t, 0.0045));
            double beater = (0.4 * Wave.Sine(knock) * Fade(t, 0.0035)) + (0.55 * Math.Tanh(9 * felt.Band));
            return Middle((0.76 * Math.Tanh(2.2 * (skin + (0.8 * shell.Band)))) + (0.8 * s.Tone * beater));
        });
    }

    private static Stereo Snare(Stroke s)
    {
        double low = 0, high = 0;
        Sides lowerSkin = new(3500, 3800, 0.1);
        Filter stick = new();
        stick.Set(1100 * s.Tune, 0.4);
        return WithoutHiss(s.Make(0.4, (t, noise) =>
        {
            double drop = s.Tune * (1 + 0.35 * Fade(t, 0.008)) / Stereo.Rate;
            low += 186 * drop;
            high += 327 * drop;
            double shell = 0.7 * Wave.Sine(low) * Fade(t, 0.035 * s.Length) + 0.45 * Wave.Sine(high) * Fade(t, 0.022 * s.Length);
            // The crack of the upper skin, whose higher tones are gone at once.
            shell += (0.3 * Wave.Sine(1.47 * high) * Fade(t, 0.011)) + (0.25 * Wave.Sine(2.09 * high) * Fade(t, 0.008));
            stick.Run(noise.Left * Fade(t, 0.004));
            // The wires lie on the lower skin: they answer a moment late, are thrown off and slap back with each of its swings, and rattle on.
            double slaps = 1 - (0.75 * Fade(t, 0.06) * (0.5 + (0.5 * Wave.Sine(high))));
            double wires = (0.5 + s.Tone) * (1 - Fade(t, 0.0012)) * slaps * (Fade(t, 0.014) + 0.6 * Fade(t, 0.085 * s.Length));
            (double l, double r) = lowerSkin.Run(wires * noise.Left, wires * (0.6 * noise.Right + 0.4 * noise.Left), band: 2.3, high: 0.8);
            double upperSkin = shell + 0.9 * stick.Band;
            return (0.74 * Math.Tanh(1.5 * (upperSkin + l)), 0.74 * Math.Tanh(1.5 * (upperSkin + r)));
        }));
    }

    /// <summary>Five people who mean the same beat, and the small room they stand in.</summary>
    private static Stereo Clap(Stroke s) => Hands(s, 1150, [0, 0.005, 0.0095, 0.015, 0.023], 0.042);

    /// <summary>Two fingers.</summary>
    private static Stereo Snap(Stroke s) => Hands(s, 2100, [0, 0.006], 0.016);

    /// <summary>A pair of hands: when they meet, how hard and where, and how hollow they are.</summary>
    private struct Pair
    {
        public double Start, Loud, Side;
        public Filter Palms;
        public Noise Skin;
    }

    /// <param name="times">The seconds at which the hands meet. The first is the loudest, or the beat would come late.</param>
    private static Stereo Hands(Stroke s, double hertz, double[] times, double tail)
    {
        var pairs = new Pair[times.Length];
        for (int i = 0; i < pairs.Length; i++)
        {
            // One leads. The others are a little softer, beside the first, and some clap with hollow hands, some with flat ones.
            double other = i == 0 ? 0 : 1, side = i % 2 == 0 ? 1 : -1;
            pairs[i] = new Pair
            {
                Start = times[i] * (1 + 0.25 * s.Chance()),
                Loud = 1 - other * (0.4 + 0.2 * s.Chance()),
                Side = other * 0.55 * side,
                Skin = new Noise((uint)(31 * i) + s.Seed),
            };
            pairs[i].Palms.Set(hertz * s.Tune * (1 + other * 0.38 * s.Chance()), 0.55);
        }

        Filter left = new(), right = new();
        left.Set(hertz * s.Tune, 0.45);
        right.Set(hertz * s.Tune * 1.07, 0.45);
        double bright = 0.12 + 0.3 * s.Tone;
        return WithoutHiss(s.Make(0.35, (t, noise) =>
        {
            double l = 0, r = 0;
            foreach (ref Pair pair in pairs.AsSpan())
            {
                double since = t - pair.Start;
                if (since >= 0)
                {
                    pair.Palms.Run(pair.Skin.Next() * 1.4 * pair.Loud * Fade(since, 0.0035));
                    double clap = pair.Palms.Band + (bright * pair.Palms.High);
                    l += clap * (1 - pair.Side);
                    r += clap * (1 + pair.Side);
                }
            }

            double room = 1.1 * (1 - Fade(t, 0.2 * tail)) * Fade(t, tail * s.Length);
            left.Run(room * noise.Left);
            right.Run(room * (0.5 * noise.Left + 0.8 * noise.Right));
            return (0.88 * Math.Tanh(1.8 * (l + left.Band + (bright * left.High))), 0.88 * Math.Tanh(1.8 * (r + right.Band + (bright * right.High))));
        }));
    }

    /// <summary>Two small cymbals that the foot holds together.</summary>
    private static Stereo Hat(Stroke s, double ring, double loud)
    {
        // No foot presses twice alike: a stroke is a little more open or more closed than the last one, and that is heard before all else.
        double open = 1 + (0.17 * s.Chance()), bright = 1 + (0.1 * s.Chance());
        var plates = new Bronze(1900 * s.Tune, 14000 * s.Tune, ring * open * s.Length, plate: 3, s.Seed);
        Sides sides = new((6000 + 3000 * s.Tone) * bright, (6300 + 3000 * s.Tone) * bright, 0.2);
        return s.Make(ring * 6, (t, noise) =>
        {
            // They chatter against each other while they ring, and the tip of the stick comes before both.
            double chatter = 0.5 * Fade(t, 0.0035) + 0.32 * Fade(t, ring * open * s.Length);
            (double l, double r) = plates.Next();
            return sides.Run(l + chatter * noise.Left, r + chatter * noise.Right, band: 0, high: loud);
        });
    }

    private static Stereo Ride(Stroke s)
    {
        var plate = new Bronze(800 * s.Tune, 14000 * s.Tune, 0.24 * s.Length, plate: 5, s.Seed);
        Sides sides = new(4600, 4900, 0.1);
        return s.Make(1.4, (t, noise) =>
        {
            (double l, double r) = plate.Next();
            // The ping is no tone of its own, which would whistle through every chord: it is the middle of the ring, louder for a moment.
            double ping = 0.25 + 0.9 * Fade(t, 0.045), tip = 0.35 * Fade(t, 0.003), wash = 0.05 * Fade(t, 0.3 * s.Length);
            return sides.Run(l + (tip + wash) * noise.Left, r + (tip + wash) * noise.Right, band: 0.18 * ping, high: 0.16);
        });
    }

    private static Stereo Crash(Stroke s)
    {
        var plate = new Bronze(480 * s.Tune, 14500 * s.Tune, 0.42 * s.Length, plate: 8, s.Seed);
        Sides sides = new(4400, 4700, 0.1);
        return s.Make(2.6, (t, noise) =>
        {
            (double l, double r) = plate.Next();
            // The stroke runs through the whole plate before it roars.
            double roar = (1 - Fade(t, 0.002)) * (0.5 * Fade(t, 0.07) + 0.16 * Fade(t, 0.5 * s.Length)), ring = 1 - (0.6 * Fade(t, 0.012));
            return sides.Run(ring * l + roar * noise.Left, ring * r + roar * noise.Right, band: 0, high: 0.25);
        });
    }

    private static Stereo Shaker(Stroke s)
    {
        Sides sides = new(6200 * s.Tune, 6700 * s.Tune, 0.45);
        return s.Make(0.16, (t, noise) =>
        {
            // The seeds need a moment to reach the wall.
            double loud = (1 - Fade(t, 0.006)) * Fade(t - 0.01, 0.024 * s.Length);
            return sides.Run(loud * noise.Left, loud * noise.Right, band: 0.9, high: 0.3);
        });
    }

    private static Stereo Tambourine(Stroke s)
    {
        var jingles = new Bronze(3900 * s.Tune, 15000 * s.Tune, 0.4, plate: 13, s.Seed);
        // The pairs of jingles meet one after the other, and then once more.
        double[] meet = [0, 0.011 + 0.003 * s.Chance(), 0.021 + 0.004 * s.Chance(), 0.036 + 0.006 * s.Chance()], loud = [1, 0.3, 0.35, 0.25];
        Sides sides = new(6300, 6700, 0.2);
        return s.Make(0.35, (t, noise) =>
        {
            double shaken = 0;
            for (int i = 0; i < meet.Length; i++)
            {
                shaken += t >= meet[i] ? loud[i] * (0.5 * Fade(t - meet[i], 0.004) + 0.5 * Fade(t - meet[i], 0.05 * s.Length)) : 0;
            }

            (double l, double r) = jingles.Next();
            return sides.Run(shaken * (l + 0.25 * noise.Left), shaken * (r + 0.25 * noise.Right), band: 0, high: 0.115);
        });
    }

    private static Stereo Tom(Stroke s)
    {
        double phase = 0;
        Filter stick = new();
        stick.Set(1900, 0.35);
        return s.Make(0.7, (t, noise) =>
        {
            phase += s.Tune * (104 + 60 * Fade(t, 0.03) + 300 * Fade(t, 0.003)) / Stereo.Rate;
            stick.Run(noise.Left * (Fade(t, 0.006) + 0.08 * Fade(t, 0.07)));
            // A skin's second tone lies a sixth above the first. It is soon gone, but by it a tom is told from a kick.
            double skin = Wave.Sine(phase) * Fade(t, 0.15 * s.Length) + 0.3 * Wave.Sine(1.59 * phase) * Fade(t, 0.06 * s.Length);
            return Middle(0.9 * Math.Tanh(1.5 * skin + (0.4 + s.Tone) * (stick.Low + stick.Band)));
        });
    }

    private static Stereo Conga(Stroke s)
    {
        double phase = 0, rim = 0;
        var hand = new Filter();
        hand.Set(1500, 0.4);
        return s.Make(0.4, (t, noise) =>
        {
            phase += s.Tune * (208 + 40 * Fade(t, 0.012)) / Stereo.Rate;
            rim += s.Tune * 470 / Stereo.Rate;
            hand.Run(noise.Left * Fade(t, 0.004));
            return Middle(0.8 * Wave.Sine(phase) * Fade(t, 0.09 * s.Length) + 0.25 * Wave.Sine(rim) * Fade(t, 0.03) + (0.3 + s.Tone) * hand.Band);
        });
    }

    private static Stereo Rim(Stroke s)
    {
        double low = 0, high = 0;
        return s.Make(0.12, (t, noise) =>
        {
            low += 455 * s.Tune / Stereo.Rate;
            high += 1720 * s.Tune / Stereo.Rate;
            return Middle(0.9 * Math.Tanh(1.3 * Wave.Sine(high) * Fade(t, 0.007 * s.Length) + 0.8 * Wave.Sine(low) * Fade(t, 0.012 * s.Length)
                + 0.6 * s.Tone * noise.Left * Fade(t, 0.0015)));
        });
    }

    private static Stereo Block(Stroke s)
    {
        double low = 0, high = 0;
        return s.Make(0.2, (t, noise) =>
        {
            low += 870 * s.Tune / Stereo.Rate;
            high += 1395 * s.Tune / Stereo.Rate;
            return Middle(0.75 * Wave.Sine(low) * Fade(t, 0.026 * s.Length) + 0.4 * Wave.Sine(high) * Fade(t, 0.011 * s.Length)
                + 0.3 * s.Tone * noise.Left * Fade(t, 0.001));
        });
    }

    /// <summary>A hammer on a freight container.</summary>
    private static Stereo Clank(Stroke s)
    {
        (double Hertz, double Loud, double Ring)[] partials =
            [(311, 0.5, 0.10), (742, 0.6, 0.16), (1187, 0.45, 0.13), (1963, 0.4, 0.09), (2894, 0.3, 0.06), (4310, 0.25, 0.035)];
        return s.Make(0.8, (t, noise) =>
        {
            double sum = 0.5 * noise.Left * Fade(t, 0.002);
            foreach ((double hertz, double loud, double ring) in partials)
            {
                sum += loud * Wave.Sine(t * hertz * s.Tune) * Fade(t, ring * s.Length * (0.5 + s.Tone));
            }

            return Middle(0.85 * Math.Tanh(sum));
        });
    }

    /// <summary>A water drop: the bubble closes, so its pitch runs up.</summary>
    private static Stereo Drop(Stroke s)
    {
        double phase = 0;
        Sides sides = new(3800, 4300, 0.3);
        return s.Make(0.3, (t, noise) =>
        {
            phase += s.Tune * (520 + 900 * (1 - Fade(t, 0.035))) / Stereo.Rate;
            double bubble = 0.8 * Wave.Sine(phase) * (1 - Fade(t, 0.001)) * Fade(t, 0.03 * s.Length);
            double spray = 0.5 * s.Tone * Fade(t, 0.02);
            (double l, double r) = sides.Run(noise.Left * spray, noise.Right * spray, band: 1, high: 0);
            return (bubble + l, bubble + r);
        });
    }
}
