using System.Runtime.Intrinsics;

namespace Band.Sound;

/// <summary>
/// The ring of a cymbal. Thin bronze has hundreds of tones that have nothing to do with each other; here are so many, and so close
/// together, that none is heard as a note. High ones die first.
/// </summary>
internal sealed class Bronze
{
    private const int Tones = 192;

    /// <summary>A tone an octave higher rings for this share of the time.</summary>
    private const double OctaveUp = 0.72;

    /// <summary>Eight tones side by side. Each is a pointer that turns by the same small angle at every sample, and shrinks a little.</summary>
    private struct Eight
    {
        public Vector256<float> X, Y, StepX, StepY, ToLeft, ToRight;
    }

    private readonly Eight[] tones = new Eight[Tones / 8];

    /// <param name="low">The lowest tone, in hertz.</param>
    /// <param name="high">The highest one.</param>
    /// <param name="ring">Seconds in which a tone of 4000 hertz falls to a third.</param>
    /// <param name="plate">The same number is the same cymbal.</param>
    /// <param name="stroke">A stick never falls on the same spot twice, and each spot wakes other tones.</param>
    public Bronze(double low, double high, double ring, uint plate, uint stroke)
    {
        Noise cast = new(plate), spot = new(stroke);
        float[][] rows = [.. Enumerable.Range(0, 6).Select(_ => new float[Tones])];
        for (int i = 0; i < Tones; i++)
        {
            double hertz = low * Math.Pow(high / low, (i + (0.5 * cast.Next())) / Tones), turn = 2 * Math.PI * hertz / Stereo.Rate;
            double shrink = Math.Exp(-1 / (ring * Math.Pow(OctaveUp, Math.Log2(hertz / 4000)) * Stereo.Rate));
            double loud = (1 + (0.5 * spot.Next())) * Math.Sqrt(hertz / 6000 / Tones), begin = Math.PI * spot.Next();
            // Every tone has its own side, which is what makes a cymbal as wide as it is.
            double side = 0.8 * cast.Next();
            double[] tone = [loud * Math.Cos(begin), loud * Math.Sin(begin), shrink * Math.Cos(turn), shrink * Math.Sin(turn), 1 - side, 1 + side];
            for (int row = 0; row < rows.Length; row++)
            {
                rows[row][i] = (float)tone[row];
            }
        }

        for (int i = 0; i < tones.Length; i++)
        {
            Vector256<float> Row(int row) => Vector256.Create(rows[row], 8 * i);
            tones[i] = new Eight { X = Row(0), Y = Row(1), StepX = Row(2), StepY = Row(3), ToLeft = Row(4), ToRight = Row(5) };
        }
    }

    public (double Left, double Right) Next()
    {
        Vector256<float> left = default, right = default;
        foreach (ref Eight tone in tones.AsSpan())
        {
            (tone.X, tone.Y) = ((tone.X * tone.StepX) - (tone.Y * tone.StepY), (tone.X * tone.StepY) + (tone.Y * tone.StepX));
            left += tone.ToLeft * tone.Y;
            right += tone.ToRight * tone.Y;
        }

        return (Vector256.Sum(left), Vector256.Sum(right));
    }
}
