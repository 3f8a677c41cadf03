using ContentBuilder.Music.Notation;

namespace ContentBuilder.Music.Sound;

/// <summary>
/// Drums and small percussion. Each strength is struck a few times in advance, never twice quite alike, and those strokes
/// are then laid in wherever the score wants one.
/// </summary>
internal sealed class Drum : IInstrument
{
    /// <summary>With fewer, a row of sixteenths begins to sound like a machine gun.</summary>
    private const int Variants = 4;

    private static readonly Dictionary<string, Func<Stroke, Stereo>> Recipes = new()
    {
        ["kick"] = Kick,
        ["snare"] = Snare,
        ["clap"] = Clap,
        ["snap"] = Snap,
        ["hat"] = stroke => Hat(stroke, 0.03),
        ["openhat"] = stroke => Hat(stroke, 0.16),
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
        var struck = new Dictionary<(double, int), Stereo>();
        var hand = new Noise(5);
        for (int i = 0; i < notes.Count; i++)
        {
            var key = (notes[i].Strength, i % Variants);
            if (!struck.TryGetValue(key, out Stereo? sound))
            {
                struck[key] = sound = strike(key.Strength, key.Item2);
            }
            // No hand strikes twice with the same force; it is only the time that has to be exact.
            float strength = (float)(notes[i].Strength * (1 + 0.07 * hand.Next()));
            track.Add(sound, zero + Stereo.Samples(notes[i].Start), strength, strength);
        }
    }

    /// <summary>
    /// One stroke in the making. Tune is a factor on all frequencies, length one on all decays, tone runs from 0 dull to
    /// 1 bright. Left and right get noise of their own, which is what makes a small drum wide.
    /// </summary>
    private sealed class Stroke(double tune, double length, double tone, double strength, int variant)
    {
        private Noise left = new((uint)variant * 2 + 11), right = new((uint)variant * 2 + 12);

        // Strokes differ by a hair in pitch, and a soft one is duller.
        public double Tune { get; } = tune * (1 + 0.004 * (variant - 1.5));
        public double Length => length;
        public double Tone { get; } = tone * (0.5 + 0.5 * Math.Min(1, strength));

        public Stereo Make(double seconds, Func<double, (double Left, double Right), (double Left, double Right)> at)
        {
            var sound = new Stereo(Stereo.Samples(seconds * Math.Max(1, length)));
            int fade = Math.Min(400, sound.Length);
            // Nothing in the world is as bright as a computer's noise.
            Smoother airLeft = new(), airRight = new();
            airLeft.Set(7500);
            airRight.Set(7500);
            for (int i = 0; i < sound.Length; i++)
            {
                (double l, double r) = at((double)i / Stereo.Rate, (left.Next(), right.Next()));
                double end = Math.Min(1, (double)(sound.Length - i) / fade);
                (sound.Left[i], sound.Right[i]) = ((float)(end * airLeft.Low(l)), (float)(end * airRight.Low(r)));
            }
            return sound;
        }
    }

    /// <summary>Has fallen to a third after the given seconds.</summary>
    private static double Fade(double time, double seconds) => time < 0 ? 1 : Math.Exp(-time / seconds);

    private static (double, double) Middle(double value) => (value, value);

    private static Stereo Kick(Stroke s)
    {
        double phase = 0;
        var beater = new Filter();
        beater.Set(1500 + 2500 * s.Tone, 0.3);
        return s.Make(0.5, (t, noise) =>
        {
            // Two falls of pitch: the beater's knock within milliseconds, then the skin that settles.
            phase += s.Tune * (53 + 170 * Fade(t, 0.02) + 1300 * s.Tone * Fade(t, 0.003)) / Stereo.Rate;
            beater.Run(noise.Left * Fade(t, 0.005));
            double skin = Wave.Sine(phase) * Fade(t - 0.035, 0.075 * s.Length);
            // On small loudspeakers a kick is nothing but its beater, so the skin must not swallow it.
            return Middle((0.8 * Math.Tanh(2.2 * skin)) + (1.1 * s.Tone * beater.Band));
        });
    }

