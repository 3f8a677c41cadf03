using System.Numerics;

namespace Band.Sound;

/// <summary>
/// Turns gestures into sound. Pitch, mouth and air follow them with inertia, the vocal folds give pulses of air, and the
/// <see cref="Tract"/> makes a vowel of these.
/// </summary>
internal sealed class Throat
{
    /// <summary>Everything but the pulses themselves moves in steps of so many samples.</summary>
    private const int Block = 32;

    private const double Tick = (double)Block / Stereo.Rate;

    /// <summary>Softer than this, a voice has died down.</summary>
    private const double Silence = 1e-4;

    /// <summary>A long note stands still first, and then its vibrato grows. Seconds.</summary>
    private const double StillFor = 0.22, VibratoGrows = 0.3;

    /// <summary>Nobody holds a pitch exactly: by chance it is pushed by up to so many semitones, and gives way within so many seconds.</summary>
    private const double Push = 0.9, PushSeconds = 0.06;

    /// <summary>The front of a syllable is louder by this share, for so many seconds: rhythm lives there.</summary>
    private const double Accent = 0.5, AccentSeconds = 0.07;

    /// <summary>Swings a second of a trembling voice.</summary>
    private const double FlutterRate = 11;

    /// <summary>Seconds in which breath and hiss come and go.</summary>
    private const double BreathEases = 0.008, HissEases = 0.002;

    /// <summary>What the ear knows as chest: the tone itself, added where it is high and the mouth's first resonance leaves it alone.</summary>
    private const double Chest = 0.09, ChestHertz = 250;

    /// <summary>Breath is heard above this frequency. Closed folds still let this share of it through.</summary>
    private const double BreathHertz = 1200, ClosedLeak = 0.35;

    /// <summary>The mean level of the noise that the folds let through, and how loud the air of an h or a p is against a full voice.</summary>
    private const double BlownLevel = 0.42, OpenBreath = 0.18;

    /// <summary>The sparkle around here comes past the throat's resonances, and is never lifted further than this.</summary>
    private const double AirHertz = 7500, MostAir = 1.2;

    /// <summary>No voice reaches down here, only the thump of its consonants.</summary>
    private const double RumbleHertz = 60;

    /// <summary>An "ee" rings so high that it would pierce: what lies above may have no more than this share of the energy below.</summary>
    private const double ShrillHertz = 2000, Shrill = 0.15, ShrillResonance = 0.3;

    /// <summary>What lies above counts for nothing in the balance of a voice; the air below is measured at steps of so many hertz.</summary>
    private const double Highest = 8000, AirStep = 320;

    /// <summary>The level to which every vowel is brought, before the mixer measures the whole part.</summary>
    private const double EvenLevel = 0.14;

    /// <summary>A vowel is balanced anew every so many ticks, and each time goes this share of the way, so that no step is heard.</summary>
    private const int TicksToBalance = 4;
    private const double BalanceShare = 0.6;

    /// <summary>How many overtones of the folds are weighed. Those of a deep voice end below <see cref="Highest"/>, where they are soft.</summary>
    private const int OvertoneCount = 40;

    private readonly Singer singer;
    private readonly Tract tract;
    private Noise noise;

    // What follows the gestures. The step is the part of a period that passes in one sample.
    private Mouth mouth;
    private double pitch, pitchSpeed, pitchDrift, step, loud, breath, hiss, chest, opened;

    // The vocal folds: where they are in their period, and how strong this pulse is.
    private double phase, pulse = 1;
    private bool isOddPulse;

    // The balance: gains for the whole voice, for what is shrill in it, and for its air; and what it reads them from.
    private double evenness = 1, softened = 1, airiness;
    private readonly double[] overtones;

    private Smoother breathFloor, airSoftness;
    private Filter teeth, air, rumble, shrill;

