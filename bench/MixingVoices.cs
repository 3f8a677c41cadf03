using BenchmarkDotNet.Attributes;
using Engine;
using Engine.Audio;

namespace Bopster.Bench;

/// <summary>Mixes 32 stereo voices, half of them at another pitch, into one buffer of the device: 1,024 frames, 23 ms of sound.</summary>
public class MixingVoices : IDisposable
{
    private const int Voices = 32;
    private const int Rate = 44100;

    private readonly ScriptedClock clock = new();
    private readonly HandOutput output = new();
    private readonly float[] buffer = new float[1024 * 2];
    private World world = null!;

    [GlobalSetup]
    public void SetUp()
    {
        world = new World(HeadlessSources.Make(clock, output));
        short[] samples = new short[Rate * 2 * 10];
        Random random = new(1);
        for (int i = 0; i < samples.Length; i++)
        {
            samples[i] = (short)random.Next(-1000, 1000);
        }

        for (int i = 0; i < Voices; i++)
        {
            var source = world.Scenes.Active.Add($"source {i}").Add<AudioSource>();
            source.Clip = AudioClip.FromSamples("noise", Rate, 2, samples);
            source.Loop = true;
            source.Pitch = i % 2 == 0 ? 1 : 1.1f;
            source.Play();
        }

        world.Frame();
    }

    [GlobalCleanup]
    public void Dispose()
    {
        world.Dispose();
        output.Dispose();
        GC.SuppressFinalize(this);
    }

    [Benchmark]
    public float Mix()
    {
        output.Pull!(buffer);
        return buffer[0];
    }

    /// <summary>An output that is pulled by hand.</summary>
    private sealed class HandOutput : IAudioOutput
    {
        public AudioPull? Pull { get; private set; }

        public int SampleRate => Rate;

        public double Seconds => 0;

        public void Start(AudioPull pull) => Pull = pull;

        public void Advance(double seconds)
        {
        }

        public void Dispose() => Pull = null;
    }
}
