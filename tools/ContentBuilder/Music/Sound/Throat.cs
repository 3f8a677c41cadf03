using System.Numerics;

namespace ContentBuilder.Music.Sound;

/// <summary>
/// Turns gestures into sound: the vocal folds give pulses of air, and the resonances of throat and mouth make a vowel of them.
/// </summary>
internal sealed class Throat
{
    /// <summary>Everything but the pulses themselves moves in steps of so many samples.</summary>
    private const int Block = 32;

    private const double Tick = (double)Block / Stereo.Rate;

    /// <summary>The nose takes away around this frequency, and what is above 10 kHz comes past the throat's resonances.</summary>
    private const double NoseHertz = 970, AirHertz = 7500;

    /// <summary>An "ee" rings so high that it would pierce: what lies above may have no more than this share of the energy below.</summary>
    private const double ShrillHertz = 2000, Shrill = 0.15, ShrillResonance = 0.3;

    /// <summary>Hertz between two entries of <see cref="upperGains"/>.</summary>
    private const double GainStep = 50;

    /// <summary>What lies above counts for nothing in the balance of a voice; the air below is measured at steps of so many hertz.</summary>
    private const double Highest = 8000, AirStep = 320;

    /// <summary>The mean level of the noise that the folds let through, and how loud the air of an h or a p is against a full voice.</summary>
    private const double BlownLevel = 0.42, OpenBreath = 0.18;

    private readonly Singer singer;
    private readonly double[] overtones, upperGains;
    private readonly Resonator[] upper;
    private Resonator first, second, third;
    private Filter teeth, nose, air, rumble, shrill;
    private Smoother edge, brim, wind;
    private Noise noise;

    // What follows the gestures.
    private Mouth mouth;
    private double pitch, pitchSpeed, loud, breath, hiss, evenness = 1, softened = 1, airiness, opened;

    // The vocal folds.
    private double phase, pulse = 1, step, before;
    private bool odd;
    private double wander, chest;

    public Throat(Singer singer, uint seed)
    {
        this.singer = singer;
        noise = new Noise(seed + 21);
        upper = UpperResonances();
        overtones = Overtones(singer.Open);
        upperGains = UpperGains();
        edge.Set(singer.Edge);
        brim.Set(singer.Edge);
        wind.Set(1200);
        nose.Set(NoseHertz, 0.55);
        air.Set(AirHertz, 0.3);
        rumble.Set(60, 0);
        shrill.Set(ShrillHertz, ShrillResonance);
    }

    public void Sing(IReadOnlyList<Gesture> gestures, Stereo track, int zero, float volume)
    {
        Gesture aim = gestures[0];
        (mouth, pitch) = (aim.Mouth, aim.Pitch);
        int next = 0, end = Math.Min(track.Length - zero, Stereo.Samples(gestures[^1].Time + 0.4 + 5 * singer.Release)) - Block;
        for (int at = Stereo.Samples(aim.Time), ticks = 0; at < end; at += Block, ticks++)
        {
            double time = (double)at / Stereo.Rate;
            for (; next < gestures.Count && gestures[next].Time <= time + Tick / 2; next++)
            {
                aim = gestures[next];
                if (aim.Opens)
                {
                    opened = time;
                }

                if (aim.Jumps)
                {
                    (pitch, pitchSpeed) = (aim.Pitch - singer.Scoop, 0);
                }
            }
            // Between syllables there is silence, and no need to compute it.
            if (aim.Loud + aim.Breath + aim.Hiss == 0 && loud < 1e-4 && next < gestures.Count)
            {
                at = Math.Max(at, Stereo.Samples(gestures[next].Time) - Block);
                (loud, pitch) = (0, gestures[next].Pitch);
                continue;
            }

            double loudBefore = loud, breathBefore = breath, hissBefore = hiss;
            Follow(aim, time);
            if (ticks % 4 == 0)
            {
                Balance(step * Stereo.Rate);
            }

            for (int i = 0; i < Block; i++)
            {
                double part = (i + 1.0) / Block;
                float sample = volume * (float)Next(loudBefore + part * (loud - loudBefore), breathBefore + part * (breath - breathBefore),
                    hissBefore + part * (hiss - hissBefore));
                track.Left[zero + at + i] += sample;
                track.Right[zero + at + i] += sample;
            }
        }
    }

