namespace Engine.Audio;

/// <summary>
/// How much is new in a sound from one hundredth of a second to the next: what grew louder, summed over bands of the spectrum.
/// A drum, a plucked string and a sung syllable all stand out in it, however loud the rest goes on.
/// </summary>
internal sealed class Novelty
{
    /// <summary>Steps of the curve in a second.</summary>
    public const int StepsPerSecond = 100;

    /// <summary>Samples of one spectrum; at about 22 kHz, 46 milliseconds.</summary>
    private const int Window = 1024;

    /// <summary>Nothing that tells a beat lies above 11 kHz.</summary>
    private const int LeastRate = 22050;

    /// <summary>A sound is newest to the curve when it has come a little past the middle of the window; in seconds.</summary>
    private const double Late = 0.004;

    private const int Bands = 24;

    /// <summary>The more, the softer are the sounds that count.</summary>
    private const float Detail = 720;

    /// <summary>From this band on, about 2.5 kHz, news count double: cymbals and consonants keep time best.</summary>
    private const int Bright = 18;

    /// <summary>Onsets are at least so many steps apart: closer ones are one stroke of several instruments, or no fun to play.</summary>
    private const int Apart = 18;

    /// <summary>Steps to either side over which the usual amount of news is measured: half a second.</summary>
    private const int Around = 50;

    /// <summary>Steps to either side that make a passage: four seconds. A quiet one has its beats too.</summary>
    private const int Passage = 400;

    /// <summary>A passage counts as bringing at least this share of the news of the whole sound, or its silence would be full of notes.</summary>
    private const float Softest = 0.1f;

    private Novelty(float[] curve, float[] loudness) => (Curve, Loudness) = (curve, loudness);

    /// <summary>What is new at each step beyond the usual; mostly 0. Where it is not, it is about 1 on average in every passage.</summary>
    public float[] Curve { get; }

    /// <summary>The energy of each step.</summary>
    private float[] Loudness { get; }

    public static double TimeOf(double step) => Math.Max(0, (step / StepsPerSecond) - Late);

    public static Novelty Of(AudioClip clip)
    {
        int thin = Math.Max(1, clip.SampleRate / LeastRate);
        double rate = (double)clip.SampleRate / thin;
        int steps = (int)(clip.Seconds * StepsPerSecond);
        int[] edges = EdgesOf(rate);
        var spectra = new float[steps][];

        // A few seconds at a time: an hour of samples would take a gigabyte.
        int piece = 2 * Math.Max(1, (DecodedSound.LongestPiece - (Window * thin)) * StepsPerSecond / clip.SampleRate / 2);
        int parts = Environment.ProcessorCount;
        var open = clip.OpenViews();
        Parallel.For(0, parts, part =>
        {
            var sound = open();
            Fourier fourier = new(Window);
            int last = EndOf(part);
            for (int first = EndOf(part - 1), there = first; first < last; first += 2)
            {
                if (first == there)
                {
                    there = Math.Min(last, first + piece);
                    sound.Decode(StartOf(first), StartOf(there) + (Window * thin));
                }

                // Two steps go through one transform, one as the real and one as the imaginary part.
                int second = Math.Min(steps - 1, first + 1);
                sound.ReadMono(StartOf(first), thin, fourier.Real);
                sound.ReadMono(StartOf(second), thin, fourier.Imaginary);
                fourier.Transform();
                spectra[first] = new float[Bands + 1];
                spectra[second] = new float[Bands + 1];
                fourier.AddEnergies(edges, spectra[first], spectra[second]);
            }
        });

        // Against the mean of the whole sound, so that a soft recording is heard like a loud one.
        float[] loudness = [.. spectra.Select(spectrum => spectrum[..Bands].Sum())];
        float scale = Detail / Math.Max(1e-9f, loudness.DefaultIfEmpty().Average());
        var curve = new float[steps];
        for (int i = 2; i < steps; i++)
        {
            for (int band = 0; band < Bands; band++)
            {
                // Compared with two steps before, since a sound takes more than one to come in.
                curve[i] += (band >= Bright ? 2 : 1) * Math.Max(0, MathF.Log((1 + (scale * spectra[i][band])) / (1 + (scale * spectra[i - 2][band]))));
            }
        }

        return new Novelty(BeyondTheUsual(curve), loudness);

        int EndOf(int part) => Math.Min(steps, 2 * (int)((part + 1L) * ((steps + 1) / 2) / parts));

        int StartOf(int step) => (int)((step * (double)clip.SampleRate / StepsPerSecond) - (Window / 2 * thin));
    }