    private static Stereo Snare(Stroke s)
    {
        double low = 0, high = 0;
        Filter left = new(), right = new();
        left.Set(1700, 0.2);
        right.Set(1700, 0.2);
        return s.Make(0.4, (t, noise) =>
        {
            double drop = s.Tune * (1 + 0.35 * Fade(t, 0.008)) / Stereo.Rate;
            low += 186 * drop;
            high += 327 * drop;
            double shell = 0.7 * Wave.Sine(low) * Fade(t, 0.035 * s.Length) + 0.45 * Wave.Sine(high) * Fade(t, 0.022 * s.Length);
            // The wires answer the stroke, then rattle on.
            double wires = (0.5 + s.Tone) * (Fade(t, 0.012) + 0.6 * Fade(t, 0.08 * s.Length));
            left.Run(noise.Left);
            right.Run(0.6 * noise.Right + 0.4 * noise.Left);
            return (0.8 * Math.Tanh(1.5 * (shell + wires * left.High)), 0.8 * Math.Tanh(1.5 * (shell + wires * right.High)));
        });
    }

    /// <summary>Several hands that are not quite together: four short bursts and a small room behind them.</summary>
    private static Stereo Clap(Stroke s) => Hands(s, 1150, [0, 0.0085, 0.0175, 0.026], 0.045);

    /// <summary>Two fingers.</summary>
    private static Stereo Snap(Stroke s) => Hands(s, 2100, [0, 0.006], 0.016);

    private static Stereo Hands(Stroke s, double hertz, double[] bursts, double tail)
    {
        Filter left = new(), right = new();
        left.Set(hertz * s.Tune, 0.55);
        right.Set(hertz * s.Tune * 1.07, 0.55);
        return s.Make(0.35, (t, noise) =>
        {
            double loud = 0;
            foreach (double burst in bursts)
            {
                if (t >= burst)
                {
                    loud = Fade(t - burst, burst == bursts[^1] ? tail * s.Length : 0.0035);
                }
            }

            left.Run(noise.Left * loud);
            right.Run((0.5 * noise.Left + 0.7 * noise.Right) * loud);
            double bright = 0.25 + 0.5 * s.Tone;
            return (0.9 * Math.Tanh(1.8 * left.Band + bright * left.High), 0.9 * Math.Tanh(1.8 * right.Band + bright * right.High));
        });
    }

    /// <summary>Six square waves whose pitches have nothing to do with each other: the ring of thin metal.</summary>
    private struct Metal(double tune)
    {
        private static readonly double[] Partials = [205.3, 304.4, 369.6, 522.7, 540.0, 800.0];
        private double time;

        public double Next()
        {
            time += tune / Stereo.Rate;
            double sum = 0;
            foreach (double partial in Partials)
            {
                sum += (time * partial) % 1 < 0.5 ? 1 : -1;
            }

            return sum / 6;
        }
    }

    private static Stereo Hat(Stroke s, double ring)
    {
        var metal = new Metal(1.35 * s.Tune);
        Filter left = new(), right = new();
        left.Set(6500 + 2500 * s.Tone, 0.25);
        right.Set(6800 + 2500 * s.Tone, 0.25);
        return s.Make(ring * 5, (t, noise) =>
        {
            double loud = 0.55 * Fade(t, 0.004) + 0.6 * Fade(t, ring * s.Length), ringing = metal.Next();
            left.Run(loud * (1.1 * ringing + 0.45 * noise.Left));
            right.Run(loud * (1.1 * ringing + 0.45 * noise.Right));
            return (0.8 * left.High, 0.8 * right.High);
        });
    }

