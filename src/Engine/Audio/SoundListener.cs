namespace Engine.Audio;

/// <summary>Listens to a playing source, frame by frame, and tells its spectrum and its beats.</summary>
public sealed class SoundListener : Component
{
    private const int Window = 1024;

    /// <summary>Bands of the spectrum, from the deepest to the highest.</summary>
    private const int Bands = 16;

    /// <summary>A beat is this much louder in the bass than the last second was, and comes at least so many seconds after the last.</summary>
    private const float BeatRise = 1.6f, LeastGap = 0.2f;

    /// <summary>What is so many decibels below the loudest isn't heard.</summary>
    private const float Range = 72;

    /// <summary>Decibels by which each higher band counts more: music has less of them, and ears make up for it.</summary>
    private const float Rise = 1.5f;

    private readonly Fourier fourier = new(Window);
    private readonly int[] edges = [.. Enumerable.Range(0, Bands + 1).Select(i => (int)Math.Round(Math.Pow(Window / 2, (double)i / Bands) + (i * 0.9)))];
    private readonly float[] first = new float[Bands + 1];
    private readonly float[] second = new float[Bands + 1];
    private readonly float[] spectrum = new float[Bands];
    private float usualBass;
    private double lastBeat;

    /// <summary>What it listens to; the source of its own object when nothing is set.</summary>
    public AudioSource? Source;

    public event Action? Beat;

    /// <summary>How loud each band is to an ear, from 0 for silence to about 1. The list is used again in the next frame.</summary>
    public event Action<float[]>? Spectrum;

    protected internal override void Start() => Source ??= Get<AudioSource>();

    protected internal override void Update()
    {
        if (Source.Live() is not { IsPlaying: true, Clip: { } clip } source)
        {
            return;
        }

        // Where no device plays, nobody else asks for the next seconds.
        clip.Follow(source.Position);
        clip.ReadMono((int)(source.Position * clip.SampleRate) - (Window / 2), 1, fourier.Real);
        Array.Clear(fourier.Imaginary);
        fourier.Transform();
        Array.Clear(first);
        fourier.AddEnergies(edges, first, second);
        for (int i = 0; i < Bands; i++)
        {
            spectrum[i] = Math.Max(0, 1 + (((10 * MathF.Log10(first[i] + float.Epsilon)) + (Rise * i)) / Range));
        }

        Spectrum.Raise(spectrum);
        float bass = MathF.Sqrt(first[0]) + MathF.Sqrt(first[1]) + MathF.Sqrt(first[2]) + MathF.Sqrt(first[3]);
        if (bass > BeatRise * usualBass && bass > 0.01f && Time.RealNow - lastBeat > LeastGap)
        {
            lastBeat = Time.RealNow;
            Beat.Raise();
        }

        usualBass += Math.Min(1, Time.RealFrameSeconds) * (bass - usualBass);
    }
}
