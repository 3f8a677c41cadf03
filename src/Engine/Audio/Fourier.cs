namespace Engine.Audio;

/// <summary>Takes the spectra of two stretches of sound at once; their length is a power of two.</summary>
internal sealed class Fourier
{
    private readonly int length;
    private readonly float[] cosines;
    private readonly float[] sines;
    private readonly float[] fade;
    private readonly int[] reversed;

    public Fourier(int length)
    {
        this.length = length;
        (Real, Imaginary) = (new float[length], new float[length]);
        cosines = [.. Enumerable.Range(0, length / 2).Select(i => (float)Math.Cos(2 * Math.PI * i / length))];
        sines = [.. Enumerable.Range(0, length / 2).Select(i => (float)-Math.Sin(2 * Math.PI * i / length))];
        fade = [.. Enumerable.Range(0, length).Select(i => (float)(0.5 - (0.5 * Math.Cos(2 * Math.PI * i / length))))];
        reversed = new int[length];
        for (int i = 1; i < length; i++)
        {
            reversed[i] = (reversed[i / 2] / 2) + (i % 2 * (length / 2));
        }
    }

    public float[] Real { get; }

    public float[] Imaginary { get; }

    /// <summary>Turns the two sounds, with their ends faded out, into one mixed spectrum.</summary>
    public void Transform()
    {
        for (int i = 0; i < length; i++)
        {
            int other = reversed[i];
            if (i <= other)
            {
                (Real[i], Real[other]) = (Real[other] * fade[other], Real[i] * fade[i]);
                (Imaginary[i], Imaginary[other]) = (Imaginary[other] * fade[other], Imaginary[i] * fade[i]);
            }
        }

        for (int half = 1; half < length; half *= 2)
        {
            int turn = length / 2 / half;
            for (int start = 0; start < length; start += 2 * half)
            {
                for (int i = 0; i < half; i++)
                {
                    int even = start + i, odd = even + half;
                    float cosine = cosines[i * turn], sine = sines[i * turn];
                    float real = (Real[odd] * cosine) - (Imaginary[odd] * sine), imaginary = (Real[odd] * sine) + (Imaginary[odd] * cosine);
                    (Real[odd], Imaginary[odd]) = (Real[even] - real, Imaginary[even] - imaginary);
                    (Real[even], Imaginary[even]) = (Real[even] + real, Imaginary[even] + imaginary);
                }
            }
        }
    }

    /// <summary>Takes the two spectra apart and sums the energy of each band, which reaches from one edge to the next.</summary>
    public void AddEnergies(int[] edges, float[] first, float[] second)
    {
        float scale = 4f / length / length;
        for (int band = 0; band + 1 < edges.Length; band++)
        {
            for (int i = edges[band]; i < Math.Min(edges[band + 1], length / 2); i++)
            {
                float sumReal = Real[i] + Real[length - i], sumImaginary = Imaginary[i] + Imaginary[length - i];
                float restReal = Real[i] - Real[length - i], restImaginary = Imaginary[i] - Imaginary[length - i];
                first[band] += scale * ((sumReal * sumReal) + (restImaginary * restImaginary));
                second[band] += scale * ((sumImaginary * sumImaginary) + (restReal * restReal));
            }
        }
    }
}
