using System.Runtime.Intrinsics;

namespace Band.Sound;

/// <summary>A two-pole filter that stays calm while its cutoff moves (the trapezoidal state-variable form).</summary>
internal struct Filter
{
    private double a1, a2, a3, k, first, second;
    public double Low, Band, High;

    /// <summary>Resonance from 0 (none) to nearly 1 (sings by itself).</summary>
    public void Set(double hertz, double resonance = 0.3) => (a1, a2, a3, k) = Factors(hertz, resonance);

    /// <summary>The share of the band that belongs to the whole: low + damping * band + high is what went in.</summary>
    public static double Damping(double resonance) => 2 - 1.96 * resonance;

    public static (double, double, double, double) Factors(double hertz, double resonance)
    {
        double g = Math.Tan(Math.PI * Math.Clamp(hertz, 10, 0.47 * Stereo.Rate) / Stereo.Rate), k = Damping(resonance), a1 = 1 / (1 + g * (g + k));
        return (a1, g * a1, g * g * a1, k);
    }

    public void Run(double input)
    {
        double v3 = input - second, v1 = a1 * first + a2 * v3, v2 = second + a2 * first + a3 * v3;
        (first, second) = (2 * v1 - first, 2 * v2 - second);
        (Low, Band, High) = (v2, v1, input - k * v1 - v2);
    }
}

/// <summary>The same filter for left and right at once.</summary>
internal struct StereoFilter
{
    private double a1, a2, a3;
    private Vector128<double> first, second;
    public Vector128<double> Low, Band;

    public void Set(double hertz, double resonance) => (a1, a2, a3, _) = Filter.Factors(hertz, resonance);

    public void Run(double left, double right)
    {
        Vector128<double> v3 = Vector128.Create(left, right) - second, v1 = a1 * first + a2 * v3, v2 = second + a2 * first + a3 * v3;
        (first, second) = (2 * v1 - first, 2 * v2 - second);
        (Low, Band) = (v2, v1);
    }
}

/// <summary>One resonance of a throat or a box: it rings at a frequency and lets pass what lies far below unchanged.</summary>
internal struct Resonator
{
    private double a, b, c, y1, y2;

    public void Set(double hertz, double width)
    {
        double radius = Math.Exp(-Math.PI * width / Stereo.Rate);
        c = -radius * radius;
        b = 2 * radius * Math.Cos(2 * Math.PI * Math.Min(hertz, 0.48 * Stereo.Rate) / Stereo.Rate);
        a = 1 - b - c;
    }

    public double Run(double input)
    {
        double output = a * input + b * y1 + c * y2;
        (y2, y1) = (y1, output);
        return output;
    }

    /// <summary>How strongly it passes a frequency.</summary>
    public readonly double Gain(double hertz)
    {
        double turn = 2 * Math.PI * hertz / Stereo.Rate;
        double real = 1 - b * Math.Cos(turn) - c * Math.Cos(2 * turn);
        double imaginary = b * Math.Sin(turn) + c * Math.Sin(2 * turn);
        return Math.Abs(a) / Math.Sqrt(real * real + imaginary * imaginary);
    }
}

/// <summary>The gentlest filter: what is faster than its frequency fades by half an octave by octave.</summary>
internal struct Smoother
{
    private double share, state;

    public void Set(double hertz) => share = 1 - Math.Exp(-2 * Math.PI * hertz / Stereo.Rate);

    public double Low(double input) => state += share * (input - state);
    public double High(double input) => input - Low(input);
}