    /// <summary>Moves everything a tick towards its aim.</summary>
    private void Follow(in Gesture aim, double time)
    {
        // The pitch hangs on its aim like a weight on a spring.
        double swing = 2 * Math.PI * singer.Quick;
        pitchSpeed += Tick * (swing * swing * (aim.Pitch - pitch) - 2 * singer.Damping * swing * pitchSpeed);
        pitch += Tick * pitchSpeed;
        double since = time - opened, sway = singer.VibratoCents / 100 * Math.Clamp((since - 0.22) / 0.3, 0, 1);
        double vibrato = sway * Wave.Sine(singer.VibratoRate * since);
        wander += Ease(0.06) * ((0.9 * noise.Next()) - wander);
        double hertz = Wave.Hertz(pitch + vibrato + wander);
        step = hertz / Stereo.Rate;

        double ease = Ease(aim.Inertia);
        mouth = new Mouth(mouth.First + ease * (aim.Mouth.First - mouth.First), mouth.Second + ease * (aim.Mouth.Second - mouth.Second),
            mouth.Third + ease * (aim.Mouth.Third - mouth.Third));
        // A singer opens the mouth further for a high note, so that the lowest resonance never lies below it.
        first.Set(Math.Max(mouth.First * singer.Throat, hertz), 90 + (0.12 * hertz));
        second.Set(Math.Max(mouth.Second * singer.Throat, 1.25 * hertz), 120 + 0.1 * hertz);
        third.Set(mouth.Third * singer.Throat, 190);

        chest = 0.09 * Math.Clamp((mouth.First * singer.Throat / hertz) - 1.2, 0, 0.5) / 0.5 * Math.Clamp((hertz / 250) - 1, 0, 1);
        // The front of a syllable is a little louder: rhythm lives there.
        double wanted = aim.Loud * (1 + 0.5 * Math.Exp(-since / 0.07)) * (1 + singer.Flutter * Wave.Sine(11 * time));
        loud += Ease(wanted > loud ? singer.Attack : aim.Fade) * (wanted - loud);
        breath += Ease(0.008) * (aim.Breath - breath);
        hiss += Ease(0.002) * (aim.Hiss - hiss);
        teeth.Set(aim.HissHertz, 0.6);
    }

    /// <summary>The share of the way that is done in one tick.</summary>
    private static double Ease(double seconds) => 1 - Math.Exp(-Tick / seconds);

    /// <summary>The next sample.</summary>
    private double Next(double loud, double breath, double hiss)
    {
        phase += step;
        if (phase >= 1)
        {
            phase -= 1;
            odd = !odd;
            pulse = 1 + singer.Hoarse * noise.Next() + (odd ? -singer.Growl : singer.Growl);
        }
        // Breath comes in puffs too, while the folds are open.
        double white = noise.Next(), blown = wind.High(white) * (phase < singer.Open ? 1 : 0.35);
        double flow = loud * Folds() * pulse, breeze = (loud * singer.Breath + OpenBreath * breath) * blown;
        double source = edge.Low(flow + airiness * breeze);

        double sound = third.Run(second.Run(first.Run(source)));
        for (int i = 0; i < upper.Length; i++)
        {
            sound = upper[i].Run(sound);
        }

        if (singer.Nose > 0)
        {
            nose.Run(sound);
            sound += singer.Nose * (nose.High - nose.Band);
        }
        // What an engineer does to every voice: lift what makes words clear.
        (double edgy, before) = (sound - before, sound);
        shrill.Run(sound + singer.Presence * edgy);
        sound = evenness * (shrill.Low + ((2 - (1.96 * ShrillResonance)) * Math.Sqrt(softened) * shrill.Band) + (softened * shrill.High));

        air.Run(brim.Low(flow + Math.Min(airiness, 1.2) * breeze));
        teeth.Run(white);
        sound += singer.Air * air.Band + hiss * teeth.Band + (chest * loud * Wave.Sine(phase + 0.5));
        if (singer.Drive > 0)
        {
            sound = Math.Tanh(2 * singer.Drive * sound) / (2 * singer.Drive);
        }

        rumble.Run(sound);
        return rumble.High;
    }