    private static Stereo Ride(Stroke s)
    {
        var metal = new Metal(1.9 * s.Tune);
        double ping = 0;
        Filter left = new(), right = new();
        left.Set(5200, 0.2);
        right.Set(5600, 0.2);
        return s.Make(1.4, (t, noise) =>
        {
            ping += 3240 * s.Tune / Stereo.Rate;
            double loud = 0.5 * Fade(t, 0.01) + 0.3 * Fade(t, 0.32 * s.Length), ringing = metal.Next();
            left.Run(loud * (ringing + 0.3 * noise.Left));
            right.Run(loud * (ringing + 0.3 * noise.Right));
            double stick = 0.12 * Wave.Sine(ping) * Fade(t, 0.09);
            return (0.7 * left.High + stick, 0.7 * right.High + stick);
        });
    }

    private static Stereo Crash(Stroke s)
    {
        Metal one = new(2.3 * s.Tune), two = new(2.71 * s.Tune);
        Filter left = new(), right = new();
        left.Set(3100, 0.1);
        right.Set(3400, 0.1);
        return s.Make(2.6, (t, noise) =>
        {
            double loud = (1 - Fade(t, 0.002)) * (0.55 * Fade(t, 0.06) + 0.5 * Fade(t, 0.55 * s.Length));
            left.Run(loud * (0.5 * one.Next() + 0.5 * noise.Left));
            right.Run(loud * (0.5 * two.Next() + 0.5 * noise.Right));
            return (0.7 * left.High, 0.7 * right.High);
        });
    }

    private static Stereo Shaker(Stroke s)
    {
        Filter left = new(), right = new();
        left.Set(6200 * s.Tune, 0.45);
        right.Set(6700 * s.Tune, 0.45);
        return s.Make(0.16, (t, noise) =>
        {
            // The seeds need a moment to reach the wall.
            double loud = (1 - Fade(t, 0.006)) * Fade(t - 0.01, 0.024 * s.Length);
            left.Run(loud * noise.Left);
            right.Run(loud * noise.Right);
            return (0.9 * left.Band + 0.3 * left.High, 0.9 * right.Band + 0.3 * right.High);
        });
    }

    private static Stereo Tambourine(Stroke s)
    {
        Metal one = new(5.1 * s.Tune), two = new(5.9 * s.Tune);
        Filter left = new(), right = new();
        left.Set(7600, 0.3);
        right.Set(8200, 0.3);
        return s.Make(0.35, (t, noise) =>
        {
            double loud = 0.7 * Fade(t, 0.008) + (t > 0.018 ? 0.5 * Fade(t - 0.018, 0.055 * s.Length) : 0);
            left.Run(loud * (0.7 * one.Next() + 0.4 * noise.Left));
            right.Run(loud * (0.7 * two.Next() + 0.4 * noise.Right));
            return (0.7 * left.High, 0.7 * right.High);
        });
    }

    private static Stereo Tom(Stroke s)
    {
        double phase = 0;
        var stick = new Filter();
        stick.Set(1800);
        return s.Make(0.7, (t, noise) =>
        {
            phase += s.Tune * (104 + 60 * Fade(t, 0.03) + 300 * Fade(t, 0.003)) / Stereo.Rate;
            stick.Run(noise.Left * (Fade(t, 0.006) + 0.08 * Fade(t, 0.07)));
            return Middle(0.9 * Math.Tanh(1.5 * Wave.Sine(phase) * Fade(t, 0.15 * s.Length) + (0.4 + s.Tone) * stick.Low));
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
        Filter left = new(), right = new();
        left.Set(3800, 0.3);
        right.Set(4300, 0.3);
        return s.Make(0.3, (t, noise) =>
        {
            phase += s.Tune * (520 + 900 * (1 - Fade(t, 0.035))) / Stereo.Rate;
            double bubble = 0.8 * Wave.Sine(phase) * (1 - Fade(t, 0.001)) * Fade(t, 0.03 * s.Length);
            double spray = 0.5 * s.Tone * Fade(t, 0.02);
            left.Run(noise.Left * spray);
            right.Run(noise.Right * spray);
            return (bubble + left.Band, bubble + right.Band);
        });
    }
}