    public Throat(Singer singer, uint seed)
    {
        this.singer = singer;
        tract = new Tract(singer);
        noise = new Noise(seed + 21);
        overtones = Overtones(singer.Open);
        airSoftness.Set(singer.Edge);
        breathFloor.Set(BreathHertz);
        air.Set(AirHertz, 0.3);
        rumble.Set(RumbleHertz, 0);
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
            if (aim.Loud + aim.Breath + aim.Hiss == 0 && loud < Silence && next < gestures.Count)
            {
                at = Math.Max(at, Stereo.Samples(gestures[next].Time) - Block);
                (loud, pitch) = (0, gestures[next].Pitch);
                continue;
            }

            double loudBefore = loud, breathBefore = breath, hissBefore = hiss;
            Follow(aim, time);
            if (ticks % TicksToBalance == 0)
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
        double since = time - opened, sway = singer.VibratoCents / 100 * Math.Clamp((since - StillFor) / VibratoGrows, 0, 1);
        double vibrato = sway * Wave.Sine(singer.VibratoRate * since);
        pitchDrift += Ease(PushSeconds) * (Push * noise.Next() - pitchDrift);
        double hertz = Wave.Hertz(pitch + vibrato + pitchDrift);
        step = hertz / Stereo.Rate;

        double ease = Ease(aim.Inertia);
        mouth = new Mouth(mouth.First + ease * (aim.Mouth.First - mouth.First), mouth.Second + ease * (aim.Mouth.Second - mouth.Second),
            mouth.Third + ease * (aim.Mouth.Third - mouth.Third));
        tract.Shape(mouth, hertz);

        chest = Chest * Math.Clamp(mouth.First * singer.Throat / hertz - 1.2, 0, 0.5) / 0.5 * Math.Clamp(hertz / ChestHertz - 1, 0, 1);
        double wanted = aim.Loud * (1 + Accent * Math.Exp(-since / AccentSeconds)) * (1 + singer.Flutter * Wave.Sine(FlutterRate * time));
        loud += Ease(wanted > loud ? singer.Attack : aim.Fade) * (wanted - loud);
        breath += Ease(BreathEases) * (aim.Breath - breath);
        hiss += Ease(HissEases) * (aim.Hiss - hiss);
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
            isOddPulse = !isOddPulse;
            pulse = 1 + singer.Hoarse * noise.Next() + (isOddPulse ? -singer.Growl : singer.Growl);
        }
        // Breath comes in puffs too, while the folds are open.
        double white = noise.Next(), blown = breathFloor.High(white) * (phase < singer.Open ? 1 : ClosedLeak);
        double flow = loud * Folds() * pulse, breeze = (loud * singer.Breath + OpenBreath * breath) * blown;

        shrill.Run(tract.Run(flow + airiness * breeze));
        double sound = evenness * (shrill.Low + Filter.Damping(ShrillResonance) * Math.Sqrt(softened) * shrill.Band + softened * shrill.High);

        air.Run(airSoftness.Low(flow + Math.Min(airiness, MostAir) * breeze));
        teeth.Run(white);
        sound += singer.Air * air.Band + hiss * teeth.Band + chest * loud * Wave.Sine(phase + 0.5);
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
        return Enumerable.Range(1, OvertoneCount).Select(overtone =>
        {
            Complex sum = 0;
            for (int i = 0; i < steps; i++)
            {
                sum += Complex.FromPolarCoordinates(Flow(i / open / steps), 2 * Math.PI * overtone * i / steps);
            }

            return 2 * sum.Magnitude / steps;
        }).ToArray();
    }

    /// <summary>
    /// Makes this vowel at this pitch as loud as any other, and the air in it as loud as the singer's breath says. Without it a
    /// note would stand out or drown, depending on whether an overtone happens to meet a resonance, and a soft voice would hiss
    /// on every "ee", whose resonances lie where only air is left.
    /// </summary>
    private void Balance(double hertz)
    {
        // Energies, which begin a little above nothing so that they can be divided by.
        double low = 1e-9, high = 1e-9, air = 1e-9;
        for (int i = 0; i < overtones.Length && (i + 1) * hertz < Highest; i++)
        {
            double gain = overtones[i] * tract.Gain((i + 1) * hertz);
            (low, high) = (i + 1) * hertz < ShrillHertz ? (low + gain * gain / 2, high) : (low, high + gain * gain / 2);
        }

        double soft = Math.Min(1, Math.Sqrt(Shrill * low / high)), tones = low + soft * soft * high;
        for (double at = AirStep / 2; at < Highest; at += AirStep)
        {
            double gain = BlownLevel * tract.Gain(at) * (at < ShrillHertz ? 1 : soft);
            air += gain * gain * AirStep / (Stereo.Rate / 2);
        }

        softened += BalanceShare * (soft - softened);
        evenness += BalanceShare * (EvenLevel / Math.Sqrt(tones) - evenness);
        airiness += BalanceShare * (Math.Sqrt(tones / air) - airiness);
    }
}