    /// <summary>One puff of air: a slow rise, then the folds clap shut, and that clap is what rings the throat.</summary>
    private double Folds()
    {
        double sinceClosing = phase - singer.Open;
        return Flow(phase / singer.Open) + 0.5 * Wave.Smooth(sinceClosing < 0 ? sinceClosing + 1 : sinceClosing, step);
    }

    private static double Flow(double open) => open < 1 ? open * (2 - 3 * open) : 0;

    /// <summary>The strength of the puff's overtones, the first at index 0.</summary>
    private static double[] Overtones(double open)
    {
        const int steps = 512;
        return Enumerable.Range(1, 40).Select(overtone =>
        {
            Complex sum = 0;
            for (int i = 0; i < steps; i++)
            {
                sum += Complex.FromPolarCoordinates(Flow(i / open / steps), 2 * Math.PI * overtone * i / steps);
            }

            return 2 * sum.Magnitude / steps;
        }).ToArray();
    }

    /// <summary>The resonances above the third hardly move; they give the voice its size.</summary>
    private Resonator[] UpperResonances()
    {
        var resonators = new List<Resonator>();
        for (double hertz = 3450 * singer.Throat; hertz < 10500; hertz += 1000 * singer.Throat)
        {
            var resonator = new Resonator();
            resonator.Set(hertz, 200 + hertz / 20);
            resonators.Add(resonator);
        }
        return [.. resonators];
    }

    /// <summary>The gain of all that doesn't move with the mouth.</summary>
    private double[] UpperGains() => Enumerable.Range(0, 200).Select(i =>
    {
        double hertz = i * GainStep, gain = 1 / Math.Sqrt(1 + hertz * hertz / (singer.Edge * singer.Edge));
        gain *= Complex.Abs(1 + singer.Presence * (1 - Complex.FromPolarCoordinates(1, -2 * Math.PI * hertz / Stereo.Rate)));
        gain *= 1 + singer.Nose * hertz * hertz / (hertz * hertz + NoseHertz * NoseHertz);
        // The ear takes the range of speech for louder than it measures.
        return upper.Aggregate(gain * (hertz > 1500 ? 1.5 : 1), (product, resonator) => product * resonator.Gain(hertz));
    }).ToArray();

    /// <summary>
    /// Makes this vowel at this pitch as loud as any other, and the air in it as loud as the singer's breath says. Without it a
    /// note would stand out or drown, depending on whether an overtone happens to meet a resonance, and a soft voice would hiss
    /// on every "ee", whose resonances lie where only air is left.
    /// </summary>
    private void Balance(double hertz)
    {
        double low = 1e-9, high = 1e-9, air = 1e-9;
        for (int i = 0; i < overtones.Length && (i + 1) * hertz < Highest; i++)
        {
            double gain = overtones[i] * Gain((i + 1) * hertz);
            (low, high) = (i + 1) * hertz < ShrillHertz ? (low + gain * gain / 2, high) : (low, high + gain * gain / 2);
        }

        double soft = Math.Min(1, Math.Sqrt(Shrill * low / high)), tones = low + soft * soft * high;
        for (double at = AirStep / 2; at < Highest; at += AirStep)
        {
            double gain = BlownLevel * Gain(at) * (at < ShrillHertz ? 1 : soft);
            air += gain * gain * AirStep / (Stereo.Rate / 2);
        }

        softened += 0.6 * (soft - softened);

        evenness += 0.6 * ((0.14 / Math.Sqrt(tones)) - evenness);
        airiness += 0.6 * (Math.Sqrt(tones / air) - airiness);
    }

    private double Gain(double hertz) =>
        upperGains[(int)(hertz / GainStep)] * first.Gain(hertz) * second.Gain(hertz) * third.Gain(hertz);
}
