using System.Numerics;

namespace Band.Sound;

/// <summary>
/// The way from a singer's vocal folds to the listener: throat, mouth and nose, and the desk of the engineer. It makes a vowel of a buzz,
/// and can tell how loud any frequency comes out of it.
/// </summary>
internal sealed class Tract
{
    /// <summary>The nose takes away around this frequency.</summary>
    private const double NoseHertz = 970;

    /// <summary>A grown human's fourth resonance, and how far those above lie from each other; beyond the last nobody hears a difference.</summary>
    private const double FourthHertz = 3450, ResonancesApart = 1000, LastHertz = 10500;

    /// <summary>The ear takes the range of speech for louder than it measures.</summary>
    private const double SpeechHertz = 1500, SpeechWeight = 1.5;

    /// <summary>Hertz between two entries of <see cref="stillGains"/>, and how many there are.</summary>
    private const double GainStep = 50;
    private const int GainSteps = 200;

    private readonly Singer singer;

    /// <summary>These move with the mouth.</summary>
    private Resonator first, second, third;

    /// <summary>The resonances above the third hardly move; they give the voice its size.</summary>
    private readonly Resonator[] upper;

    /// <summary>The gain of all that doesn't move with the mouth.</summary>
    private readonly double[] stillGains;

    private Smoother softness;
    private Filter nose;
    private double lastSample;

    public Tract(Singer singer)
    {
        this.singer = singer;
        upper = UpperResonances();
        stillGains = [.. Enumerable.Range(0, GainSteps).Select(i => StillGain(i * GainStep))];
        softness.Set(singer.Edge);
        nose.Set(NoseHertz, 0.55);
    }

    /// <summary>Shapes the mouth for a tone of so many hertz.</summary>
    public void Shape(Mouth mouth, double hertz)
    {
        // A singer opens the mouth further for a high note, so that the lowest resonance never lies below it.
        first.Set(Math.Max(mouth.First * singer.Throat, hertz), 90 + 0.12 * hertz);
        second.Set(Math.Max(mouth.Second * singer.Throat, 1.25 * hertz), 120 + 0.1 * hertz);
        third.Set(mouth.Third * singer.Throat, 190);
    }

    public double Run(double buzz)
    {
        double sound = third.Run(second.Run(first.Run(softness.Low(buzz))));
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
        (double edgy, lastSample) = (sound - lastSample, sound);
        return sound + singer.Presence * edgy;
    }

    /// <summary>How loud a frequency comes out, to the ear.</summary>
    public double Gain(double hertz) => stillGains[(int)(hertz / GainStep)] * first.Gain(hertz) * second.Gain(hertz) * third.Gain(hertz);

    private double StillGain(double hertz)
    {
        double gain = 1 / Math.Sqrt(1 + hertz * hertz / (singer.Edge * singer.Edge));
        gain *= Complex.Abs(1 + singer.Presence * (1 - Complex.FromPolarCoordinates(1, -2 * Math.PI * hertz / Stereo.Rate)));
        gain *= 1 + singer.Nose * hertz * hertz / (hertz * hertz + NoseHertz * NoseHertz);
        return upper.Aggregate(gain * (hertz > SpeechHertz ? SpeechWeight : 1), (product, resonator) => product * resonator.Gain(hertz));
    }

    private Resonator[] UpperResonances()
    {
        var resonators = new List<Resonator>();
        for (double hertz = FourthHertz * singer.Throat; hertz < LastHertz; hertz += ResonancesApart * singer.Throat)
        {
            var resonator = new Resonator();
            resonator.Set(hertz, 200 + hertz / 20);
            resonators.Add(resonator);
        }
        return [.. resonators];
    }
}