    /// <summary>The moments that stand out from what is around them.</summary>
    public List<Onset> FindOnsets()
    {
        const float threshold = 2, ordinary = 10;
        List<int> peaks = [];
        for (int i = 1; i < Curve.Length - 1; i++)
        {
            if (Curve[i] < threshold || Curve[i] < Curve[i - 1] || Curve[i] <= Curve[i + 1])
            {
                continue;
            }

            if (peaks.Count > 0 && i - peaks[^1] < Apart)
            {
                if (Curve[i] <= Curve[peaks[^1]])
                {
                    continue;
                }

                peaks.RemoveAt(peaks.Count - 1);
            }

            peaks.Add(i);
        }

        return [.. peaks.Select((peak, i) => new Onset((float)TimeOf(Summit(peak)), LengthOf(peak, i + 1 < peaks.Count ? peaks[i + 1] : Curve.Length), ordinary * Curve[peak]))];
    }

    /// <summary>The second in which something can be heard at last. A soft intro can, but not what hisses before the music.</summary>
    public float FindFirstSound()
    {
        const float audible = 1e-5f;
        float least = audible * Loudness.DefaultIfEmpty().Average();
        return Math.Max(0, Array.FindIndex(Loudness, l => l > least)) / (float)StepsPerSecond;
    }

    /// <summary>The highest point between the steps around a peak.</summary>
    public double Summit(int peak)
    {
        if (peak <= 0 || peak >= Curve.Length - 1)
        {
            return peak;
        }

        float before = Curve[peak - 1], at = Curve[peak], after = Curve[peak + 1], bend = before - (2 * at) + after;
        return bend < 0 ? peak + Math.Clamp(0.5 * (before - after) / bend, -0.5, 0.5) : peak;
    }

    /// <summary>Up to the next onset, or until a sound has lost nine tenths of its energy.</summary>
    private float LengthOf(int peak, int next)
    {
        int end = peak + 3;
        float loudest = 0;
        for (; end < Math.Min(next, Loudness.Length); end++)
        {
            loudest = Math.Max(loudest, Loudness[end]);
            if (Loudness[end] < 0.1f * loudest)
            {
                break;
            }
        }

        return (float)(end - peak) / StepsPerSecond;
    }

    /// <summary>The lines of the spectrum at which the bands begin: as wide as the ear hears them, from 40 Hz on.</summary>
    private static int[] EdgesOf(double rate)
    {
        int[] edges = new int[Bands + 1];
        for (int i = 0; i <= Bands; i++)
        {
            double hertz = 40 * Math.Pow(0.45 * rate / 40, (double)i / Bands);
            edges[i] = Math.Max((int)Math.Round(hertz * Window / rate), i == 0 ? 1 : edges[i - 1] + 1);
        }

        return edges;
    }

    private static float[] BeyondTheUsual(float[] curve)
    {
        // About a third of the steps brings news.
        const float share = 1f / 3;
        float[] usual = MeansAround(curve, Around), news = [.. curve.Select((value, i) => Math.Max(0, value - usual[i]))];
        float least = Math.Max(1e-9f, Softest * news.DefaultIfEmpty().Average());
        return [.. MeansAround(news, Passage).Select((mean, i) => share * news[i] / Math.Max(mean, least))];
    }

    private static float[] MeansAround(float[] values, int reach)
    {
        var sums = new double[values.Length + 1];
        for (int i = 0; i < values.Length; i++)
        {
            sums[i + 1] = sums[i] + values[i];
        }

        return [.. values.Select((_, i) =>
        {
            int from = Math.Max(0, i - reach), to = Math.Min(values.Length, i + reach);
            return (float)((sums[to] - sums[from]) / (to - from));
        })];
    }
}
